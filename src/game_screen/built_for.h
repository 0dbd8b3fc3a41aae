// The moment of a run that a build of the game screen shows. Once the run has gone on, another build is due.
#pragma once

class RunState;

struct BuiltFor {
    struct Sector {
        int id = -1;
        int level = -1;
        bool secret = false;
        bool operator==(const Sector&) const = default;
    };

    int arrival = -1; // serial numbers
    int enemy = -1;
    Sector sector;
    bool operator==(const BuiltFor&) const = default;

    static BuiltFor now(const RunState& run);
};

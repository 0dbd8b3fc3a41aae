// What many campaigns come to: how they ended, and what they showed of the events.
#pragma once

#include "voyage.h"

#include <map>
#include <string>
#include <utility>
#include <vector>

class Tally {
  public:
    void add(const VoyageResult& result);
    void print() const;
    int faults() const { return faults_; }

  private:
    /// What an enemy did to the captain.
    struct Foe {
        int met = 0;
        int won = 0;
        int hull = 0; // that he lost to it
        double seconds = 0;
    };
    void print_foes() const;
    void print_whole_voyages() const;

    int campaigns_ = 0;
    int won_ = 0;
    int faults_ = 0;
    int naps_ = 0;
    double sectors_ = 0;
    double scrap_ = 0;
    double met_ = 0;       // events of all campaigns
    double met_again_ = 0; // that had come before in the same campaign
    std::map<std::string, int> ends_;
    std::map<std::string, int> events_;
    std::map<std::string, Foe> foes_; // by blueprint
    std::map<int, Foe> foes_by_sector_;
    // Of voyages that reached the last sector, one entry each.
    std::vector<int> stores_;
    std::vector<int> fights_;
    std::vector<int> beacons_;
    std::vector<int> read_before_;
    std::map<std::string, std::pair<int, int>> ships_; // the captain's: voyages and victories
};

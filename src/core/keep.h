// How long a field of a field table is kept.
#pragma once

enum class Keep {
    RUN,    // in every save
    BATTLE, // only in the save of a battle under way
    MEMORY, // in none; comparisons and debug dumps show it
};

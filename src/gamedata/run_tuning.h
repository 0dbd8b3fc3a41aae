// The numbers and names that runs, maps, rewards, stores, enemy ships and the pursuing fleet are made with. They come
// from the program's own `data/run_tuning.json`; how each is used stands with its readers. Loaded once, then only read.
#pragma once

#include "core/ordered_map.h"
#include "core/vec2.h"

#include <string>
#include <string_view>
#include <vector>

struct WholeRange {
    int min = 0;
    int max = 0;
};

struct RealRange {
    double low = 0;
    double high = 0;
};

/// Lists "by level" hold one entry for each reward level, from low to high.
struct RewardTuning {
    int standard_item_percent = 3;
    int stuff_item_percent = 6;
    std::vector<RealRange> scrap_variance; // factors, by level
    double scrap_base = 0;
    double scrap_per_level = 0;
    std::vector<WholeRange> fuel; // by level
    std::vector<WholeRange> missiles;
    std::vector<WholeRange> droneparts;
    int full_cargo_scrap = 25;
};

struct DriveTuning {
    double base = 0;
    double per_bar = 0;
    double scale = 0;
    std::string boost_aug = "VARN_BOOSTER";
    double boost_mult = 3;
    std::vector<double> manning; // factors, by how well the engines are manned
    double cap = 0;              // highest charge speed
    double timer_max = 0;        // full charge
};

struct FleetEvents {
    std::string fleet, fleet_beacon, fleet_nebula;
    std::string no_fuel, no_fuel_distress, no_fuel_fleet;
};

struct FleetTuning {
    double start_x = 0;
    double start_y = 0;
    int start_y_spread = 0;
    double radius = 0;
    double x_cap = 0;
    // Advances in map pixels: after a normal jump, after leaving a nebula beacon in a nebula sector, and elsewhere.
    std::vector<double> move;
    std::vector<double> move_double; // while the fleet hurries
    FleetEvents names;
};

struct MapTuning {
    int grid_w = 0;
    int grid_h = 0;
    int cell = 0;
    int margin = 0;
    int spread = 0;
    double link_distance = 0;
    int empty_roll = 0;
    int empty_ratio = 0;
    int y_max = 0;
    int top_right_from_col = 0;
    int top_right_y_min = 0;
    Vec2i exit_cols; // first column, number of columns
    int exit_tries = 0;
    int exit_min_nodes = 0;
    int exit_max_nodes = 0;
    std::vector<std::string> nebula_small; // pictures below "img/"
    std::vector<std::string> nebula_large;
    int nebula_small_below = 0;
    int nebula_min_free = 0;
    int nebula_attempts = 0;
    Vec2i origin{45, 40}; // of the map inside its window
};

struct QuestTuning {
    std::string rock_home, rock_beacon;
    int max_delay_level = 0;
    std::string crystal_race, ruwen_name;
    std::string text_added, text_next_sector, text_no_time;
    std::string secret_sector;
    int final_level = 0;
    double danger_radius = 767;
    double jump_len = 64;
};

struct SectorTuning {
    Vec2i first_pos;
    int columns = 0;
    double x_step = 0;
    double y_step = 0;
    int final_level = 0;
    std::string final_sector;
    // A roll below `class_roll`: under `nebula_below` a nebula, from `hostile_from` on hostile, else civilian.
    int class_roll = 0;
    int nebula_below = 0;
    int hostile_from = 0;
};

struct ShipGenTuning {
    double crew_scale = 0;
    double level_scale = 0;
    int drone_parts_cap = 0;
};

struct StoreStock {
    int count = 0;  // at least
    int spread = 0; // up to so many more
    int price = 0;
};

struct RepairPrice {
    int from_level = 0;
    int price = 0;
};

struct StoreTuning {
    int sections_min = 0;
    int sections_extra = 0;
    StoreStock fuel, missiles, droneparts;
    std::vector<RepairPrice> repair_cost;
    OrderedMap<std::string, int> crew_cost; // by race
    std::vector<WholeRange> random_skills;  // skill points, by level
    std::vector<std::string> system_ids;
    std::vector<std::string> free_drones;
    int max_crew = 0;
    int max_subsystems = 0;
    int max_main_systems = 0;
};

struct EscapeTuning {
    std::string jammer_aug = "VARN_JAMMER";
    double jammer_rate = 0.5;
};

struct RunTuning {
    std::vector<std::string> event_files; // below "data/" of the game data, in the order in which they are read
    OrderedMap<std::string, std::string> names;
    RewardTuning reward;
    DriveTuning varn_drive;
    FleetTuning fleet;
    MapTuning map;
    QuestTuning quests;
    SectorTuning sectors;
    ShipGenTuning ship_gen;
    StoreTuning store;
    EscapeTuning escape;

    /// The name under that key; the key itself when the file has none.
    std::string name_of(std::string_view key) const;
    /// Reads the text of a tuning file: what it leaves out or gets wrong keeps its default. False when it is no object.
    static bool read(std::string_view json, RunTuning& into);
};

/// The tuning of the running program.
const RunTuning& run_tuning();

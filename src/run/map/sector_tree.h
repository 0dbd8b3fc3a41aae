// The chain of sectors of a run: the first one, columns of two to four to choose from, and the final one.
//
//     const SectorTree tree = SectorTree::generate(seed, EventDB::shared());
//     for (int id : tree.neighbours(run.sector_id)) offer(*tree.sector(id));
#pragma once

#include "core/keep.h"
#include "core/random.h"
#include "core/vec2.h"

#include <cstdint>
#include <set>
#include <string>
#include <vector>

class EventDB;

struct SectorRecord {
    int id = 0; // index in `SectorTree::sectors`
    Vec2 pos;   // on the sector map
    int level = 0;
    std::string cls;  // "CIVILIAN", "HOSTILE" or "NEBULA"
    std::string desc; // name of the description in the event data, which decides what happens there
    std::string name;
    std::string short_name;
    std::vector<int> links; // the sectors of the next column that can be reached, in rising order
    bool visited = false;
};

template <class V> void fields(V& v, SectorRecord& s) {
    v("id", s.id);
    v("pos", s.pos);
    v("level", s.level);
    v("cls", s.cls);
    v("desc", s.desc);
    v("name", s.name);
    v("short", s.short_name);
    v("links", s.links);
    v("visited", s.visited);
}

class SectorTree {
  public:
    /// `qe` is the extended content set.
    static SectorTree generate(uint64_t tree_seed, const EventDB& db, bool qe = true);

    /// -1 for a tree without columns.
    int final_id() const;
    /// Empty for an id outside the tree.
    const std::vector<int>& neighbours(int from) const;
    /// None for an id outside the tree.
    SectorRecord* sector(int id);
    const SectorRecord* sector(int id) const;
    /// Takes one draw.
    std::string roll_class();

    std::vector<SectorRecord> sectors;
    std::vector<std::vector<int>> columns; // sector ids, each column from top to bottom
    uint64_t seed = 0;
    Rng rng{0};
    std::set<std::string> used_unique; // descriptions that may come only once, and did

  private:
    void add_column(const EventDB& db, bool qe);
    int add_sector(Vec2 pos, int level, std::string cls);
    std::string draw_description(const SectorRecord& sector, const EventDB& db, bool qe);
    void describe(SectorRecord& sector, const std::string& desc, const EventDB& db);
};

template <class V> void fields(V& v, SectorTree& t) {
    v("sectors", t.sectors);
    v("columns", t.columns);
    v("seed", t.seed, ANY_NUMBER);
    v("rng", t.rng);
    v("used_unique", t.used_unique);
}

// The fields of the star map that are saved.
#include "core/fields.h"
#include "run/events/event_record.h"
#include "run/goods/run_store.h"
#include "run/map/star_map.h"

template <class V> void fields(V& v, BeaconSky& s) {
    v("back", s.back);
    v("planet", s.planet);
}

template <class V> void fields(V& v, Beacon& b) {
    v("id", b.id);
    v("pos", b.pos);
    v("cell", b.cell);
    v("links", b.links);
    v("event", b.event);
    v("visited", b.visited);
    v("known", b.known);
    v("nebula", b.nebula);
    v("exit", b.exit);
    v("env", b.env);
    v("fleet", b.fleet);
    v("fleet_beaten", b.fleet_beaten);
    v("shop", b.shop);
    v("event_fresh", b.event_fresh);
    v("quest", b.quest);
    v("ship_left", b.ship_left);
    v("kept_ship", b.kept_ship);
    v("space", b.space);
    v("boss", b.boss);
    v("fleet_changing", b.fleet_changing);
}

template <class V> void fields(V& v, NebulaCloud& c) {
    v("img", c.img);
    v("rect", c.rect);
}

template <class V> void fields(V& v, StarMap& m) {
    v("beacons", m.beacons);
    v("start", m.start);
    v("exit", m.exit);
    v("clouds", m.clouds);
    v("seed", m.seed, ANY_NUMBER);
    v("regenerations", m.regenerations);
    v("desc_name", m.desc_name);
    v("revealed", m.revealed);
}

Value ValueForm<StarMapPtr>::save(const StarMapPtr& map, const SaveContext& scope) {
    return map ? save_fields(*map, scope) : Value();
}

bool ValueForm<StarMapPtr>::load(const Value& value, StarMapPtr& map, const SaveContext& scope) {
    const StarMapPtr loaded = std::make_shared<StarMap>();
    if (!load_fields(value, *loaded, scope) || !loaded->is_sound()) return false;
    map = loaded;
    return true;
}

// What the space behind a beacon looks like. The run keeps and saves it; the backdrop draws it and writes its moving
// parts back into the same record, so that a screen built anew shows the same clouds. Pictures are named below "img/",
// places are pixels of the 1280x720 frame.
#pragma once

#include "core/keep.h"
#include "core/vec2.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

struct PlanetRecord {
    std::string img;
    Vec2i pos; // top left
    Vec2i size;
    int rot = 0; // degrees: 0 or 180
};

struct FleetSprite {
    std::string img;
    Vec2i pos; // its top left lies `SpaceImages::FLEET_OFFSET` further up and left
};

/// A cloud that swells, fades and leaves its place to the next one. Rates are per tick of 1/16 s.
struct CloudRecord {
    Vec2 pos; // centre
    double alpha = 0;
    double scale = 3;
    double d_alpha = 0.05;
    double d_scale = 0.003;
    bool new_cloud = false;   // its successor is there
    double trigger = 0.6;     // alpha at which a fading cloud calls its successor
    double flash_timer = 100; // ticks until the next lightning
    bool lightning = false;
    double flash = -1; // seconds into the lightning, -1 none
    double rot = 0;    // degrees of the lightning's picture
};

struct SpaceRecord {
    std::string back;
    std::optional<PlanetRecord> planet;
    int danger = 0; // 0 no fleet, 1 and 2 one of two fleets, 3 both
    std::vector<FleetSprite> fleet;
    std::optional<PlanetRecord> pds_planet;
    int cloud_seed = 1;
    std::optional<std::vector<CloudRecord>> clouds_state;
    uint64_t clouds_rng = 0;
    double glow_t = 0; // seconds
};

template <class V> void fields(V& v, PlanetRecord& p) {
    v("img", p.img);
    v("pos", p.pos);
    v("size", p.size);
    v("rot", p.rot);
}

template <class V> void fields(V& v, FleetSprite& s) {
    v("img", s.img);
    v("pos", s.pos);
}

template <class V> void fields(V& v, CloudRecord& c) {
    v("pos", c.pos);
    v("alpha", c.alpha);
    v("scale", c.scale);
    v("d_alpha", c.d_alpha);
    v("d_scale", c.d_scale);
    v("new_cloud", c.new_cloud);
    v("trigger", c.trigger);
    v("flash_timer", c.flash_timer);
    v("lightning", c.lightning);
    v("flash", c.flash);
    v("rot", c.rot);
}

template <class V> void fields(V& v, SpaceRecord& s) {
    v("back", s.back);
    v("planet", s.planet);
    v("danger", s.danger);
    v("fleet", s.fleet);
    v("pds_planet", s.pds_planet);
    v("cloud_seed", s.cloud_seed, ANY_NUMBER);
    v("clouds_state", s.clouds_state);
    v("clouds_rng", s.clouds_rng, ANY_NUMBER);
    v("glow_t", s.glow_t);
}

#include "hud/armament/hack_sparks.h"

#include "core/numbers.h"
#include "core/random.h"
#include "engine/canvas.h"
#include "gamedata/varn_data.h"

#include <cmath>

namespace {
constexpr Vec2 SIZE{69, 39}; // px: what fits into the box
constexpr int MAX_X = 24;
constexpr int MAX_CUT = 30;
}

void HackSparks::update(bool hacked, double seconds) {
    if (!hacked) {
        *this = {};
        return;
    }
    const double before = time_;
    time_ = before < 0 ? 0 : before + seconds;
    if (before < 0 || whole(before) == whole(time_)) return;
    mirrored_ = global_rng().below(2) == 1;
    x_ = global_rng().between(0, MAX_X);
    from_ = global_rng().between(0, MAX_CUT);
}

void HackSparks::draw(Canvas& canvas) const {
    const AnimPtr anim = time_ < 0 ? nullptr : varn_data().anim("stun_spark_big");
    if (!anim || anim->frames.empty()) return;
    const int frame = frame_index(time_ - std::floor(time_), int(anim->frames.size()));
    const Vec2 corner = anim->frames[size_t(frame)].pos + Vec2(0, from_);
    canvas.region(anim->texture, {{double(x_), 0}, SIZE}, {corner, SIZE}, WHITE, {.x = mirrored_});
}

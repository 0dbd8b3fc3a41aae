#include "battle/ship/crew_shot_painter.h"

#include "battle/ship/crew_looks.h"
#include "battle/ship/ship_frame.h"
#include "core/numbers.h"
#include "gamedata/varn_data.h"
#include "kit/anim_painter.h"
#include "kit/varn_colors.h"
#include "ship/crew/crew_combat.h"
#include "ship/crew/crew_member.h"

#include <algorithm>

namespace {
constexpr int BURST_FRAMES = 9;
constexpr double BURST_FRAME_WIDTH = 32; // px of the strip
constexpr double BURST_SIZE = 16;        // px on the ship

/// Where a race's sprite sheet shows its shot: the second cell of the bottom row.
Rect shot_cell(const Texture& sheet) { return Rect(TILE, sheet.size.y - TILE, TILE, TILE); }

/// Whether a crew member's shots are white in the picture, to be tinted in the colour of their side.
bool shoots_light(const CrewMember& who) {
    constexpr std::string_view RACES[] = {"human", "anaerobic", "engi", "energy", "slug"};
    return !who.is_drone() && std::find(std::begin(RACES), std::end(RACES), who.race) != std::end(RACES);
}
}

CrewShotPainter::CrewShotPainter()
    : burst_(varn_data().texture("img/effects/explosion_missile1_strip9.png"))
    , ion_blast_(varn_data().anim("explosion_big1_ion")) {}

void CrewShotPainter::draw(const ShipFrame& frame, CrewLooks& looks) const {
    for (const CrewPtr& who : frame.ship.crew) {
        if (!who->is_alive() || frame.is_dark(who->room)) continue;
        const bool is_blasting = who->drone_kind == "boarder_ion" && who->ion_explosion >= 0;
        if (is_blasting && ion_blast_) {
            const double progress = who->ion_explosion / CrewCombat::ION_EXPLOSION_TIME;
            draw_frame_at(frame.canvas, ion_blast_, frame_index(progress, int(ion_blast_->frames.size())),
                          who->ion_explosion_pos, VarnColors::BLUE);
        }
        if (who->shots.empty()) continue;
        // The picture of the race's shots is on the same sheet as its walking animation.
        const AnimPtr& walk = looks.anims_of(who->race).walk[size_t(Facing::DOWN)];
        for (const CrewShot& shot : who->shots)
            if (shot.death >= 0) // has hit something
                draw_burst(frame, shot);
            else if (walk)
                draw_flying(frame, *who, shot, walk->texture);
    }
}

void CrewShotPainter::draw_flying(const ShipFrame& frame, const CrewMember& who, const CrewShot& shot,
                                  const TexturePtr& sheet) const {
    if (!sheet) return;
    const Color side_color = who.player_owned ? VarnColors::GREEN : VarnColors::RED;
    frame.canvas.set_transform(Transform::make(shot.pos, radians(shot.heading + 90))); // the picture points up
    frame.canvas.region(sheet, Rect(-TILE / 2.0, -TILE / 2.0, TILE, TILE), shot_cell(*sheet),
                        shoots_light(who) ? side_color : WHITE);
    frame.canvas.reset_transform();
}

void CrewShotPainter::draw_burst(const ShipFrame& frame, const CrewShot& shot) const {
    if (!burst_) return;
    const int shown = frame_index(shot.death / CrewCombat::SHOT_HIT_TIME, BURST_FRAMES);
    const Vec2 half(BURST_SIZE / 2, BURST_SIZE / 2);
    frame.canvas.region(burst_, {shot.pos - half, half * 2},
                        Rect(shown * BURST_FRAME_WIDTH, 0, BURST_FRAME_WIDTH, burst_->size.y));
}

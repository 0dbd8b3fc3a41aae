#include "battle/ship/crew_painter.h"

#include "battle/ship/crew_colors.h"
#include "battle/ship/crew_pose.h"
#include "battle/ship/ship_frame.h"
#include "battle/ship/smoke_clouds.h"
#include "core/numbers.h"
#include "gamedata/varn_data.h"
#include "kit/anim_painter.h"
#include "ship/crew/crew_member.h"
#include "ship/ship_graph.h"

#include <algorithm>

namespace {
constexpr double GHOST_ALPHA = 0.5;
constexpr double SELECTED_OUTLINE = 1.125; // scale of a selected crew member's outline
constexpr double TELEPORT_LIFT = 8;        // px by which crew are drawn higher while they teleport
constexpr Vec2 HALF_TILE{17, 17};
constexpr double PLAIN_RADIUS = 8; // px, for crew without art
constexpr Color PLAIN_COLOR = Color::bytes(240, 200, 120);

Rect centered(Vec2 center, Vec2 size) { return {center - size / 2, size}; }

double own_alpha(const CrewMember& who) { return who.race == "ghost" ? GHOST_ALPHA : 1; }
}

CrewPainter::CrewPainter(const SmokeClouds& clouds)
    : clouds_(clouds)
    , ion_glow_(varn_data().anim("boarder_ion_glow"))
    , destination_(varn_data().texture("img/people/green_destination.png")) {}

void CrewPainter::draw(const ShipFrame& frame) {
    for (const CrewPtr& who : frame.ship.crew) draw_member(frame, *who);
    shots_.draw(frame, looks_);
}

void CrewPainter::draw_member(const ShipFrame& frame, CrewMember& who) {
    const Vec2 at = shown_position(frame.ship, who);
    frame.turn_upright(at);
    if (frame.is_dark(who.room)) {
        if (who.is_alive() && !who.is_drone() && frame.senses_life) draw_life_sign(frame, who, at);
    } else if (who.is_alive()) {
        draw_living(frame, who, at);
    } else {
        draw_dead(frame, who);
    }
    frame.canvas.reset_transform();
}

void CrewPainter::draw_living(const ShipFrame& frame, CrewMember& who, Vec2 at) {
    const CrewAnims& anims = looks_.anims_of(who.race);
    CrewPose pose = pose_of(frame, who, anims);
    double alpha = own_alpha(who);
    Vec2 center = at;
    const double vanished = teleport_progress(frame.ship, who); // 0 to 1; -1 if they are not teleporting
    if (vanished >= 0 && anims.teleport && !anims.teleport->frames.empty()) {
        pose = {anims.teleport, frame_index(vanished, int(anims.teleport->frames.size()))};
        alpha *= 1 - vanished;
        center.y -= TELEPORT_LIFT;
    }
    if (pose.fights_fire) clouds_.draw_around(frame.canvas, who, at - HALF_TILE);
    if (pose.anim)
        draw_body(frame, who, pose, center, alpha);
    else
        frame.canvas.circle(who.pos, PLAIN_RADIUS, PLAIN_COLOR);
    if (who.drone_kind == "boarder_ion" && who.ion_charge >= 0)
        draw_anim_frame(frame.canvas, ion_glow_, 0, at, WHITE.with_alpha(std::clamp(who.ion_effect, 0.0, 1.0)));
    marks_.draw(frame, who, at);
}

void CrewPainter::draw_body(const ShipFrame& frame, const CrewMember& who, const CrewPose& pose, Vec2 center,
                            double alpha) {
    const CrewLook& look = looks_.look_of(who);
    const CrewColors::Selection selection = CrewColors::selection_state(who);
    const Rect& source = pose.source();
    // Outlines exist only for animations on the race's own sprite sheet.
    const bool has_outline = !who.is_drone() && CrewPortrait::is_base_anim(look, *pose.anim);
    if (has_outline) {
        const double scale = selection == CrewColors::Selection::SELECTED ? SELECTED_OUTLINE : 1;
        frame.canvas.region(look.outline, centered(center, source.size * scale), source,
                            CrewColors::outline_color(who, selection).with_alpha(alpha));
    }
    CrewPortrait::draw_frame(frame.canvas, look, *pose.anim, source, centered(center, source.size),
                             CrewColors::body_tint(who, selection), alpha);
}

void CrewPainter::draw_dead(const ShipFrame& frame, const CrewMember& who) {
    const AnimPtr& anim = looks_.anims_of(who.race).death;
    if (!anim || anim->frames.empty()) return;
    const double anim_time = std::max(anim->time, 0.01);
    const double fade_time = who.is_drone() ? 0 : CrewMember::DEATH_FADE; // drones vanish after the animation
    if (who.dead_time >= anim_time + fade_time) return;
    const Rect& source = anim->frames[size_t(frame_index(who.dead_time / anim_time, int(anim->frames.size())))];
    const double faded = who.dead_time - anim_time; // seconds; negative while the animation plays
    const double alpha = faded > 0 ? 1 - faded / fade_time : 1;
    CrewPortrait::draw_frame(frame.canvas, looks_.look_of(who), *anim, source, centered(who.pos, source.size), WHITE,
                             alpha);
}

void CrewPainter::draw_life_sign(const ShipFrame& frame, CrewMember& who, Vec2 at) {
    const CrewPose pose = pose_of(frame, who, looks_.anims_of(who.race));
    if (!pose.anim) return;
    const CrewLook& look = looks_.look_of(who);
    const bool has_own_sheet = look.sheet && CrewPortrait::is_base_anim(look, *pose.anim); // such as that of women
    const TexturePtr& sheet = has_own_sheet ? look.sheet : pose.anim->texture;
    frame.canvas.region(sheet, centered(at, pose.source().size), pose.source(), CrewColors::life_sign_color());
}

void CrewPainter::draw_destinations(const ShipFrame& frame) const {
    for (const CrewPtr& who : frame.ship.crew) {
        if (!who->is_alive() || !who->player_owned || who->slot < 0) continue;
        const Vec2 goal = frame.ship.graph->slot_position(who->target_room, who->slot);
        const Vec2 left = goal - who->pos; // px still to walk
        const bool is_on_the_way = std::abs(left.x) >= CrewMember::SNAP || std::abs(left.y) >= CrewMember::SNAP;
        if (is_on_the_way) frame.canvas.image(destination_, goal - HALF_TILE);
    }
}

#include "combat/ship_space.h"

#include "ship/hit_outcome.h"
#include "ship/systems/augment_rule.h"

#include <algorithm>
#include <utility>

void ShipSpace::show(ShowRequest request) {
    if (watched) requests_.push_back(std::move(request));
}

void ShipSpace::show_text(std::string_view text, Vec2 at, Color color) {
    if (watched) show({.kind = ShowRequest::Kind::TEXT, .at = at, .color = color, .text = std::string(text)});
}

void ShipSpace::show_number(int amount, Vec2 at, Color color) {
    show({.kind = ShowRequest::Kind::NUMBER, .at = at, .color = color, .text = {}, .amount = amount});
}

void ShipSpace::show_miss(Vec2 at) { show({.kind = ShowRequest::Kind::MISS, .at = at, .color = {}, .text = {}}); }

void ShipSpace::show_resist(Vec2 at, Color color) {
    show({.kind = ShowRequest::Kind::RESIST, .at = at, .color = color, .text = {}});
}

void ShipSpace::show_resists(const HitOutcome& outcome, Vec2 at) {
    for (const std::string& augment : outcome.resisted)
        show_resist(at, augment == "ION_ARMOR" ? AugmentRule::RESIST_ROOM_COLOR : MSG_HULL);
}

void ShipSpace::show_hit(const HitOutcome& outcome, int damage, Vec2 at) {
    show_resists(outcome, at);
    if (outcome.ion > 0) show_number(outcome.ion, at, MSG_ION);
    const int system_only = outcome.system - std::max(damage, 0);
    if (system_only > 0) show_number(system_only, at, MSG_SYSTEM);
    if (outcome.hull > 0) show_number(outcome.hull, at, MSG_HULL);
}

void ShipSpace::show_anim(std::string_view name, Vec2 at) {
    if (watched) show({.kind = ShowRequest::Kind::ANIM, .at = at, .color = {}, .text = std::string(name)});
}

void ShipSpace::flash_shield(Vec2 at, int id) {
    show({.kind = ShowRequest::Kind::SHIELD_HIT, .at = at, .color = {}, .text = {}, .id = id});
}

std::vector<ShowRequest> ShipSpace::take_requests() { return std::exchange(requests_, {}); }

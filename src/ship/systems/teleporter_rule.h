// Who may teleport, from where and to where. The combat driver moves the parties.
#pragma once

#include "core/hooks.h"
#include "ship/combat_records.h"

#include <memory>
#include <vector>

class ShipState;

inline constexpr Event<ShipState&> teleport_initiated{"teleport_initiated"};

namespace TeleporterRule {
inline constexpr int MAX_CREW = 4;
inline constexpr double ANIM_TIME = 0.5; // seconds of leaving, and of arriving

bool functioning(const ShipState& ship);
/// Powered, not hacked and not cooling down.
bool charged(const ShipState& ship);
void start_cooldown(ShipState& ship);
double cooldown_seconds(int power);
/// How many of the ship's side stand ready on the pad.
int prepared_crew(const ShipState& ship);

/// `target` is the ship's opponent, or none.
bool can_send(const ShipState& ship, const ShipState* target);
bool send_super_blocked(const ShipState& ship, const ShipState* target);
/// A super shield keeps only the player from taking crew back.
bool super_blocked(const ShipState& ship, const ShipState* target);
/// Nobody of the player's finds a cloaked ship. Whoever is there already can show the way, once it is seen again.
bool cloak_blocked(const ShipState& ship, const ShipState* target);
/// With `count_hacked` a teleporter that works for its hacker counts as charged.
bool can_receive(const ShipState& ship, const ShipState* target, bool count_hacked = false);

/// On the way off this ship, or just arriving: neither moves nor fights.
bool is_traveling(const ShipState& here, const CrewMember& c);
/// Whether `c`, aboard `here`, may travel.
bool can_teleport(const ShipState& here, const CrewMember& c);
CrewList pick_party(const ShipState& here, int room, bool intruders);
/// The room where `c` will arrive when it wishes for `room` (-1: any); -1 when the ship is full.
/// `before`: the rooms of those who arrive first, one for each.
int available_room(const ShipState& ship, const CrewMember& c, int room, const std::vector<int>& before = {});
/// The rooms where the members of a party will arrive, one after the other; for each who finds no place, none.
std::vector<int> arrival_rooms(const ShipState& ship, const CrewList& party, int room);
/// `usual`, unless somebody there would be without air: then the room nearest to the helm where nobody is.
int room_with_air(const ShipState& ship, const CrewMember& c, int usual);
bool place_arrival(ShipState& ship, const std::shared_ptr<CrewMember>& c, int room);
/// The same for whom nobody sends to that room: all have air where they arrive.
bool place_with_air(ShipState& ship, const std::shared_ptr<CrewMember>& c, int room);
/// Whoever is on the way off this ship, or just arriving, stays aboard.
void call_off(ShipState& ship);
/// Shows somebody arrive who came without a teleporter.
void fade_in(ShipState& ship, const std::shared_ptr<CrewMember>& c);
/// Takes home, without a teleporter, whoever of that ship's side is aboard the other. Who is on the way or not their own
/// master stays for now.
void bring_home(ShipState& home, ShipState& away);
/// Clears a traveller's walk, work, fight and selection.
void reset_crew_state(CrewMember& c);
}

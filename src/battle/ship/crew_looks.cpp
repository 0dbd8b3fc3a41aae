#include "battle/ship/crew_looks.h"

#include "ship/crew/crew_member.h"

const CrewLook& CrewLooks::look_of(const CrewMember& who) {
    for (const KnownLook& known : looks_)
        if (known.race == who.race && known.color_choices == who.color_choices && known.male == who.male &&
            known.player_owned == who.player_owned && known.drone == who.is_drone())
            return known.look;
    looks_.push_back(
        {who.race, who.color_choices, who.male, who.player_owned, who.is_drone(), CrewPortrait::look_of(who)});
    return looks_.back().look;
}

const CrewAnims& CrewLooks::anims_of(const std::string& race) {
    for (const KnownRace& known : races_)
        if (known.race == race) return known.anims;
    races_.push_back({race, CrewAnims::of(race)});
    return races_.back().anims;
}

// Names, sexes and colours of crew, drawn so that a run repeats itself.
#pragma once

#include "core/random.h"

#include <string>
#include <string_view>
#include <utility>
#include <vector>

class CrewMember;
class ShipState;

struct CrewIdentityRecord {
    std::string race = "human";
    std::string name;
    bool male = true;
    std::vector<int> colors; // one a colour layer
};

template <class V> void fields(V& v, CrewIdentityRecord& r) {
    v("race", r.race);
    v("name", r.name);
    v("male", r.male);
    v("colors", r.colors);
}

namespace CrewIdentity {
inline constexpr int MAX_DRAWS = 21;
inline constexpr int SHORT_FONT = 6;
inline constexpr int SHORT_WIDTH = 49; // pixels

/// Of all identities; a run seeds and saves it.
Rng& rng();

/// A name and whether it is a man's.
std::pair<std::string, bool> random_name(Rng& rng);
/// The name joins `used`.
std::pair<std::string, bool> unused_name(Rng& rng, std::vector<std::string>& used);
std::vector<int> choose_colors(Rng& rng, std::string_view race, std::vector<int> choices);
std::string shorten(std::string_view full);
std::vector<std::string> used_names(const ShipState* ship);
CrewIdentityRecord roll(std::string_view race, Rng& rng, std::vector<std::string>& used);
void apply(CrewMember& who, const CrewIdentityRecord& identity, Rng* rng = nullptr);
void assign(CrewMember& who, Rng* rng = nullptr, std::vector<std::string> used = {});
}

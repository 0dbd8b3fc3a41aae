// What a field table says about its fields beside their names: how long they are kept, which numbers they take back, and
// who writes what they share.
#pragma once

enum class Keep {
    RUN,    // in every save
    BATTLE, // only in the save of a battle under way
    MEMORY, // in none; comparisons and debug dumps show it
};

/// In the place of a `Keep`, for a field of the whole run whose numbers may be of any size, as seeds use all their bits.
/// Other fields refuse what is too large from a save that may be damaged (`FieldScope::largest`).
struct AnyNumber {};
inline constexpr AnyNumber ANY_NUMBER;

/// Saves write objects of such a class in one place and only name them in others. A `std::shared_ptr` field compiles with
/// this or with a form of its own, or else what it holds would vanish from a save.
///
///     template <> inline constexpr bool referred_to<WeaponState> = true;         // beside the class
template <class T> inline constexpr bool referred_to = false;

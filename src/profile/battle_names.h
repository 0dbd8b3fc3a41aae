// The names by which a saved fight refers to its ships and to what is aboard: {"__weapon": ["enemy", "w", 0]}.
//
// Most are places in lists, so a name holds for as long as the ships keep theirs.
#pragma once

#include "core/value.h"
#include "core/value_form.h"

#include <memory>
#include <vector>

class Combat;
class ShipState;

class BattleNames : public References {
  public:
    /// Of the player's side, and of the enemy's when the save holds that ship.
    BattleNames(const Combat& fight, bool with_enemy);

    /// "player" or "enemy".
    static const char* key_of(const ShipState& ship);

    Value name_of(const void* object) const override;
    std::shared_ptr<void> find(const Value& name, const void* type) const override;

  private:
    struct Entry {
        std::shared_ptr<void> object;
        const void* type;
        Value name;
    };

    template <class T> void add(const char* kind, const std::shared_ptr<T>& object, Value place);
    void add_aboard(const ShipState& ship);

    std::vector<Entry> entries_;
};

// A mod of the player's: a script that answers a table with `mod_init` and, if it likes, `mod_unload`.
//
//     return {
//         mod_init = function(mod)
//             mod:listen("combat_started", function(ship, enemy) print(enemy.hull) end)
//         end,
//     }
//
// `docs/mods.md` is for those who write one. An error costs one call: the game goes on with its own value. Whoever makes
// too many, or takes too much time or memory, leaves the hook bus.
#pragma once

#include "mod/mod_entry.h"

#include <memory>
#include <string>

/// For `Mods::make_script`.
std::unique_ptr<ModEntry> make_script_mod(std::string text, const std::string& file);

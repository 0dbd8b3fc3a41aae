// Writes a mod with one script into the folder of the player's mods, and loads it. Its id is "gauge".
//
//     TestScript mod(R"(mod:add_filter("damage_hull", function(points) return points * 2 end))");
//     CHECK(*hooks().filter(damage_hull, 3, *ship) == 6);
#pragma once

#include "core/files.h"
#include "core/log.h"
#include "mod/mods.h"
#include "script/script_mod.h"

#include <string>

struct TestScript {
    /// `init` is the body of the script's function `mod_init`.
    explicit TestScript(const std::string& init)
        : TestScript("return { mod_init = function(mod) " + init + "\nend }", "main.lua") {}

    /// `text` is the whole "main.lua"; `entry` the script that the manifest names.
    TestScript(const std::string& text, const std::string& entry) {
        write_file(folder() + "/mod.json",
                   R"({"id": "gauge", "name": "Gauge", "version": "1", "entry": ")" + entry + "\"}");
        write_file(folder() + "/main.lua", text);
        mods().make_script = make_script_mod;
        loaded = mods().load_mod(folder());
    }
    static std::string folder() { return user_folder() + "/mods/gauge"; }

    /// Why the mod did not start or was switched off.
    static std::string problem() { return mods().errors().empty() ? "" : mods().errors().back(); }

    LogCapture log;
    bool loaded = false;
};

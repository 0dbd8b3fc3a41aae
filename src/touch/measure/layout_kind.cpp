#include "touch/measure/layout_kind.h"

#include "core/command_line.h"
#include "core/log.h"
#include "core/services.h"
#include "core/text.h"
#include "kit/hud_layout.h"
#include "profile/game_options.h"

#include <algorithm>
#include <vector>

namespace {
template <class Words> bool contains(const Words& words, std::string_view word) {
    return std::find(std::begin(words), std::end(words), word) != std::end(words);
}

/// The last value of the command-line switch `prefix` that is one of `words`; empty if there is none.
std::string last_valid_value(std::string_view prefix, const std::vector<std::string>& words) {
    std::string found;
    for (const std::string_view word : command_line().values(prefix)) {
        if (contains(words, word))
            found = word;
        else
            log_warning("%s%s: expected %s, using the option", prefix, word, join(words, "|"));
    }
    return found;
}

/// The command-line switches for the layout. Read only once, so that an invalid value causes only one warning.
struct LayoutSwitches {
    std::string fold = last_valid_value("--fold-layout="_switch, {"edges", "split", "pan"});
    std::string phone = last_valid_value("--phone-layout="_switch, {"column", "pan"});
};

const LayoutSwitches& switches() { return service<LayoutSwitches>(); }
}

std::string_view name_of(LayoutKind kind) {
    switch (kind) {
    case LayoutKind::BAND: return "band";
    case LayoutKind::TALL: return "tall";
    case LayoutKind::SPLIT: return "split";
    case LayoutKind::PAN: return "pan";
    case LayoutKind::PHONE_PAN: return "phone_pan";
    }
    return "";
}

double layout_height(Vec2 canvas) {
    return GameOptions::is_tall(canvas) ? canvas.y : std::min(canvas.y, HudLayout::FRAME.y);
}

std::string_view fold_layout() {
    if (!fold_layout_is_option()) return switches().fold;
    const std::string& chosen = game_options().fold_layout;
    return contains(GameOptions::FOLD_LAYOUTS, chosen) ? chosen : GameOptions::FOLD_LAYOUTS[0];
}

bool fold_layout_is_option() { return switches().fold.empty(); }

std::string_view phone_layout() {
    if (!switches().phone.empty()) return switches().phone;
    const std::string& chosen = game_options().phone_layout;
    return contains(GameOptions::PHONE_LAYOUTS, chosen) ? chosen : GameOptions::PHONE_LAYOUTS[0];
}

LayoutKind layout_kind(Vec2 canvas) {
    if (!GameOptions::is_tall(canvas)) return phone_layout() == "pan" ? LayoutKind::PHONE_PAN : LayoutKind::BAND;
    if (fold_layout() == "pan") return LayoutKind::PAN;
    return fold_layout() == "split" ? LayoutKind::SPLIT : LayoutKind::TALL;
}

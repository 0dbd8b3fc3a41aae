// What the player chose in the options: picture, sound, comfort, and the sizes of the controls on touch screens.
//
//     if (game_options().colorblind) ...
//     options.cycle("vsync");                      // the next value: kept, written to the file and applied
//
// The file is read and written only once `persist` is on, which the title's menu does: a start straight into a fight
// plays with the defaults.
#pragma once

#include "core/value.h"
#include "core/vec2.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

class GameOptions {
  public:
    static constexpr std::string_view FOLD_LAYOUTS[] = {"split", "pan"};
    static constexpr std::string_view PHONE_LAYOUTS[] = {"column", "pan"};
    static constexpr Vec2i WINDOW_SIZES[] = {{1280, 720}, {1920, 1080}, {2560, 1440}, {3840, 2160}};
    static constexpr std::string_view HUD_FORM_FACTORS[] = {"phone", "fold_cover", "fold_inner"};
    static constexpr std::string_view HUD_GROUPS[] = {"top", "bottom", "weapons", "windows"};
    static constexpr double HUD_SCALE_MIN = 0.75;
    static constexpr double HUD_SCALE_MAX = 2.0;
    static constexpr double HUD_SCALE_STEP = 0.05;
    static constexpr double HUD_COVER_MIN_ASPECT = 2.35; // width over height

    /// How events are answered.
    enum EventChoice { BRIEF_DELAY, AT_ONCE, BY_MOUSE };

    int fullscreen = 0; // 0: a window
    bool vsync = true;
    bool frame_limit = true;
    bool dynamic_bg = true;
    bool colorblind = false;
    int event_choice = BRIEF_DELAY;
    bool show_paths = true;
    bool achievement_popups = true;
    bool focus_pause = true; // the battle pauses when the window loses the keyboard
    double sound_volume = 1; // 0 to 1
    double music_volume = 1;
    std::string fold_layout = "split";
    std::string phone_layout = "column";
    int window_size = 0; // in `WINDOW_SIZES`

    bool persist = false;
    /// Makes the window and the sound follow; see `apply()`.
    std::function<void(const GameOptions&)> applier;
    /// The size that the window has, whatever was chosen: it may fill the screen, or the screen may be too small.
    std::function<Vec2i()> window_now;

    static std::string path();
    void load_file();
    void save() const;
    /// Reads the file the first time.
    void apply();

    /// By the name of the field. Brought into its bounds, and neither saved nor applied.
    void set_value(std::string_view key, const Value& value);
    /// False for what has no next value.
    bool cycle(std::string_view key);
    /// What the options window shows: "Vertical sync: on".
    std::string line(std::string_view key) const;

    // The sizes of the controls on touch screens: group -> scale, for each form of screen.
    using HudScales = std::map<std::string, double>;
    /// Tablets and unfolded screens have room for one thing above another.
    static bool is_tall(Vec2 canvas) { return canvas.y >= 800; }
    static std::string_view hud_form_factor(Vec2 canvas);
    static double clamp_hud_scale(double scale);
    HudScales hud_scales(std::string_view form_factor) const;
    void set_hud_scales(std::string_view form_factor, const HudScales& scales);
    /// While the player tries others; none otherwise.
    std::optional<HudScales> tried_hud_scales;
    /// What counts on such a canvas now.
    HudScales hud_scales_on(Vec2 canvas) const;

  private:
    void keep_in_bounds();
    void store_hud_scale(std::string_view form_factor, std::string_view group, double scale);

    std::map<std::string, HudScales, std::less<>> hud_calibration_; // by form of screen
    bool loaded_ = false;
};

template <class V> void fields(V& v, GameOptions& o) {
    v("fullscreen", o.fullscreen);
    v("vsync", o.vsync);
    v("frame_limit", o.frame_limit);
    v("dynamic_bg", o.dynamic_bg);
    v("colorblind", o.colorblind);
    v("event_choice", o.event_choice);
    v("show_paths", o.show_paths);
    v("achievement_popups", o.achievement_popups);
    v("focus_pause", o.focus_pause);
    v("sound_volume", o.sound_volume);
    v("music_volume", o.music_volume);
    v("fold_layout", o.fold_layout);
    v("phone_layout", o.phone_layout);
    v("window_size", o.window_size);
}

/// The options of the running program (see `core/services.h`).
GameOptions& game_options();

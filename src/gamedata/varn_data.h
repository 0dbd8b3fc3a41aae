// The one door to the player's copy of the game data.
//
// Reads are lazy and cached; a missing file, name or picture gives an empty record and the game goes on. Records that
// say "a new one" belong to the caller; references and views stay good until `reload()` or `clear_data_cache()`. While
// no folder was found, `root()` is empty and every read answers its empty record.
#pragma once

#include "core/hooks.h"
#include "gamedata/animation.h"
#include "gamedata/item_blueprints.h"
#include "gamedata/ship_blueprint.h"
#include "gamedata/sound_board.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class VarnFont;
struct AnimationLists;

/// The text of a data file before anything reads it, and its path as it was asked for; once for each file.
inline constexpr Filter<std::string, std::string_view> data_text_loaded{"data_text_loaded"};
/// A ship's blueprint and its name, each time somebody asks for it.
inline constexpr Filter<ShipBlueprint, std::string_view> ship_blueprint_loaded{"ship_blueprint_loaded"};

/// What the paths of the program's own files begin with: "own:data/test_ships.xml".
inline constexpr std::string_view OWN_FILES = "own:";

enum class Align { LEFT = 0, CENTER = 1, RIGHT = 2 };

struct FontMetrics {
    double scale = 1;
    int baseline = 0;
    int line_height = 0;
};

class VarnData {
  public:
    VarnData();
    ~VarnData();
    VarnData(const VarnData&) = delete;

    // The folder.
    static std::string user_data_dir();
    const std::string& root() const;
    const std::string& data_problem_text() const;
    /// The player has no data of their own yet.
    bool is_sample() const { return is_sample_; }
    /// Forgets everything read and searches the folder again; whether one was found.
    bool reload();
    /// Forgets file texts and item records, so that filters on them run again.
    void clear_data_cache();
    /// Called after each `reload()` that found a folder.
    void on_reloaded(std::function<void()> call);

    // Files and pictures. Paths lie below the data folder, or begin with "own:" for the program's own files.
    const std::string& text(std::string_view path);
    /// The same without its comments.
    const std::string& bare_text(std::string_view path);
    /// Where the file lies on disk; empty when the path would leave the data folder.
    std::string file_path(std::string_view path) const;
    TexturePtr texture(std::string_view path);
    TexturePtr first_texture(const std::vector<std::string>& paths);

    // Ships.
    bool has_ship_blueprint(std::string_view name);
    std::string_view ship_blueprint_text(std::string_view name);
    ShipBlueprint ship_blueprint(std::string_view name);
    /// What players call ships of this blueprint.
    std::string ship_class(std::string_view name);
    ShipLayout ship_layout(std::string_view layout);
    std::vector<WeaponMount> weapon_mounts(std::string_view layout);
    std::vector<ExplosionPiece> ship_explosion(std::string_view layout);
    std::optional<GlowPlacement> room_layout(std::string_view room_image);

    // Items.
    std::vector<std::string> blueprint_list(std::string_view name);
    /// The list of the extended content when `qe` asks for it and there is one.
    std::vector<std::string> blueprint_list_qe(std::string_view name, bool qe);
    /// What stands in the last blueprint of that kind and name ("weapon", "drone", "augment", "crew", "system",
    /// "item").
    std::string_view item_text(std::string_view kind, std::string_view name);
    const ItemInfo& item_info(std::string_view kind, std::string_view name);
    std::string blueprint_title(std::string_view name, std::string_view kind = "");
    std::string blueprint_short(std::string_view name, std::string_view kind = "");
    static std::string readable_name(std::string_view id);
    /// A text field of a blueprint's content: by text id, or as it stands.
    std::string text_field(std::string_view content, std::string_view tag);
    bool has_weapon_blueprint(std::string_view name);
    WeaponBlueprint weapon_blueprint(std::string_view name);
    bool has_drone_blueprint(std::string_view name);
    DroneBlueprint drone_blueprint(std::string_view name);
    const std::vector<ColorLayer>& crew_colors(std::string_view race);
    const CrewNames& crew_names();

    // Texts: the id itself when it has none.
    std::string tr_id(std::string_view id);

    // Animations.
    AnimPtr anim(std::string_view name);
    std::optional<AnimSheet> anim_sheet(std::string_view name, int position = -1);
    WeaponAnim weapon_anim(std::string_view name);

    // Bitmap text: measuring and wrapping. Drawing belongs to the kit.
    const VarnFont* font(int id);
    /// The program's own font, for notes and for texts whose font is missing.
    const VarnFont* plain_font();
    FontMetrics font_metrics(int id);
    /// Whether texts in this font show the character.
    bool can_show(int font_id, char32_t character);
    int text_width(int font_id, std::string_view text);
    int text_advance(int font_id, std::string_view text);
    int line_height(int font_id);
    std::vector<std::string> wrap(int font_id, std::string_view text, double width);

    // Sounds: see `SoundBoard`.
    SoundBoard& sounds() { return *sounds_; }
    void play(std::string_view id, double volume = 1) { sounds().play(id, volume); }
    void play_random(const std::vector<std::string>& ids) { sounds().play_random(ids); }

  private:
    struct Caches;
    bool find_folder();
    /// The title of a thing that the blueprints give none.
    std::string fallback_title(std::string_view kind, std::string_view name);
    const AnimationLists& animation_lists();
    const VarnFont* font_file(std::string_view path);

    std::unique_ptr<Caches> caches_;
    std::unique_ptr<SoundBoard> sounds_;
    std::string problem_;
    bool is_sample_ = false;
    std::vector<std::function<void()>> reloaded_;
};

/// The data of the running program (see `core/services.h`).
VarnData& varn_data();

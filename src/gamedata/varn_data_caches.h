// What `VarnData` has read so far. Only its own sources see this.
#pragma once

#include "gamedata/data_files.h"
#include "gamedata/varn_data.h"
#include "gamedata/varn_font.h"

/// The files that say what can be bought. Equipment is as the first of them has it, prices and looks as the last has
/// them.
inline constexpr std::string_view ITEM_FILES[] = {"data/blueprints.xml", "data/dlcBlueprints.xml",
                                                  "data/dlcBlueprintsOverwrite.xml"};

/// The animation lists of both files as one text, in which later sheets replace earlier ones for what follows them.
struct AnimationLists {
    std::string text;
    ElementIndex index;
};

struct VarnData::Caches {
    DataFiles files;
    TextMap<TexturePtr> textures;
    TextMap<bool> drawable; // pictures that were read whole to know it

    TextMap<GlowPlacement> glows; // by the name of the room's picture
    bool glows_read = false;

    TextMap<std::vector<std::string>> lists;
    TextMap<ItemInfo> items; // by "kind:name"
    TextMap<std::vector<ColorLayer>> crew_colors;
    std::optional<CrewNames> crew_names;

    TextMap<std::string> texts;

    std::optional<AnimationLists> animation_lists;
    TextMap<AnimPtr> anims;

    TextMap<std::unique_ptr<VarnFont>> fonts; // by file name; none for a missing or broken file
};

// Animations: frames cut from a sheet.
#pragma once

#include "core/rect.h"
#include "core/texture.h"

#include <memory>
#include <string>
#include <vector>

struct Anim {
    std::string name; // what a saved battle finds it by
    TexturePtr texture;
    std::vector<Rect> frames; // pixels of the texture, in playing order
    double time = 0;          // seconds for one pass over all frames
};

/// One object per name until the data is reloaded; none when the name, its sheet or its picture is missing.
using AnimPtr = std::shared_ptr<const Anim>;

/// Saved by its name.
class Value;
struct FieldScope;
template <class T, class> struct ValueForm;
template <> struct ValueForm<AnimPtr, void> {
    static Value save(const AnimPtr& anim, const FieldScope& scope);
    static bool load(const Value& value, AnimPtr& anim, const FieldScope& scope);
};

struct AnimSheet {
    TexturePtr texture;
    int frame_width = 0;
    int frame_height = 0;
    int width = 0;
    int height = 0;
};

/// How a weapon on its mount looks. Without a sheet there is no art: a plain shape is drawn.
struct WeaponAnim {
    int length = 1;
    int charged_frame = 0;
    int fire_frame = 0; // the frame at which the shot leaves
    Vec2 fire_point;    // pixels in the frame
    Vec2 mount_point;
    std::string charge_image;
    TexturePtr texture;
    std::vector<Rect> frames;
    int frame_width = 0;
    int frame_height = 0;

    bool has_art() const { return texture && !frames.empty(); }
};

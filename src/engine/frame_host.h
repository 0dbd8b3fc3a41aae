// The first scene of the program, which stays for its whole length and shows exactly one other below itself, at first
// the title. Every switch takes effect at the end of the frame in which it was asked for, so a scene may ask for its
// own replacement.
//
// With `--frame-scaling=smooth` scenes are drawn at the canvas's own size and scaled as one picture; without the switch
// so they are in windows smaller than the canvas, where letters would lose strokes. They get pointer events in pixels of
// the canvas either way, also from the bars around it.
#pragma once

#include "core/image.h"
#include "engine/node.h"
#include "engine/scene_slot.h"

#include <memory>
#include <string>

class SubView;
class Tree;

class FrameHost : public Node {
  public:
    static constexpr const char* FIRST_SCENE = "title";

    // All of these work without a host too; the tree then shows the scene by itself.
    static void change_scene(Tree& tree, const std::string& name);
    /// A fresh one of the same scene.
    static void reload_scene(Tree& tree);
    static Node* top_scene(Tree& tree);
    /// The whole window as last drawn, bars included.
    static Image window_image(Tree& tree);
    /// Whether scenes are to be scaled as one picture: any `--frame-scaling=` but "sharp".
    static bool smooth_wanted();

    /// The live host; none without one.
    static FrameHost* instance();
    /// What scenes are drawn on before they are scaled; none when they are drawn into the window.
    SubView* frame() const;
    /// The parent of scenes, and of what lies above all of them.
    Node& stage();

    void entered() override;
    void left() override;

  private:
    void load(const std::string& name);
    void fit();

    class Frame;
    Frame* frame_ = nullptr; // none when scenes are never scaled
    SceneSlot slot_;
};

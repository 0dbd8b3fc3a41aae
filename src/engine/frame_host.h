// The first scene of the program, which stays for its whole length and shows exactly one other below itself. Every
// switch takes effect at the end of the frame in which it was asked for, so a scene may ask for its own replacement.
#pragma once

#include "core/image.h"
#include "engine/node.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

class SubView;
class Tree;

/// Makes a scene; each switch makes a new one.
using SceneMaker = std::function<std::shared_ptr<Node>()>;
/// Gives a scene its door: "title", "setup", "game", "autobattle".
void add_scene(std::string name, SceneMaker make);
bool has_scene(std::string_view name);

class FrameHost : public Node {
  public:
    // All work without a host too; the tree then shows the scene by itself.
    static void change_scene(Tree& tree, const std::string& name);
    /// A fresh one of the same scene.
    static void reload_scene(Tree& tree);
    static Node* top_scene(Tree& tree);
    /// The whole window as last drawn, margins included.
    static Image window_image(Tree& tree);
    /// Delivers a copy of a pointer event into the frame, if there is one.
    static void push_off_screen(const InputEvent& event);
    /// Whether scenes are drawn at the canvas's size first and then scaled smoothly as one picture.
    static bool smooth_wanted();

    static FrameHost* instance();
    SubView* frame() const { return frame_; }

    void entered() override;
    void left() override;
    void update(double seconds) override;

  private:
    void load(const std::string& name);

    SubView* frame_ = nullptr;
    std::shared_ptr<Node> scene_;
    std::string scene_name_;
};

#include "engine/frame_host.h"

#include "core/build_config.h"
#include "core/command_line.h"
#include "engine/sub_view.h"
#include "engine/tree.h"
#include "engine/window.h"

#include <cmath>

namespace {
FrameHost* live_host = nullptr;

enum class Scaling { BY_SIZE, SHARP, SMOOTH };
Scaling wanted_scaling() {
    const Value* configured = build_config().find("varn/display/frame_scaling");
    const auto switched = command_line().value("--frame-scaling="_switch);
    if (!switched && !configured) return Scaling::BY_SIZE;
    return (switched ? *switched == "sharp" : *configured == "sharp") ? Scaling::SHARP : Scaling::SMOOTH;
}
}

/// Stands aside, and lets its children be drawn into the window, while it does not scale.
class FrameHost::Frame : public SubView {
  public:
    SubView* as_view() override { return scales ? this : nullptr; }
    bool scales = false;
};

FrameHost* FrameHost::instance() { return live_host; }

void FrameHost::change_scene(Tree& tree, const std::string& name) {
    tree.defer([&tree, name] {
        if (live_host)
            live_host->load(name);
        else
            tree.own_scene().load(tree.root(), name);
    });
}

void FrameHost::reload_scene(Tree& tree) {
    const bool hosted = live_host && live_host->slot_.scene();
    const std::string& name = hosted ? live_host->slot_.name() : tree.own_scene().name();
    if (!name.empty()) change_scene(tree, name);
}

Node* FrameHost::top_scene(Tree& tree) { return live_host ? live_host->slot_.scene() : tree.own_scene().scene(); }

Image FrameHost::window_image(Tree& tree) {
    return tree.window().picture(tree.canvas(), tree.window_transform(), tree.canvas_size());
}

bool FrameHost::smooth_wanted() { return wanted_scaling() == Scaling::SMOOTH; }

SubView* FrameHost::frame() const { return frame_ ? frame_->as_view() : nullptr; }
Node& FrameHost::stage() { return frame_ ? static_cast<Node&>(*frame_) : *this; }

void FrameHost::entered() {
    live_host = this;
    if (wanted_scaling() != Scaling::SHARP) {
        frame_ = &add<Frame>();
        frame_->inner_sampling = Sampling::LINEAR;
        frame_->mouse = Mouse::IGNORE; // the scene's own widgets take what they want
        frame_->fill_parent();
        tree()->resized.connect(*this, [this] { fit(); });
        fit();
    }
    load(FIRST_SCENE);
}

void FrameHost::left() {
    if (live_host == this) live_host = nullptr;
}

void FrameHost::load(const std::string& name) { slot_.load(stage(), name); }

/// Whole zooms keep every pixel sharp; others are smoothed.
void FrameHost::fit() {
    const double zoom = tree()->window_transform().x.x;
    const bool whole_zoom = std::abs(zoom - std::round(zoom)) < 0.001;
    frame_->scales = smooth_wanted() || (zoom < 1 && !whole_zoom);
    frame_->sampling = !frame_->scales ? Sampling::INHERIT : whole_zoom ? Sampling::NEAREST : Sampling::LINEAR;
}

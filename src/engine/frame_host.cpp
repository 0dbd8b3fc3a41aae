#include "engine/frame_host.h"

#include "core/command_line.h"
#include "core/numbers.h"
#include "engine/sub_view.h"
#include "engine/tree.h"
#include "engine/window.h"

#include <algorithm>
#include <cmath>

namespace {
FrameHost* live_host = nullptr;

/// Where a scene is shown when there is no host.
SceneSlot& slot_of(Tree& tree) { return tree.own_scene(); }
}

FrameHost* FrameHost::instance() { return live_host; }

void FrameHost::change_scene(Tree& tree, const std::string& name) {
    tree.defer([&tree, name] {
        if (live_host)
            live_host->slot_.load(live_host->frame_ ? *live_host->frame_ : static_cast<Node&>(*live_host), name);
        else
            slot_of(tree).load(tree.root(), name);
    });
}

void FrameHost::reload_scene(Tree& tree) {
    const bool hosted = live_host && live_host->slot_.scene();
    const std::string name = hosted ? live_host->slot_.name() : slot_of(tree).name();
    if (!name.empty()) change_scene(tree, name);
}

Node* FrameHost::top_scene(Tree& tree) { return live_host ? live_host->slot_.scene() : slot_of(tree).scene(); }

#include "engine/scene_slot.h"

#include "engine/scenes.h"

void SceneSlot::load(Node& parent, const std::string& name) {
    std::shared_ptr<Node> next = scenes().make(name);
    if (!next) return;
    if (Node* before = scene()) before->free();
    scene_ = next;
    name_ = name;
    parent.insert(std::move(next));
}

Node* SceneSlot::scene() const {
    const auto scene = scene_.lock();
    return scene && !scene->freed() ? scene.get() : nullptr;
}

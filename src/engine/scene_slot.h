// Shows one scene at a time below a node.
#pragma once

#include "engine/node.h"

#include <memory>
#include <string>

class SceneSlot {
  public:
    /// Frees the scene before it. When there is no such scene, that one stays.
    void load(Node& parent, const std::string& name);
    Node* scene() const;
    const std::string& name() const { return name_; }

  private:
    std::weak_ptr<Node> scene_;
    std::string name_;
};

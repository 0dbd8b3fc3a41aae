// A thing in the tree: it lives below a parent, gets time, draws itself and hears input.
//
//     class Spark : public Node {
//         double left = 0.5; // seconds
//         void update(double seconds) override { if ((left -= seconds) <= 0) free(); }
//         void draw(Canvas& canvas) override { canvas.circle({0, 0}, 3, WHITE.with_alpha(left * 2)); }
//     };
//     Spark& spark = parent.add<Spark>();
//
// A parent owns its children. Nodes are always held by a `std::shared_ptr`, so `Handle<Spark>(&spark)` refers to one
// weakly. Any callback may free, add and move any node, itself and its parents too: a freed node gets no further call,
// and its memory stays good until the end of the frame. Nodes added during a pass over the tree join the next one.
#pragma once

#include "engine/canvas.h"
#include "engine/input_event.h"

#include <memory>
#include <utility>
#include <vector>

class Layer;
class SubView;
class Tree;
class Widget;

class Node : public std::enable_shared_from_this<Node> {
  public:
    Node();
    virtual ~Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    // The tree.
    /// Makes a child and puts it behind the others (so it is drawn above them).
    template <class T, class... Args> T& add(Args&&... args) {
        return insert(std::make_shared<T>(std::forward<Args>(args)...));
    }
    /// Puts a node without a parent, or another parent's, at a place among the children; -1 for the last.
    template <class T> T& insert(std::shared_ptr<T> child, int index = -1) {
        T& node = *child;
        adopt(std::move(child), index);
        return node;
    }
    void move_to(Node& parent);
    /// Takes the node out of the tree for good, with everything below it.
    void free();
    /// Takes the node out of the tree and hands it over, for later.
    std::shared_ptr<Node> detach();
    bool freed() const { return !life_; }

    Node* parent() const { return parent_; }
    const std::vector<std::shared_ptr<Node>>& children() const { return children_; }
    /// The place among the parent's children; -1 without one.
    int index() const;
    /// None while the node is not in a tree.
    Tree* tree() const { return tree_; }

    // Place and look. Plain values: a change counts from the next drawing on.
    Vec2 position;       // of the origin, in the parent's pixels
    double rotation = 0; // radians
    Vec2 scale{1, 1};
    bool visible = true; // a hidden node hides all below it, and still gets time
    Color tint;          // of this node and all below it; its alpha is their opacity
    int depth = 0;       // above 0 nearer than its neighbours in the layer; adds up down the tree
    Sampling sampling = Sampling::INHERIT;
    int priority = 0; // lower numbers get time first

    /// From the node's pixels to its parent's.
    virtual Transform transform() const { return Transform::make(position, rotation, scale); }
    /// From the node's pixels to the canvas of the window, through layers and sub-views.
    Transform canvas_transform() const;
    /// In a tree, and neither it nor a parent is hidden.
    bool shown() const;
    /// The size of what it is drawn on: the canvas, or the sub-view around it. 0 outside a tree.
    Vec2 view_size() const;

    // Callbacks, empty unless a class has a use for them. Hidden nodes get all of them but `draw`.
    virtual void entered() {}                  // the tree; children before their parents
    virtual void left() {}                     // the tree; `tree()` still answers. The last call to a freed node
    virtual void step(double /*seconds*/) {}   // at the fixed rate, before `update`
    virtual void update(double /*seconds*/) {} // once a frame, parents before children
    virtual void draw(Canvas&) {}              // only while shown; children follow
    virtual void input(InputEvent&) {}
    virtual void unhandled_key(InputEvent&) {}

    /// Ends when the node is freed.
    std::weak_ptr<const void> life() const { return life_; }

    // What kind of node this is; none for the others.
    virtual Widget* as_widget() { return nullptr; }
    virtual SubView* as_view() { return nullptr; }
    virtual Layer* as_layer() { return nullptr; }

    /// Something around the node changed its size: widgets that fill their parent follow.
    virtual void refit();

  private:
    friend class Tree;
    void adopt(std::shared_ptr<Node> child, int index);
    void unhook();
    void join(Tree* tree);
    void enter();
    void leave();
    void end_life();

    std::shared_ptr<const void> life_;
    Node* parent_ = nullptr;
    Tree* tree_ = nullptr;
    bool entered_ = false; // `entered` was called, `left` not yet
    std::vector<std::shared_ptr<Node>> children_;
};

// The road of an input event. Each stage sees it only while nobody has handled it:
//
// | stage | who | to whom |
// | --- | --- | --- |
// | 1 | `raw` listeners | everything, before all others; they may rewrite it |
// | 2 | `Node::input` | everything, the last node of the tree first |
// | 3 | `Widget::pointer` | pointer events: the topmost widget below the pointer, its parents if it passes them on |
// | 4 | `Node::unhandled_key` | keys, the last node of the tree first |
//
// The widget that took a press gets all motion and the release until every button is up. The first finger arrives as a
// touch and then once more as the left button; other fingers only as touches. Touches end after stage 2.
#pragma once

#include "engine/input_event.h"
#include "engine/signal.h"

#include <memory>
#include <set>

class Node;
class Tree;
class Widget;

class Input {
  public:
    explicit Input(Tree& tree);

    /// Sends an event down the whole road before it returns, also from inside a handler. Whether somebody handled it.
    bool push(InputEvent event);

    Signal<InputEvent&> raw;

    bool held(MouseButton button) const;
    bool held(Key key) const;
    bool shift_held() const { return held(Key::SHIFT); }
    bool ctrl_held() const { return held(Key::CTRL); }
    /// Pixels of the canvas.
    Vec2 pointer() const { return pointer_; }
    /// The widget that a press at the pointer would go to; none over none.
    Widget* under_pointer() const;
    Widget* widget_at(Vec2 canvas_point) const;

  private:
    bool deliver(InputEvent& event);
    void note_held(const InputEvent& event);
    void to_nodes(InputEvent& event, void (Node::*call)(InputEvent&));
    void to_widgets(InputEvent& event);
    void hover(Widget* widget);

    Tree& tree_;
    Vec2 pointer_;
    std::set<Key> keys_;
    std::set<MouseButton> buttons_;
    std::weak_ptr<Node> pressed_; // took the press; gets all pointer events while a button is down
    std::weak_ptr<Node> hovered_;
};

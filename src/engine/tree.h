// The tree of everything that is shown, and the order of a frame:
//
// 1. fixed steps, as many as the passed time holds; 2. updates; 3. `before_draw`; 4. drawing; 5. `after_draw` calls;
// 6. the calls deferred to the end of the frame.
#pragma once

#include "engine/canvas.h"
#include "engine/input.h"
#include "engine/node.h"
#include "engine/signal.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class Window;

class Tree {
  public:
    explicit Tree(Window& window);
    ~Tree();

    Node& root() { return *root_; }
    Window& window() { return window_; }
    Input& input() { return input_; }

    // Time. Both kinds of time are scaled.
    double time_scale = 1;
    int steps_per_second = 60;
    int max_steps_per_frame = 8; // a slow machine slows the game down instead of falling further behind
    /// One frame that took this many real seconds.
    void frame(double seconds);

    // Waiting.
    /// Runs at the end of this frame, in the order asked; calls deferred by such calls still belong to it.
    void defer(std::function<void()> call);
    /// Runs once, after the next frame is drawn and shown.
    void after_draw(std::function<void()> call);
    Signal<> before_draw;

    // The canvas: 1280x720, or larger in one direction when it may grow with the window.
    Vec2 canvas_size() const;
    void set_canvas_grows(bool grows);
    /// From the canvas to pixels of the window.
    Transform window_transform() const;
    Signal<> resized;

    // Notices of the window.
    Signal<const std::vector<std::string>&> files_dropped;
    Signal<bool> focus_changed; // whether the window has the keyboard now
    Signal<> close_asked;       // the player wants to leave; nothing ends by itself

    /// Ends the program after this frame.
    void quit(int exit_code = 0);

  private:
    Window& window_;
    std::shared_ptr<Node> root_;
    Input input_;
};

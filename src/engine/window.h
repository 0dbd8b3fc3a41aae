// The screen and everything on the player's desk that tests must fake. `open_window` gives the real one; without a
// display it draws into memory all the same.
#pragma once

#include "core/image.h"
#include "core/transform.h"

#include <memory>
#include <string>

class Canvas;
class Tree;

class Window {
  public:
    virtual ~Window() = default;

    /// False for drivers that show nothing.
    virtual bool has_display() const = 0;
    /// In its own pixels.
    virtual Vec2i size() const = 0;
    /// And puts the window in the middle of its screen. One that fills the screen keeps doing so.
    virtual void set_size(Vec2i size) = 0;
    /// The screen, without the bars of the desktop.
    virtual Vec2i screen_size() const = 0;
    /// For the largest window with its borders and title bar.
    Vec2i room() const { return screen_size() - Vec2i(16, 48); }
    /// Pixels in an inch of the screen, 96 where nobody knows.
    virtual double dpi() const = 0;
    virtual void set_title(const std::string& title) = 0;
    virtual bool full_screen() const = 0;
    virtual void set_full_screen(bool on) = 0;
    virtual void set_vsync(bool on) = 0;
    /// 0 for no cap.
    virtual void set_frame_cap(int frames_per_second) = 0;
    /// An empty image brings the system's own cursor back.
    virtual void set_cursor(const Image& image, Vec2i hot_spot) = 0;
    virtual void show_cursor(bool on) = 0;
    /// Keeps the screen from going dark while nobody touches anything.
    virtual void keep_awake(bool on) = 0;

    /// Shows a folder in the desktop's own file manager.
    virtual void open_folder(const std::string& path) = 0;

    /// Waits until the cap allows one more frame. A web page cannot wait: there it is false until then.
    virtual bool next_frame_due() = 0;
    /// Hands what the player did since the last call to the tree.
    virtual void poll(Tree& tree) = 0;
    /// Draws a finished canvas and shows it: its rectangle from (0, 0) to `canvas_size`, with bars around that.
    virtual void show(const Canvas& canvas, const Transform& to_window, Vec2 canvas_size) = 0;
    /// The picture that `show` would give, bars included. Empty when it cannot be read.
    virtual Image picture(const Canvas& canvas, const Transform& to_window, Vec2 canvas_size) = 0;
};

/// A window's size, made smaller in its own shape where there is not so much room.
Vec2i fitted(Vec2i size, Vec2i room);

/// None, with a line in the log, when there is no way to draw, not even without a display. A screen that has no room for
/// the size gets a smaller window.
std::unique_ptr<Window> open_window(const std::string& title, Vec2i size = {1280, 720});

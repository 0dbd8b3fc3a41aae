// What SDL tells about the player, in the words of the engine.
#pragma once

#include "engine/input_event.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class Tree;
struct SDL_Window;
union SDL_Event;

/// The letter that Latin keyboards have at this place, for those that write others (Russian, Hebrew, Greek): they have no
/// other letter keys. None on a Latin keyboard, and for places that hold no letter.
Key letter_at(int place, int sign, int sign_of_a);

class SdlEvents {
  public:
    /// Hands on everything that happened since the last call. `size`: of the window, in pixels.
    void poll(Tree& tree, SDL_Window* window, Vec2i size);

  private:
    void translate(const SDL_Event& event, Tree& tree);
    void key(const SDL_Event& event, Tree& tree);
    void text(const char* typed, Tree& tree);
    void wheel(const SDL_Event& event, Tree& tree);
    void finger(const SDL_Event& event, Tree& tree);
    void notice(const SDL_Event& event, Tree& tree);
    void tell_focus(bool focused, Tree& tree);
    /// Sends what waited for its second half.
    void send_waiting(Tree& tree);
    Vec2 to_canvas(Vec2 window_point, const Tree& tree) const;

    std::optional<InputEvent> waiting_; // a key that its text may still follow, or motion that more may follow
    std::vector<std::optional<int64_t>> fingers_; // SDL's names of the fingers that are down, by ours
    std::optional<uint64_t> keyboard_taken_ms_;   // by another program, while the window still has the focus
    std::vector<std::string> dropped_;
    Vec2 wheel_; // parts of a notch
    Vec2 size_;  // of the window in pixels
    Vec2 pixels_per_point_{1, 1};
};

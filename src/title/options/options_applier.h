// Applies the player's options to the window and the sound.
#pragma once

class GameOptions;
class Window;

/// Applies only the volumes of sound effects and music, as needed while their sliders are dragged.
void apply_volumes(const GameOptions& options);

class OptionsApplier {
  public:
    explicit OptionsApplier(Window& window)
        : window_(window) {}

    void apply(const GameOptions& options);

  private:
    void apply_window_size(int index);

    Window& window_;
    /// Index in `GameOptions::WINDOW_SIZES` of the size that was applied last, or -1. A size is applied only once, so
    /// that a window that was resized by hand keeps its size until the player chooses another.
    int applied_size_ = -1;
};

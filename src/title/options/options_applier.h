// Makes the window and the sound follow the player's options.
#pragma once

class GameOptions;
class Window;

/// The buses of sound effects and music; at once, for a slider that is being dragged.
void apply_volumes(const GameOptions& options);

class OptionsApplier {
  public:
    explicit OptionsApplier(Window& window)
        : window_(window) {}

    void apply(const GameOptions& options);

  private:
    void apply_window_size(int index);

    Window& window_;
    int applied_size_ = -1; // the window keeps what the player made of it until another size is chosen
};

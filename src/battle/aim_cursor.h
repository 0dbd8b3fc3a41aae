// The mouse pointer while the player aims. The window shows it; a simulated pointer gets the same pictures drawn.
#pragma once

#include "core/image.h"
#include "engine/layer.h"

#include <optional>
#include <string>
#include <variant>
#include <vector>

class Window;

struct AimWeapon {
    int slot = 0;
    bool autofire = false; // of the shot about to be ordered
};
struct AimTeleport {
    bool retrieve = false;
};
struct AimMind {};
struct AimHack {};

struct AimState {
    std::variant<std::monostate, AimWeapon, AimTeleport, AimMind, AimHack> what;
    bool valid = false; // the pointer is over something that may be aimed at
};

class AimCursor : public Layer {
  public:
    AimCursor(Window& window);

    /// Pictures for a state, the lowest first; none for the system's own pointer.
    static std::vector<std::string> images(const AimState& state);
    /// Laid on each other, 32 x 32.
    static Image compose(const std::vector<std::string>& paths);

    /// `simulated`: a pointer that only the command line knows.
    void show(const AimState& state, std::optional<Vec2> simulated = std::nullopt);

    void draw(Canvas& canvas) override;
    void left() override;

  private:
    void set_hardware(const std::vector<std::string>& paths);

    Window& window_;
    std::string key_;
    double zoom_ = 1;
    std::vector<std::string> drawn_;
    Vec2 at_;
};

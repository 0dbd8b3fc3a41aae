// The crew tab of the ship's screen: everybody aboard with their portrait, a name that a click lets the player change, and
// a button that sends somebody away, after a question.
//
// What is being typed and who may have to leave is kept by the run's `ShipManagement`.
#pragma once

#include "battle/ship/crew_looks.h"
#include "engine/widget.h"
#include "ship/crew/crew_member.h"
#include "ship/game_clock.h"

#include <memory>
#include <vector>

class InputProfile;
class RunState;
class ShipManagement;

class CrewManifestView : public Widget {
  public:
    enum class Part { NONE, BOX, NAME, DISMISS };
    /// What a point meets.
    struct Spot {
        CrewPtr who;
        Part part = Part::NONE;
    };

    CrewManifestView(std::shared_ptr<RunState> run, std::shared_ptr<InputProfile> input);

    void update(double seconds) override { time_ += GameClock::real_delta(seconds); }
    void draw(Canvas& canvas) override;
    void pointer(InputEvent& event) override;
    /// A key went down, perhaps again. True when a name or a question takes it.
    bool key(const InputEvent& event);

    Spot spot_at(Vec2 at) const;
    /// The box of that place in the crew.
    Rect box_rect(int place) const;

  private:
    std::vector<CrewPtr> members() const;
    ShipManagement& mgmt() const;
    void click(Vec2 at);
    void answer(bool dismiss);
    void type(const InputEvent& event);

    void draw_member(Canvas& canvas, const Rect& box, const CrewMember& who, Part hot);
    void draw_name(Canvas& canvas, const Rect& box, const CrewMember& who, bool hot) const;
    void draw_info(Canvas& canvas, const CrewPtr& who) const;
    void draw_question(Canvas& canvas, Vec2 pointer) const;

    std::shared_ptr<RunState> run_;
    std::shared_ptr<InputProfile> input_;
    CrewLooks looks_;
    double time_ = 0;      // seconds
    Vec2 touched_{-1, -1}; // where a finger was last
};

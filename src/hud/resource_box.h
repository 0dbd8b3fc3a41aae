// The small framed box that sums up what an event gives or takes: supplies, an item, people who come or are lost. A
// preview beside a choice has the supplies in a row of their own; below an outcome there may be some words as well.
//
//     const ResourceBox box(choice.preview_res);
//     if (!box.empty()) box.draw(canvas, right_of_choice, WHITE);
#pragma once

#include "core/color.h"
#include "core/vec2.h"
#include "run/events/dialog_record.h"

#include <functional>
#include <string>
#include <vector>

class Canvas;

class ResourceBox {
  public:
    enum class Tone { NEUTRAL, GOOD, BAD };
    struct Alert {
        std::string text;
        Tone tone = Tone::NEUTRAL;
    };

    /// Beside a choice.
    explicit ResourceBox(const RewardPreview& content);
    /// Below an outcome.
    ResourceBox(const RewardPreview& content, const std::vector<Alert>& alerts);

    bool empty() const { return parts_.empty(); }
    Vec2 size() const { return size_; }
    /// Of what lies in it, by which it is centred.
    int content_width() const { return width_; }

    /// `color`: of its frame and of words that are neither good nor bad. An empty box draws nothing.
    void draw(Canvas& canvas, Vec2 at, const Color& color) const;

  private:
    friend class RewardLayout;
    struct Part {
        int row;
        Vec2 at; // from the box's corner
        std::function<void(Canvas&, Vec2 at, const Color& color)> paint;
    };

    std::vector<Part> parts_;
    Vec2 size_;
    int width_ = 0;
    int lower_ = 0; // px that everything lies lower
};

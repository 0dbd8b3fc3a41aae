#include "engine/sub_view.h"

#include <utility>

void SubView::set_mask(TexturePtr mask, const Rect& rect) {
    mask_ = std::move(mask);
    mask_rect_ = mask_ && rect == Rect() ? Rect({}, Vec2(mask_->size)) : rect;
}

Transform SubView::world_transform() const {
    if (!camera) return {};
    return Transform::move(size() / 2) * Transform::scale(camera->zoom) * Transform::rotation(-camera->rotation) *
           Transform::move(-camera->position);
}

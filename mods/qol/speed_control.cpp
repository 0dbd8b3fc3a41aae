#include "speed_control.h"

#include "combat/combat.h"
#include "engine/canvas.h"
#include "game_screen/game_screen.h"
#include "game_speed.h"
#include "hud/status/ship_status_hud.h"
#include "kit/hud_draw.h"
#include "kit/input_mode.h"
#include "kit/varn_colors.h"
#include "mod/settings.h"
#include "settings_list.h"

namespace {
constexpr double LABEL_WIDTH = 54;         // px
constexpr double HULL_WARNING_HEIGHT = 54; // px, which takes the place below the scrap
constexpr int FONT = 62;
constexpr Color GROUND{0, 0, 0, 0.6f};

Vec2 button_size() { return by_touch() ? Vec2(30, 30) : Vec2(20, 20); }
}

SpeedControl::SpeedControl(GameSpeed& speed, const GameScreen& screen, ShipStatusHud& status)
    : speed_(speed)
    , screen_(screen)
    , status_(status) {
    mouse = Mouse::IGNORE;
    visible = settings().on(SPEED_BUTTONS); // it may be drawn before it gets time
    fit();
}

void SpeedControl::fit() {
    const Vec2 button = button_size();
    const Vec2 extent(2 * button.x + LABEL_WIDTH, button.y);
    place(ShipStatusHud::room_for_buttons(extent, status_.evade_offset));
    if (status_.warns_of_hull()) position.y += HULL_WARNING_HEIGHT;
    status_.buttons_size = visible ? extent : Vec2();
}

Rect SpeedControl::button(int direction) const {
    const Vec2 extent = button_size();
    return {{direction < 0 ? 0 : size().x - extent.x, 0}, extent};
}

int SpeedControl::button_at(Vec2 at) const { return button(-1).contains(at) ? -1 : button(1).contains(at) ? 1 : 0; }

bool SpeedControl::use(const InputEvent& event) {
    if (!shown()) return false;
    const int here = event.is_pointer() ? button_at(canvas_transform().inverse() * event.at) : 0;
    if (event.kind == InputKind::MOTION) hovered_ = here;
    if (event.is_release(MouseButton::LEFT)) return std::exchange(pressed_, false);
    if (!event.is_press(MouseButton::LEFT)) return false;
    pressed_ = here != 0; // a window may have taken the release of the press before
    if (pressed_) speed_.step(here);
    return pressed_;
}

void SpeedControl::update(double) {
    visible = settings().on(SPEED_BUTTONS);
    // A jump has one speed: half of it is made in a pause.
    const bool runs = !screen_.window_open() && !screen_.run_flow.jump().running();
    speed_.apply(*tree(), runs && !screen_.combat->paused);
    fit();
}

void SpeedControl::left() { speed_.restore(); }

void SpeedControl::draw_button(Canvas& canvas, int direction) const {
    const Rect area = button(direction);
    const Color color = !speed_.can_step(direction) ? HudLayout::BUTTON_OFF
                        : hovered_ == direction     ? WHITE
                                                    : HudLayout::BUTTON_ON;
    canvas.fill(area, GROUND);
    canvas.outline(area.grown(-1), color, 2);
    const double reach = area.size.x / 4;
    canvas.line(area.center() - Vec2(reach, 0), area.center() + Vec2(reach, 0), color, 2);
    if (direction > 0) canvas.line(area.center() - Vec2(0, reach), area.center() + Vec2(0, reach), color, 2);
}

void SpeedControl::draw(Canvas& canvas) {
    draw_button(canvas, -1);
    draw_button(canvas, 1);
    const Rect middle(button(-1).end().x, 0, LABEL_WIDTH, size().y);
    canvas.fill(middle, GROUND);
    HudDraw::text(canvas, FONT, speed_.label(), {middle.center().x, middle.center().y - 8},
                  speed_.speed() == 1 ? HudLayout::RESOURCE_TEXT : VarnColors::YELLOW, Align::CENTER);
}

#include "title/title_menu.h"

#include "core/numbers.h"
#include "engine/canvas.h"
#include "engine/frame_host.h"
#include "engine/scenes.h"
#include "engine/tree.h"
#include "kit/text_painter.h"
#include "kit/varn_colors.h"
#include "kit/window_frame.h"
#include "profile/save_game.h"
#include "run_screens/confirm_window.h"
#include "title/continue_run.h"
#include "title/game_start.h"
#include "title/start_route.h"

#include <algorithm>
#include <cmath>

namespace {
struct Door {
    std::string_view name;
    std::string_view scene; // empty for the way out
    const char* label;
    const char* about;
};
constexpr std::string_view QUIT = "quit";
constexpr std::string_view CONTINUE = "continue", CAMPAIGN = "campaign", BATTLE = "battle";
constexpr Door DOORS[] = {
    {CONTINUE, GAME_SCENE, "CONTINUE", "Your campaign waits where you left it."},
    {CAMPAIGN, GAME_SCENE, "NEW CAMPAIGN", "Cross the sectors, beacon by beacon, with the Armada behind you."},
    {BATTLE, GAME_SCENE, "BATTLE", "Take command of a ship and fight."},
    {"autobattle", AUTOBATTLE_SCENE, "WATCH TWO SHIPS FIGHT",
     "Two captains, two ships, one way out. Round after round, without end."},
    {QUIT, "", "QUIT", "Leave Ombrel."}};

constexpr Rect PANEL{90, 330, 380, 0};                                               // as high as its buttons need
constexpr double EDGE = 24, BUTTON_HEIGHT = 40, BUTTON_STEP = 54, ABOUT_HEIGHT = 44; // pixels
constexpr int ABOUT_FONT = 12, NOTE_FONT = 10;
constexpr Vec2 LOGO{70, 176};

const Door& door_named(std::string_view name) {
    return *std::find_if(std::begin(DOORS), std::end(DOORS) - 1, [&](const Door& d) { return d.name == name; });
}
}

void TitleMenu::entered() {
    fill_parent();
    Rect place(PANEL.pos + Vec2(EDGE, EDGE), {PANEL.size.x - 2 * EDGE, BUTTON_HEIGHT});
    for (const Door& door : DOORS) {
        if (!door.scene.empty() && !scenes().has(door.scene)) continue;
        if (door.name == CONTINUE && !save_game().exists()) continue;
        buttons_[std::string(door.name)] = {.rect = place, .label = door.label, .rim = true};
        place.pos.y += BUTTON_STEP;
    }
    chosen_ = buttons_.at_index(0).first;
    question_ = &add<ConfirmWindow>("confirm_new_game");
    question_->visible = false;
}

void TitleMenu::choose(const std::string& name) {
    if (name.empty() || name == chosen_) return;
    chosen_ = name;
    message_.clear();
    varn_data().play("hoverBeep");
}

void TitleMenu::choose_next(int step) {
    const std::vector<std::string> names = buttons_.keys();
    const int now = int(std::find(names.begin(), names.end(), chosen_) - names.begin());
    choose(names[size_t(wrapped(now + step, int(names.size())))]);
}

void TitleMenu::start(const std::string& name) {
    varn_data().play("powerUpSystem");
    if (name == QUIT) return tree()->quit();
    if (name == CAMPAIGN) return want_campaign();
    if (name == CONTINUE) {
        if (!continue_run(*tree())) message_ = varn_data().tr_id("no_load");
        return;
    }
    if (name == BATTLE) begin_battle();
    FrameHost::change_scene(*tree(), std::string(door_named(name).scene));
}

void TitleMenu::want_campaign() {
    question_->visible = save_game().exists();
    if (!question_->visible) campaign_wanted.emit();
}

void TitleMenu::answer(bool give_up) {
    question_->visible = false;
    if (give_up) campaign_wanted.emit();
}

void TitleMenu::pointer(InputEvent& event) {
    if (question_->visible) {
        const auto yes = event.is_press(MouseButton::LEFT) ? question_->click(event.at) : std::nullopt;
        if (yes) answer(*yes);
        return;
    }
    const std::string name = MenuDraw::button_at(buttons_, event.at);
    choose(name);
    if (event.is_press(MouseButton::LEFT) && !name.empty()) start(name);
}

void TitleMenu::unhandled_key(InputEvent& event) {
    if (!shown()) return;
    if (question_->visible) {
        if (event.is_press(Key::ESCAPE)) answer(false);
        return;
    }
    if (event.is_press(Key::UP)) choose_next(-1);
    if (event.is_press(Key::DOWN)) choose_next(1);
    const bool plain = !event.alt && !event.ctrl && !event.shift; // others belong to the window
    if (event.is_press(Key::ENTER) && plain) start(chosen_);
    // The first press only points at the way out, so that nobody leaves by accident.
    if (event.is_press(Key::ESCAPE)) chosen_ == QUIT ? start(chosen_) : choose(std::string(QUIT));
}

void TitleMenu::draw_sky(Canvas& canvas) const {
    VarnData& data = varn_data();
    if (const TexturePtr own = data.texture("img/main_menus/main_base2.png"))
        return canvas.image(own, Rect({0, 0}, size()));
    canvas.image(data.texture("img/stars/bg_blue_lane.png"), Rect({0, 0}, size()));
    if (const TexturePtr planet = data.texture("img/planets/planet_tide.png"))
        canvas.image(planet, Vec2(size().x - planet->size.x * 0.8, size().y - planet->size.y * 0.7));
    if (const TexturePtr ship = data.texture("img/ship/fed_cruiser_base.png"))
        canvas.image(ship, Vec2(size().x - ship->size.x - 14, 130 + 6 * std::sin(time_ * 0.7)));
}

void TitleMenu::draw(Canvas& canvas) {
    draw_sky(canvas);
    canvas.image(varn_data().texture("own:data/title.png"), LOGO);

    const double height = buttons_.size() * BUTTON_STEP + ABOUT_HEIGHT + 2 * EDGE;
    WindowFrame::draw(canvas, {PANEL.pos, {PANEL.size.x, height}});
    for (const auto& [name, button] : buttons_) MenuDraw::text_button(canvas, button, name == chosen_);
    const Vec2 at(PANEL.pos.x + EDGE, PANEL.pos.y + EDGE + buttons_.size() * BUTTON_STEP);
    draw_text(canvas, ABOUT_FONT, message_.empty() ? door_named(chosen_).about : message_, at, VarnColors::WHITE,
              Align::LEFT, PANEL.size.x - 2 * EDGE);
    draw_text(canvas, NOTE_FONT, "Game data: " + varn_data().root(), {90, size().y - 36},
              VarnColors::WHITE.with_alpha(0.6));
}

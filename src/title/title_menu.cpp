#include "title/title_menu.h"

#include "core/format.h"
#include "core/numbers.h"
#include "core/text.h"
#include "engine/canvas.h"
#include "engine/frame_host.h"
#include "engine/scenes.h"
#include "engine/tree.h"
#include "kit/hud_draw.h"
#include "profile/save_game.h"
#include "run_screens/confirm_window.h"
#include "title/continue_run.h"
#include "title/game_start.h"
#include "title/options_window.h"
#include "title/start_route.h"

#include <algorithm>
#include <cmath>

namespace {
struct Door {
    std::string_view name;
    std::string_view scene; // empty for what opens here, and for the way out
    const char* picture;    // below "img/main_menus/"; none for a plain button
    const char* label;
    const char* about;
};
constexpr std::string_view CONTINUE = "continue", RECORDS = "records", OPTIONS = "options", QUIT = "quit";
constexpr std::string_view CAMPAIGN = "campaign", BATTLE = "battle";
constexpr Door DOORS[] = {
    {CONTINUE, GAME_SCENE, "continue", "", "Your campaign waits where you left it."},
    {CAMPAIGN, GAME_SCENE, "start", "", "Cross the sectors, beacon by beacon, with the Armada behind you."},
    {BATTLE, GAME_SCENE, nullptr, "SINGLE BATTLE", "Take command of a ship and fight."},
    {"autobattle", AUTOBATTLE_SCENE, nullptr, "WATCH TWO SHIPS FIGHT",
     "Two captains, two ships, one way out. Round after round, without end."},
    {RECORDS, "", "stats", "", "Your best campaigns, your achievements, and the crew that nobody forgets."},
    {OPTIONS, "", "options", "", "Picture, sound, and how the game behaves."},
    {QUIT, "", "quit", "", "Leave Ombrel."}};

constexpr Vec2 TOP_RIGHT{1200, 275}; // of the column of pictures
constexpr double STEP = 58;
constexpr Vec2 PICTURE_SIZE{200, 62};         // of one that is missing
constexpr Rect PLAIN_BUTTONS{16, 602, 0, 28}; // the first; as wide as their words
constexpr double PLAIN_STEP = 38, PLAIN_EDGES = 22;
constexpr int ABOUT_FONT = 12;
constexpr Rect ABOUT{976, 12, 224, 0}; // below the column

std::string picture_of(const Door& door, const char* state) {
    return formatted("main_menus/%s_%s.png", door.picture, state);
}

bool is_open(const Door& door) {
    if (door.name == CONTINUE && !save_game().exists()) return false;
    return door.scene.empty() || scenes().has(door.scene);
}

const Door& door_named(std::string_view name) {
    return *std::find_if(std::begin(DOORS), std::end(DOORS) - 1, [&](const Door& d) { return d.name == name; });
}
}

void TitleMenu::entered() {
    fill_parent();
    lay_out();
    question_ = &add<ConfirmWindow>("confirm_new_game");
    question_->visible = false;
    options_ = &add<OptionsWindow>();
}

void TitleMenu::lay_out() {
    Vec2 corner = TOP_RIGHT;
    Rect plain = PLAIN_BUTTONS;
    buttons_.clear();
    for (const Door& door : DOORS) {
        if (!is_open(door)) continue;
        MenuButton& button = buttons_[std::string(door.name)];
        button.label = door.label;
        if (door.picture) {
            const TexturePtr picture = HudDraw::tex(picture_of(door, "on"));
            const Vec2 size = picture ? Vec2(picture->size) : PICTURE_SIZE;
            button.rect = {corner - Vec2(size.x, 0), size};
            corner.y += STEP;
        } else {
            plain.size.x = varn_data().text_width(button.font, button.label) + PLAIN_EDGES;
            button.rect = plain;
            plain.pos.y += PLAIN_STEP;
        }
    }
    about_y_ = corner.y;
    chosen_ = buttons_.at_index(0).first;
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
    if (name == RECORDS) return records_wanted.emit();
    if (name == OPTIONS) return options_->open();
    if (name == CONTINUE) {
        if (!continue_run(*tree())) message_ = HudDraw::txt("no_load");
        return;
    }
    if (name == CAMPAIGN) return want_campaign();
    if (name == BATTLE) begin_battle();
    FrameHost::change_scene(*tree(), std::string(door_named(name).scene));
}

/// A saved one would be lost: the player is asked first.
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
    if (!shown() || options_->visible) return;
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

void TitleMenu::draw(Canvas& canvas) {
    constexpr Color NIGHT{0.02f, 0.03f, 0.06f, 1};
    constexpr Vec2 NAME{820, 60};
    constexpr double GLOW_TIME = 3; // seconds
    if (const TexturePtr sky = HudDraw::tex("main_menus/main_base2.png"))
        canvas.image(sky, Vec2());
    else
        canvas.fill(Rect({0, 0}, size()), NIGHT);
    const double glow = 1 - std::abs(wrapped(time_, GLOW_TIME) / (GLOW_TIME / 2) - 1);
    MenuDraw::img(canvas, "main_menus/main_VARN2.png", NAME, WHITE.with_alpha(glow));

    for (const auto& [name, button] : buttons_) {
        const Door& door = door_named(name);
        if (door.picture)
            MenuDraw::img(canvas, picture_of(door, name == chosen_ ? "select2" : "on"), button.rect.pos);
        else
            MenuDraw::text_button(canvas, button, name == chosen_);
    }
    HudDraw::text(canvas, ABOUT_FONT, message_.empty() ? door_named(chosen_).about : message_,
                  ABOUT.pos + Vec2(0, about_y_), WHITE, Align::LEFT, ABOUT.size.x);
    draw_version(canvas);
}

void TitleMenu::draw_version(Canvas& canvas) const {
    constexpr int FONT = 10;
    constexpr const char* VERSION = "1.6.9"; // of the game whose data is played
    HudDraw::text(canvas, FONT, replace_all(HudDraw::txt("version"), "\\1", VERSION), {1265, 700}, WHITE, Align::RIGHT);
}

#include "title/title_scene.h"

#include "battle/music_director.h"
#include "core/build_config.h"
#include "core/command_line.h"
#include "core/log.h"
#include "engine/frame_host.h"
#include "engine/scenes.h"
#include "engine/tree.h"
#include "gamedata/varn_data.h"
#include "kit/text_painter.h"
#include "profile/game_options.h"
#include "title/screenshot_switch.h"
#include "title/start_route.h"

#include <cmath>

namespace {
bool setup_was_shown = false; // `--data-setup` forces it once, missing data each time

constexpr Color BUTTON = Color::bytes(235, 245, 229);
constexpr Color BUTTON_HOT = Color::bytes(255, 230, 94);
constexpr Color BUTTON_TEXT = Color::bytes(25, 49, 51);
constexpr int TITLE_FONT = 64, BUTTON_FONT = 62, NOTE_FONT = 12;
}

void TitleScene::entered() {
    fill_parent();
    if (go_elsewhere()) return;
    constexpr std::pair<const char*, std::string_view> DOORS[] = {
        {"BATTLE", GAME_SCENE}, {"WATCH TWO SHIPS FIGHT", AUTOBATTLE_SCENE}, {"GAME DATA", SETUP_SCENE}};
    for (const auto& [label, scene] : DOORS)
        if (scenes().has(scene)) entries_.push_back({label, std::string(scene)});
    entries_.push_back({"QUIT", ""});
    music().open_main_menu();
    if (FrameHost::top_scene(*tree()) == this && !command_line().has("--demo-profile")) {
        game_options().persist = true;
        game_options().apply();
    }
    answer_screenshot_switch(*this, "menu");
}

bool TitleScene::go_elsewhere() {
    const bool is_top = FrameHost::top_scene(*tree()) == this;
    const std::string_view scene = start_route({.args = command_line().args(),
                                                .has_data = !varn_data().root().empty(),
                                                .may_force_setup = is_top && !setup_was_shown,
                                                .autobattle_built_in = build_config().is_on("varn/autobattle/start")});
    if (scene.empty()) return false;
    if (!scenes().has(scene)) {
        log_warning("the scene \"%s\" is not built yet: here is the title", scene);
        return false;
    }
    setup_was_shown = setup_was_shown || scene == SETUP_SCENE;
    FrameHost::change_scene(*tree(), std::string(scene));
    return true;
}

void TitleScene::update(double seconds) { time_ += seconds; }

Rect TitleScene::entry_rect(int index) const { return {90.0, 380.0 + index * 52, 340, 38}; }

int TitleScene::entry_at(Vec2 at) const {
    for (int i = 0; i < int(entries_.size()); ++i)
        if (entry_rect(i).contains(at)) return i;
    return -1;
}

void TitleScene::pointer(InputEvent& event) {
    hovered_ = entry_at(event.at);
    if (!event.is_press(MouseButton::LEFT) || hovered_ < 0) return;
    const std::string& scene = entries_[size_t(hovered_)].scene;
    if (scene.empty())
        tree()->quit();
    else
        FrameHost::change_scene(*tree(), scene);
}

void TitleScene::draw_sky(Canvas& canvas) const {
    VarnData& data = varn_data();
    canvas.image(data.first_texture({"img/main_menus/main_base2.png", "img/stars/bg_blue_lane.png"}),
                 Rect({0, 0}, size()));
    if (const TexturePtr planet = data.texture("img/planets/planet_tide.png"))
        canvas.image(planet, Vec2(size().x - planet->size.x * 0.8, size().y - planet->size.y * 0.7));
    if (const TexturePtr ship = data.texture("img/ship/fed_cruiser_base.png"))
        canvas.image(ship, Vec2(560, 170 + 6 * std::sin(time_ * 0.7)));
}

void TitleScene::draw(Canvas& canvas) {
    draw_sky(canvas);
    draw_text(canvas, TITLE_FONT, "OMBREL", {90, 220}, BUTTON);
    for (int i = 0; i < int(entries_.size()); ++i) {
        const Rect rect = entry_rect(i);
        canvas.fill(rect.grown(3), BUTTON_TEXT.with_alpha(0.8));
        canvas.fill(rect, i == hovered_ ? BUTTON_HOT : BUTTON);
        draw_text(canvas, BUTTON_FONT, entries_[size_t(i)].label, rect.pos + Vec2(14, 10), BUTTON_TEXT);
    }
    const std::string& folder = varn_data().root();
    const std::string note = folder.empty() ? varn_data().data_problem_text() : "Game data: " + folder;
    draw_text(canvas, NOTE_FONT, note, {90, size().y - 40}, BUTTON.with_alpha(0.7));
}

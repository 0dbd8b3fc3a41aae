#include "pilot.h"

#include "core/format.h"
#include "tally.h"

#include <iterator>
#include <utility>

namespace {
constexpr double FRAME = 0.1;    // seconds
constexpr int PATIENCE = 400;    // turns in one window, before it counts as one that cannot be left
constexpr int STILL_FRAMES = 5;  // for which a paused battle is watched
constexpr int LONGEST_HOLD = 30; // frames
constexpr Key KEYS[] = {Key('1'), Key('2'), Key('3'), Key('4'),  Key('5'),    Key('6'),   Key('7'),   Key::SPACE,
                        Key::V,   Key::Z,   Key::X,   Key::J,    Key::U,      Key::C,     Key::I,     Key::Q,
                        Key::A,   Key::P,   Key::TAB, Key::LEFT, Key::ESCAPE, Key::ENTER, Key::SLASH, Key::F1};

bool same(const DrawItem& a, const DrawItem& b) {
    return a.shape == b.shape && a.rect == b.rect && a.source == b.source && a.texture == b.texture &&
           a.transform * a.rect.pos == b.transform * b.rect.pos;
}

/// What a paused battle shows differently a moment later; empty when it stands still.
std::string moved(const std::vector<DrawItem>& before, const std::vector<DrawItem>& after) {
    if (before.size() != after.size()) return formatted("%d drawings became %d", int(before.size()), int(after.size()));
    for (size_t i = 0; i < before.size(); ++i)
        if (!same(before[i], after[i]))
            return after[i].texture ? after[i].texture->path : "a drawing without a picture";
    return "";
}
}

Pilot::Pilot(Stage& stage, Tally& tally, uint64_t seed)
    : judge(stage.tree)
    , stage_(stage)
    , tally_(tally)
    , rng_(seed)
    , eyes_(stage.tree, rng_) {}

bool Pilot::finished() const { return stage_.tree.quitting() || (saw_end_ && window_.empty()); }

void Pilot::wait(int frames) {
    for (; frames > 0 && !stage_.tree.quitting() && judge.fault.empty(); --frames) {
        stage_.frame(FRAME);
        seconds += FRAME;
        judge.look();
    }
}

void Pilot::turn() {
    const std::string window = eyes_.window();
    watch_for_traps(window);
    if (chance(0.1))
        do_anything();
    else if (window.empty())
        fight();
    else
        use_window();
    wait(rng_.between(1, 4));
}

void Pilot::use(const Control& control) {
    tally_.used.insert(control.name);
    stage_.click(control.at);
}

// ---- Windows -------------------------------------------------------------------------------------------------------

void Pilot::watch_for_traps(const std::string& window) {
    saw_end_ = saw_end_ || window.starts_with("end of");
    window_ = window;
    if (window.empty())
        turns_in_.clear();
    else if (++turns_in_[window] > PATIENCE)
        judge.blame("no input leaves the window: " + window);
}

void Pilot::use_window() {
    const std::vector<Control> controls = eyes_.controls();
    for (const Control& control : controls) tally_.seen.insert(control.name);
    if (controls.empty() || chance(window_ == "pause menu" ? 0.8 : 0.15)) { // most ways out of that one end the run
        stage_.key(Key::ESCAPE);
        return;
    }
    use(controls[size_t(rng_.below(int(controls.size())))]);
}

// ---- The battle ----------------------------------------------------------------------------------------------------

void Pilot::fight() {
    if (eyes_.paused() && chance(0.5)) stage_.key(Key::SPACE);
    const double what = rng_.real();
    if (what < 0.5)
        aim(Key(int('1') + rng_.below(4)));
    else if (what < 0.65)
        send_crew();
    else if (what < 0.95)
        use_hud();
    else
        pause_and_watch();
    if (chance(0.1)) stage_.key(Key::J); // to the next beacon, once the drive allows it
}

/// The first press gives a weapon its power, the next one arms it.
void Pilot::aim(Key weapon) {
    stage_.key(weapon);
    if (const auto target = eyes_.spot_on(Eyes::Side::THEIRS)) stage_.click(*target);
}

void Pilot::send_crew() {
    const auto who = eyes_.spot_on(Eyes::Side::OURS), where = eyes_.spot_on(Eyes::Side::OURS);
    if (!who || !where) return;
    stage_.click(chance(0.5) ? *who : Vec2(50, 150 + 30 * rng_.below(6))); // aboard, or in the list
    stage_.click(*where, MouseButton::RIGHT);
}

void Pilot::use_hud() {
    const std::vector<Control> controls = eyes_.controls();
    for (const Control& control : controls) tally_.seen.insert(control.name);
    if (controls.empty()) return;
    use(controls[size_t(rng_.below(int(controls.size())))]);
    // Hacking, mind control and the teleporter wait for a room.
    if (const auto target = eyes_.spot_on(chance(0.7) ? Eyes::Side::THEIRS : Eyes::Side::OURS); target && chance(0.5))
        stage_.click(*target);
}

void Pilot::pause_and_watch() {
    if (!eyes_.paused()) stage_.key(Key::SPACE);
    wait(2);
    if (!eyes_.paused() || eyes_.jumping()) return; // something else was in the way of the key
    const std::vector<DrawItem> before = eyes_.ships();
    wait(STILL_FRAMES);
    if (!eyes_.paused()) return;
    if (const std::string what = moved(before, eyes_.ships()); !what.empty())
        judge.blame("the battle is paused, and yet something moves: " + what);
    stage_.key(Key::SPACE);
}

// ---- Anything ------------------------------------------------------------------------------------------------------

Vec2 Pilot::anywhere() {
    const Vec2 canvas = stage_.tree.canvas_size();
    return {rng_.real(-5, canvas.x + 5), rng_.real(-5, canvas.y + 5)};
}

Key Pilot::any_key() { return KEYS[rng_.below(int(std::size(KEYS)))]; }

void Pilot::do_anything() {
    switch (rng_.below(6)) {
    case 0: stage_.click(anywhere(), MouseButton::LEFT); break;
    case 1: stage_.click(anywhere(), MouseButton::RIGHT); break;
    case 2: stage_.click(anywhere(), MouseButton(rng_.between(3, 7))); break; // also the wheel
    case 3: stage_.key(any_key()); break;
    case 4: hold_button(); break;
    default: hold_key(); break;
    }
}

/// Also drags something, if there is anything to drag.
void Pilot::hold_button() {
    const MouseButton button = chance(0.7) ? MouseButton::LEFT : MouseButton::RIGHT;
    const std::string before = eyes_.window();
    stage_.move(anywhere());
    stage_.press(stage_.tree.input().pointer(), button);
    for (int left = rng_.below(LONGEST_HOLD); left > 0 && eyes_.window() == before; --left) {
        if (chance(0.3)) stage_.move(anywhere());
        wait(1);
    }
    const std::string opened = eyes_.window();
    stage_.release(stage_.tree.input().pointer(), button);
    expect_to_stay(before, opened);
}

void Pilot::hold_key() {
    const Key key = any_key();
    const std::string before = eyes_.window();
    InputEvent event = InputEvent::key_press(key);
    stage_.tree.input().push(event);
    event.repeat = true;
    for (int left = rng_.below(LONGEST_HOLD); left > 0 && eyes_.window() == before; --left) {
        wait(1);
        stage_.tree.input().push(event);
    }
    const std::string opened = eyes_.window();
    stage_.tree.input().push(event);
    stage_.tree.input().push(InputEvent::key_release(key));
    expect_to_stay(before, opened);
}

/// A window that opened meanwhile is not meant by what was held before.
void Pilot::expect_to_stay(const std::string& before, const std::string& opened) {
    if (opened.empty() || opened == before) return;
    if (eyes_.window() != opened) judge.blame("a press held since before it opened reaches the window: " + opened);
}

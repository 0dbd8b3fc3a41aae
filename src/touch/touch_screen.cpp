#include "touch/touch_screen.h"

std::unique_ptr<TouchHud> make_touch_hud(GameScreen& screen) { return std::make_unique<TouchScreen>(screen); }

TouchScreen::TouchScreen(GameScreen& screen)
    : pan_(screen)
    , fingers_(screen) {}

void TouchScreen::forget_widgets() {
    pan_.forget_widgets();
    fingers_.forget_widgets();
}

std::vector<Node*> TouchScreen::shaken_pieces() const {
    std::vector<Node*> pieces = fingers_.widgets();
    for (Node* widget : pan_.widgets()) pieces.push_back(widget);
    return pieces;
}

void TouchScreen::tick(double seconds) {
    pan_.tick(seconds);
    fingers_.tick(seconds);
}

void TouchScreen::watch(const InputEvent& event) {
    pan_.watch(event);
    fingers_.watch(event);
}

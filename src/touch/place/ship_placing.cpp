#include "touch/place/ship_placing.h"

#include "battle/space.h"
#include "core/numbers.h"
#include "game_screen/game_screen.h"
#include "game_screen/view_placement.h"
#include "hud/status/enemy_window.h"
#include "kit/hud_layout.h"
#include "touch/measure/enemy_fit.h"
#include "touch/room/hud_blocks.h"

namespace {
/// `buttons`: those on the window, which must cover no room of the flagship.
void place_enemy(GameScreen& screen, const Transform& window, const std::vector<Rect>& buttons) {
    const double scale = window.x.x;
    for (EnemyWindow* layer : {screen.enemy_window_back, screen.enemy_window}) { // behind and in front of the ship
        layer->position = window.origin;
        layer->scale = {scale, scale};
    }
    const bool large = in_large_window(screen);
    const Rect& frame = large ? HudLayout::ENEMY_VIEW_BOSS : HudLayout::ENEMY_VIEW;
    const Rect view(rounded(window * frame.pos), rounded(frame.size * scale));
    const ShipFit fit = fit_enemy(screen, window, large, buttons);
    screen.enemy_space->place(view);
    screen.enemy_space->set_fixed_origin(fit.origin - view.pos, fit.zoom);
}
}

void place_ships(GameScreen& screen, const ShipFit& player_fit, const Transform& enemy_window, bool turned,
                 const std::vector<Rect>& buttons) {
    const Rect view = HudLayout::cover_rect(*screen.hud_root); // the whole canvas
    screen.player_space->place(view);
    const double angle = turned ? PI / 2 : 0;
    screen.player_space->set_fixed_origin(player_fit.origin - view.pos, player_fit.zoom, angle);
    place_enemy(screen, enemy_window, buttons);
}

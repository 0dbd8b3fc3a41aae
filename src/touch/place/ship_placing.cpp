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
void place_enemy(GameScreen& screen, const Transform& window, const std::vector<Rect>& corner) {
    const double scale = window.x.x;
    for (EnemyWindow* half : {screen.enemy_window_back, screen.enemy_window}) {
        half->position = window.origin;
        half->scale = {scale, scale};
    }
    const bool large = in_large_window(screen);
    const Rect& frame = large ? HudLayout::ENEMY_VIEW_BOSS : HudLayout::ENEMY_VIEW;
    const Rect view(rounded(window * frame.pos), rounded(frame.size * scale));
    const ShipFit fit = fit_enemy(screen, window, large, corner);
    screen.enemy_space->place(view);
    screen.enemy_space->set_fixed_origin(fit.origin - view.pos, fit.zoom);
}
}

void place_ships(GameScreen& screen, const ShipFit& own, const Transform& enemy_window, bool turned,
                 const std::vector<Rect>& corner) {
    const Rect canvas = HudLayout::cover_rect(*screen.hud_root);
    screen.player_space->place(canvas);
    screen.player_space->set_fixed_origin(own.origin - canvas.pos, own.zoom, turned ? PI / 2 : 0);
    place_enemy(screen, enemy_window, corner);
}

#include "title/game_start.h"

#include "core/services.h"

GameStart& game_start() { return service<GameStart>(); }

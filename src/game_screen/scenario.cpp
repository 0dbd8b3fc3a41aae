#include "game_screen/scenario.h"

#include "core/services.h"

Scenario& scenario() { return service<Scenario>(); }

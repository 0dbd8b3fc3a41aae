#include "engine/scenes.h"

#include "core/log.h"
#include "core/services.h"

std::shared_ptr<Node> Scenes::make(std::string_view name) const {
    if (const Maker* maker = makers_.find(name)) return (*maker)();
    log_error("there is no scene \"%s\"", name);
    return nullptr;
}

Scenes& scenes() { return service<Scenes>(); }

#include "kit/input_mode.h"

#include "core/command_line.h"
#include "core/services.h"

namespace {
struct InputSetting {
    InputMode mode = InputMode::PC;
};
}

InputMode input_mode() { return service<InputSetting>().mode; }

void set_input_mode(InputMode mode) { service<InputSetting>().mode = mode; }

void read_input_switches() {
    if (command_line().has_prefix("--device="_switch)) set_input_mode(InputMode::TOUCH);
    for (const std::string_view word : command_line().values("--input="_neutral_switch))
        set_input_mode(input_mode_of(word));
}

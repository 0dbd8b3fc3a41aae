#include "engine/sdl_keyboard_grab.h"

#include <SDL.h>
#include <SDL_syswm.h>

/// X11 reports it as a change of focus when another program grabs the keyboard.
std::optional<bool> keyboard_taken([[maybe_unused]] const SDL_Event& event) {
#ifdef SDL_VIDEO_DRIVER_X11
    const SDL_SysWMmsg& message = *event.syswm.msg;
    if (message.subsystem != SDL_SYSWM_X11) return std::nullopt;
    const XEvent& x11 = message.msg.x11.event;
    if (x11.type == FocusOut && x11.xfocus.mode == NotifyGrab) return true;
    if (x11.type == FocusIn && x11.xfocus.mode == NotifyUngrab) return false;
#endif
    return std::nullopt;
}

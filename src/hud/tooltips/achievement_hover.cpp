#include "hud/tooltips/achievement_hover.h"

#include "hud/tooltips/tooltip_service.h"
#include "kit/achievement_icons.h"
#include "kit/achievement_text.h"

int achievement_hover(Node& source, const std::vector<AchievementIcon>& icons, const std::vector<Rect>& places,
                      std::string_view blueprint, const Trophies& won) {
    const int icon = MenuDraw::achievement_at(icons, places, tooltips().local_pointer(source));
    if (icon < 0) return icon;
    TooltipContext context;
    context.id = icons[size_t(icon)].id;
    const AchievementText about = achievement_text(context.id, blueprint, won);
    tooltips().request(
        about.text,
        {.title = about.title, .kind = "achievement", .context = context, .source = &source, .instant = true});
    return icon;
}

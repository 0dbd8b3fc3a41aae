#include "run/upgrade_session.h"

const SystemInfo& UpgradeSession::system_info(std::string_view) {
    static const SystemInfo UNKNOWN;
    return UNKNOWN;
}

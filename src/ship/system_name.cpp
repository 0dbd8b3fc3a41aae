#include "ship/system_name.h"

#include "core/format.h"

void SystemName::no_system_has_this_name() {}

std::string_view SystemName::text() const {
    static const auto texts = [] {
        std::array<std::string, PLACES> all;
        for (size_t kind = 0; kind < KINDS.size(); ++kind) {
            all[place_at(kind, 1)] = KINDS[kind];
            for (int number = 2; number <= MAX_OF_A_KIND; ++number)
                all[place_at(kind, number)] = formatted("%s#%d", KINDS[kind], number);
        }
        return all;
    }();
    return texts[place_];
}

// What in a store's window reacts to the pointer, and where it lies. Points are pixels of the frame.
//
// Boxes have the codes of `StoreCode`; the window's own controls have codes below -1.
#pragma once

#include "core/rect.h"
#include "run/goods/run_store.h"
#include "run_screens/window_places.h"

#include <vector>

class RunState;

namespace StoreLayout {
enum Control {
    NOTHING = -1,
    CLOSE = -10,
    PAGE_1 = -11,
    PAGE_2 = -12,
    BUY_TAB = -13,
    SELL_TAB = -14,
    YES = -21, // to the store's question
    NO = -22,
};

struct Spot {
    Rect rect;
    int code = NOTHING;
};

// Also for the sell tab's content, which covers the window and has to know them.
inline constexpr Rect CLOSE_BUTTON{WindowPlaces::ORIGIN + Vec2(468, 470), {103, 32}};
inline constexpr Rect BUY_BUTTON{WindowPlaces::ORIGIN + Vec2(5, 7), {150, 36}};

/// Those that react now; of two that meet the first counts. Without a store at the beacon there are none.
std::vector<Spot> spots(const RunState& run);

/// `half`: of the page, 0 above 1.
Rect box(StoreSection::Type type, int half, int box);
/// Weapons, drones and crew stand side by side; the others are wide and lie one below the other.
constexpr bool is_row(StoreSection::Type type) {
    return type == StoreSection::Type::WEAPONS || type == StoreSection::Type::DRONES ||
           type == StoreSection::Type::CREW;
}
inline bool has_pages(const RunStore& store) { return store.sections.size() > 2; }
/// The section of a half of the page, perhaps beyond the last.
size_t section(const RunState& run, int half);

inline constexpr double HALF = 209; // px from the upper to the lower section of a page
inline constexpr int BOXES = StoreSection::BOXES;
}

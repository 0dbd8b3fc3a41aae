// Every piece of the player's equipment lies in a box, and every box has an address.
#pragma once

#include <string>

struct EquipmentBox {
    enum Kind {
        NONE = -1,
        WEAPON, // slots of the ship
        DRONE,
        AUG,
        CARGO,
        OVER,     // opened for an item that found no room, until the next jump
        OVER_AUG, // the same for an augment
    };
    Kind kind = NONE;
    int index = -1;

    bool operator==(const EquipmentBox&) const = default;
};

template <class V> void fields(V& v, EquipmentBox& box) {
    v.via(
        "kind", [&] { return int(box.kind); }, // one of a box that there is
        [&](int kind) {
            box.kind = kind >= EquipmentBox::NONE && kind <= EquipmentBox::OVER_AUG ? EquipmentBox::Kind(kind)
                                                                                    : EquipmentBox::NONE;
        });
    v("index", box.index);
}

/// What lies in a box. Without a name it is empty.
struct EquipmentItem {
    std::string kind; // "weapon", "drone" or "augment"
    std::string name; // of its blueprint

    bool empty() const { return name.empty(); }
    bool operator==(const EquipmentItem&) const = default;
};

template <class V> void fields(V& v, EquipmentItem& item) {
    v("kind", item.kind);
    v("name", item.name);
}

// An `OrderedMap` whose keys say where they stand in a table, so that finding one walks no list: `key.place()` is less
// than `Key::PLACES`, which is at most some hundred.
#pragma once

#include "core/ordered_map.h"

#include <array>
#include <cstdint>

template <class Key, class T> class PlacedMap : private OrderedMap<Key, T> {
    using Base = OrderedMap<Key, T>;

  public:
    using Base::at_index, Base::begin, Base::empty, Base::end, Base::keys, Base::size;
    using typename Base::value_type;

    T* find(Key key) { return const_cast<T*>(const_cast<const PlacedMap*>(this)->find(key)); }
    const T* find(Key key) const {
        const uint8_t nth = nth_[key.place()];
        return nth == 0 ? nullptr : &at_index(nth - 1).second;
    }
    bool contains(Key key) const { return find(key) != nullptr; }

    /// The value of the key, made when it is missing. A key that is there keeps its place.
    T& operator[](Key key) {
        if (!contains(key)) append(key, T{});
        return *find(key);
    }
    /// Adds an entry whose key is known to be new.
    void append(Key key, T value) {
        Base::append(key, std::move(value));
        nth_[key.place()] = uint8_t(size());
    }
    bool erase(Key key) {
        if (!Base::erase(key)) return false;
        nth_.fill(0);
        for (int i = 0; i < size(); ++i) nth_[at_index(i).first.place()] = uint8_t(i + 1);
        return true;
    }
    void clear() { *this = {}; }

  private:
    std::array<uint8_t, Key::PLACES> nth_{}; // from 1, by the key's place; 0 for a key that is not there
};

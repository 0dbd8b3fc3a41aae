// A notice of one object that others listen to: `room_clicked`, `closed`, `resized`. A listener is heard until its
// owner dies; a node's ends when it is freed. What mods may hear goes over the hook bus instead.
#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

template <class... Args> class Signal {
  public:
    using Call = std::function<void(Args...)>;

    /// `owner`: a node, or any object that derives from `std::enable_shared_from_this`.
    template <class Owner> void connect(const Owner& owner, Call call) {
        listeners_.push_back({life_of(owner), std::make_shared<Call>(std::move(call))});
    }
    template <class Owner> void disconnect(const Owner& owner) {
        const auto life = life_of(owner);
        std::erase_if(listeners_,
                      [&](const Listener& l) { return !l.life.owner_before(life) && !life.owner_before(l.life); });
    }

    /// Tells those who listened when it began, in the order in which they came.
    void emit(Args... args) {
        std::erase_if(listeners_, [](const Listener& l) { return l.life.expired(); });
        const auto now = listeners_;
        for (const Listener& l : now)
            if (!l.life.expired()) (*l.call)(args...);
    }

  private:
    using Life = std::weak_ptr<const void>;
    struct Listener {
        Life life;
        std::shared_ptr<Call> call;
    };
    template <class Owner> static Life life_of(const Owner& owner) {
        if constexpr (requires { owner.life(); })
            return owner.life();
        else
            return owner.weak_from_this();
    }
    std::vector<Listener> listeners_;
};

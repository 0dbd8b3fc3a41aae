// The few process-wide services: plain objects, made by `main` in a fixed order and ended in the reverse one.
//
//     Services services;                                       // in main, and a fresh set around every test
//     services.make<Hooks>();
//
// Code reaches a service by its short function, which the service's own room defines:
//
//     VarnData& varn_data() { return service<VarnData>(); }
//
// A service that nobody made yet is made when it is first asked for.
#pragma once

#include <cassert>
#include <memory>
#include <utility>
#include <vector>

class Services {
  public:
    /// Hides the set before it until this one ends.
    Services();
    ~Services();
    Services(const Services&) = delete;

    static Services& current();

    template <class T, class... Args> T& make(Args&&... args) {
        auto object = std::make_shared<T>(std::forward<Args>(args)...);
        assert(!slot<T> && "this service was made already");
        slot<T> = object.get();
        made_.push_back({object, [](void* now) { slot<T> = static_cast<T*>(now); }});
        return *object;
    }

  private:
    template <class T> friend T& service();
    struct Made {
        std::shared_ptr<void> object;
        void (*point_to)(void*);
    };
    /// Where `service<T>()` finds its object: one look, for hooks are raised millions of times a second.
    template <class T> static inline T* slot = nullptr;

    std::vector<Made> made_;
    Services* before_;
};

template <class T> T& service() {
    T* found = Services::slot<T>;
    return found ? *found : Services::current().make<T>();
}

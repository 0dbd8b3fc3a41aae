// The hook bus, on which the game and its mods meet by name.
//
// A hook is a typed constant beside the code that raises it:
//
//     inline constexpr Event<ShipState&, WeaponState&> weapon_charged{"weapon_charged"};
//     inline constexpr Filter<int, ShipState&> damage_hull{"damage_hull"};       // the value first, then arguments
//     inline constexpr Rule<int(const ShipState&)> evasion{"evasion"};           // gets the default operation first
//
//     hooks().emit(weapon_charged, ship, weapon);
//     std::optional<int> amount = hooks().filter(damage_hull, 3, ship);          // none: cancelled
//     int chance = hooks().rule(evasion, default_evasion, ship);
//
// Entries run by rising priority, then in the order in which they came. A dispatch runs over the list as it was when it
// began. Raising a hook that nobody uses costs one look-up, so raise without asking.
#pragma once

#include "core/hash.h"

#include <cassert>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

/// The name of a hook with its hash, made at compile time for the constants.
struct HookName {
    std::string_view text;
    uint64_t hash;

    constexpr HookName(std::string_view name)
        : text(name)
        , hash(hash64(name)) {}
    constexpr HookName(const char* name)
        : HookName(std::string_view(name)) {}
};

template <class... Args> struct Event {
    using Call = std::function<void(Args...)>;
    HookName name;
};

struct Cancel {};
inline constexpr Cancel CANCEL{};

/// What a filter answers: a new value, nothing (the value stays), or `CANCEL`.
template <class T> class FilterAnswer {
  public:
    FilterAnswer() = default;
    FilterAnswer(T value)
        : value_(std::move(value)) {}
    FilterAnswer(Cancel)
        : cancelled_(true) {}

    bool cancelled() const { return cancelled_; }
    std::optional<T>& value() { return value_; }

  private:
    std::optional<T> value_;
    bool cancelled_ = false;
};

template <class T, class... Args> struct Filter {
    using Value = T;
    using Call = std::function<FilterAnswer<T>(const T&, Args...)>;
    HookName name;
};

template <class Signature> struct Rule;
template <class R, class... Args> struct Rule<R(Args...)> {
    using Default = std::function<R(Args...)>;
    using Call = std::function<R(const Default&, Args...)>;
    HookName name;
};

class Hooks;

/// Keeps an entry on the bus for as long as it lives. Hold it in the object that the call uses: an ended subscription
/// gets no further call, not even from a dispatch that is under way.
class Subscription {
  public:
    Subscription() = default;
    Subscription(Subscription&& o) noexcept { *this = std::move(o); }
    Subscription& operator=(Subscription&& o) noexcept;
    ~Subscription() { end(); }

    void end();

  private:
    friend class Hooks;
    struct Seat;
    explicit Subscription(std::shared_ptr<Seat> seat)
        : seat_(std::move(seat)) {}
    std::shared_ptr<Seat> seat_;
};

struct Subscription::Seat {
    Hooks* bus; // none once the entry has left the bus
    int kind;
    uint64_t hook;
    bool taken = true; // false once the subscription ended
};

class Hooks {
  public:
    Hooks() = default;
    Hooks(const Hooks&) = delete;
    ~Hooks() { clear(); }

    template <class... A, class F>
    [[nodiscard]] Subscription listen(const Event<A...>& hook, std::string owner, int priority, F call) {
        return add(LISTENER, hook.name, std::move(owner), priority,
                   make_call<typename Event<A...>::Call>(std::move(call)));
    }
    template <class T, class... A, class F>
    [[nodiscard]] Subscription add_filter(const Filter<T, A...>& hook, std::string owner, int priority, F call) {
        return add(FILTER, hook.name, std::move(owner), priority,
                   make_call<typename Filter<T, A...>::Call>(std::move(call)));
    }
    /// Replaces an earlier rule of this hook.
    template <class S, class F> [[nodiscard]] Subscription set_rule(const Rule<S>& hook, std::string owner, F call) {
        return add(RULE, hook.name, std::move(owner), 0, make_call<typename Rule<S>::Call>(std::move(call)));
    }

    /// Removes all that was registered with this owner.
    void remove_owner(std::string_view owner);
    void clear();

    bool has_listeners(const HookName& hook) const { return find(LISTENER, hook) != nullptr; }
    bool has_filters(const HookName& hook) const { return find(FILTER, hook) != nullptr; }

    template <class... A, class... P> void emit(const Event<A...>& hook, P&&... args) {
        const List* list = find(LISTENER, hook.name);
        if (!list) return;
        const List running = *list;
        for (const Entry& entry : *running)
            if (entry.seat->taken) get<typename Event<A...>::Call>(entry)(args...);
    }

    /// The value after all filters; none when one of them cancelled.
    template <class T, class... A, class... P>
    std::optional<T> filter(const Filter<T, A...>& hook, std::type_identity_t<T> value, P&&... args) {
        const List* list = find(FILTER, hook.name);
        if (!list) return value;
        const List running = *list;
        for (const Entry& entry : *running) {
            if (!entry.seat->taken) continue;
            FilterAnswer<T> answer = get<typename Filter<T, A...>::Call>(entry)(value, args...);
            if (answer.cancelled()) return std::nullopt;
            if (answer.value()) value = std::move(*answer.value());
        }
        return value;
    }

    template <class R, class... A, class D, class... P> R rule(const Rule<R(A...)>& hook, D&& otherwise, P&&... args) {
        const List* list = find(RULE, hook.name);
        if (!list) return otherwise(args...);
        const List running = *list;
        return get<typename Rule<R(A...)>::Call>(running->front())(typename Rule<R(A...)>::Default(otherwise), args...);
    }

  private:
    friend class Subscription;
    enum Kind { LISTENER, FILTER, RULE };
    struct AnyCall {
        virtual ~AnyCall() = default;
    };
    template <class C> struct TypedCall : AnyCall {
        explicit TypedCall(C c)
            : call(std::move(c)) {}
        C call;
    };
    struct Entry {
        std::shared_ptr<AnyCall> call;
        std::shared_ptr<Subscription::Seat> seat;
        std::string owner;
        int priority = 0;
    };
    /// Never changed once a dispatch may hold it: each change puts a new list in its place.
    using List = std::shared_ptr<const std::vector<Entry>>;
    struct Slot {
        std::string name;
        List list;
    };
    struct Table {
        std::unordered_map<uint64_t, Slot> slots;
        std::vector<uint64_t> order;
    };

    template <class C, class F> static std::shared_ptr<AnyCall> make_call(F call) {
        return std::make_shared<TypedCall<C>>(C(std::move(call)));
    }
    template <class C> static const C& get(const Entry& entry) {
        assert(dynamic_cast<const TypedCall<C>*>(entry.call.get()) &&
               "two hooks of one name differ in their arguments");
        return static_cast<const TypedCall<C>&>(*entry.call).call;
    }
    const List* find(Kind kind, const HookName& hook) const {
        const auto found = tables_[kind].slots.find(hook.hash);
        return found == tables_[kind].slots.end() ? nullptr : &found->second.list;
    }

    Subscription add(Kind kind, const HookName& hook, std::string owner, int priority, std::shared_ptr<AnyCall> call);
    template <class Leaves> void remove(Kind kind, uint64_t hook, Leaves leaves);

    Table tables_[3];
};

/// The bus of the running program; each test may start with a fresh one (see `core/services.h`).
Hooks& hooks();

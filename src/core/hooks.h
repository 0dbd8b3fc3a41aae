// The hook bus, on which the game and its mods meet by name.
//
// A hook is a typed constant beside the code that raises it:
//
//     inline constexpr Event<ShipState&, WeaponState&> weapon_charged{"weapon_charged"};
//     inline constexpr Filter<int, ShipState&> damage_hull{"damage_hull"};       // the value first, then arguments
//     inline constexpr Rule<int(ShipState&)> evasion{"evasion"};                 // gets the default operation first
//
//     hooks().emit(weapon_charged, ship, weapon);
//     std::optional<int> amount = hooks().filter(damage_hull, 3, ship);          // none: cancelled
//     int chance = hooks().rule(evasion, default_evasion, ship);
//
// Entries run by rising priority, then in the order in which they came. A dispatch runs over the list as it was when it
// began. Raising a hook that nobody uses costs one look-up, so raise without asking.
#pragma once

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
        , hash(14695981039346656037ULL) {
        for (char c : name) hash = (hash ^ uint8_t(c)) * 1099511628211ULL;
    }
    constexpr HookName(const char* name)
        : HookName(std::string_view(name)) {}
    constexpr bool operator==(const HookName& o) const { return hash == o.hash && text == o.text; }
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

/// Keeps an entry on the bus for as long as it lives; `forever()` leaves the entry to its owner's name.
class Subscription {
  public:
    Subscription() = default;
    Subscription(Subscription&& o) noexcept { *this = std::move(o); }
    Subscription& operator=(Subscription&& o) noexcept;
    ~Subscription() { end(); }

    void end();
    void forever() { alive_.reset(); }

  private:
    friend class Hooks;
    std::shared_ptr<bool> alive_;
};

class Hooks {
  public:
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
    bool has_rule(const HookName& hook) const { return find(RULE, hook) != nullptr; }
    /// The hooks that somebody listens to, then those with filters, then those with a rule.
    std::vector<std::string> active_hooks() const;
    /// Dispatches that found something to call.
    int64_t calls() const { return calls_; }

    template <class... A, class... P> void emit(const Event<A...>& hook, P&&... args) {
        const List* list = find(LISTENER, hook.name);
        if (!list) return;
        ++calls_;
        const List running = *list;
        for (const Entry& entry : *running)
            if (*entry.alive) get<typename Event<A...>::Call>(entry)(args...);
    }

    /// The value after all filters; none when one of them cancelled.
    template <class T, class... A, class... P>
    std::optional<T> filter(const Filter<T, A...>& hook, std::type_identity_t<T> value, P&&... args) {
        const List* list = find(FILTER, hook.name);
        if (!list) return value;
        ++calls_;
        const List running = *list;
        for (const Entry& entry : *running) {
            if (!*entry.alive) continue;
            FilterAnswer<T> answer = get<typename Filter<T, A...>::Call>(entry)(value, args...);
            if (answer.cancelled()) return std::nullopt;
            if (answer.value()) value = std::move(*answer.value());
        }
        return value;
    }

    template <class R, class... A, class D, class... P> R rule(const Rule<R(A...)>& hook, D&& otherwise, P&&... args) {
        const List* list = find(RULE, hook.name);
        if (!list || !*list->get()->front().alive) return otherwise(args...);
        ++calls_;
        const List running = *list;
        return get<typename Rule<R(A...)>::Call>(running->front())(typename Rule<R(A...)>::Default(otherwise), args...);
    }

  private:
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
        std::shared_ptr<bool> alive;
        std::string owner;
        int priority = 0;
    };
    using List = std::shared_ptr<const std::vector<Entry>>;
    struct Hash {
        size_t operator()(const HookName& name) const { return size_t(name.hash); }
    };
    struct Slot {
        std::string text;
        List list;
    };
    /// Keyed by the hash of the name: hook names are ours, and an assertion guards against two with one hash.
    using Table = std::unordered_map<uint64_t, Slot>;

    template <class C, class F> static std::shared_ptr<AnyCall> make_call(F call) {
        return std::make_shared<TypedCall<C>>(C(std::move(call)));
    }
    template <class C> static const C& get(const Entry& entry) {
        return static_cast<const TypedCall<C>&>(*entry.call).call;
    }

    Subscription add(Kind kind, const HookName& hook, std::string owner, int priority, std::shared_ptr<AnyCall> call);
    const List* find(Kind kind, const HookName& hook) const;
    void remove_dead(Table& table);

    Table tables_[3];
    std::vector<uint64_t> order_[3];
    int64_t calls_ = 0;
};

/// The bus of the running program; each test may start with a fresh one (see `core/services.h`).
Hooks& hooks();

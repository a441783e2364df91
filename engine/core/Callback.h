#pragma once
#include "engine/core/Log.h"
#include "engine/core/Ref.h"

#include <algorithm>
#include <cstring>
#include <functional>
#include <iterator>
#include <source_location>
#include <vector>

namespace kivo {

// Answers the owner's life token, or nothing for plain objects that live as long as their container.
template <class Owner> std::weak_ptr<void> LifeOf(const Owner* owner) {
    if constexpr (std::is_convertible_v<const Owner*, const Mortal*>)
        return static_cast<const Mortal*>(owner)->LifeToken();
    else if constexpr (std::is_polymorphic_v<Owner>) {
        const auto* mortal = dynamic_cast<const Mortal*>(owner);
        return mortal ? mortal->LifeToken() : std::weak_ptr<void>();
    } else
        return {};
}

// Can the owner end before its callbacks do? An ended one has no life token any more.
template <class Owner> bool IsMortal(const Owner* owner) {
    if constexpr (std::is_convertible_v<const Owner*, const Mortal*>)
        return owner != nullptr;
    else if constexpr (std::is_polymorphic_v<Owner>)
        return dynamic_cast<const Mortal*>(owner) != nullptr;
    else
        return false;
}

// Calls with as many of the arguments as the function takes: all or none.
template <class Function, class... Args> void CallWith(Function& function, Args&... args) {
    if constexpr (std::is_invocable_v<Function&, Args&...>)
        std::invoke(function, args...);
    else
        function();
}

// An action with an owner. Calling it after the owner's end does nothing.
template <class... Args> class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    // An action that belongs to nobody.
    template <class Function>
    requires(!std::is_same_v<std::remove_cvref_t<Function>, Callback> &&
             (std::is_invocable_v<Function&, Args&...> || std::is_invocable_v<Function&>))
        Callback(Function function, std::source_location where = std::source_location::current())
        : action([f = std::move(function)](Args... args) mutable { CallWith(f, args...); })
        , place(where) {}

    template <class Owner, class Function>
    requires(std::is_invocable_v<Function&, Args&...> || std::is_invocable_v<Function&>)
        Callback(Owner* owner, Function function, std::source_location where = std::source_location::current())
        : Callback(std::move(function), where) {
        Bind(owner);
    }

    // An operation of an object; two of these are equal when object and operation are.
    template <class Owner, class Base, class... Params>
    Callback(Owner* owner, void (Base::*operation)(Params...),
             std::source_location where = std::source_location::current())
        : place(where) {
        static_assert(sizeof(operation) <= sizeof(key));
        action = [owner, operation](Args... args) {
            if constexpr (sizeof...(Params) == 0)
                (owner->*operation)();
            else
                (owner->*operation)(args...);
        };
        Bind(owner);
        std::memcpy(key, &operation, sizeof(operation));
        keyOwner = owner;
    }

    explicit operator bool() const { return static_cast<bool>(action); }
    bool IsAlive() const { return action && (!owned || !life.expired()); }

    void operator()(Args... args) const {
        if (IsAlive())
            action(args...);
    }

    // As a call, but what the action throws is logged with the place where it was written.
    bool Run(std::string_view during, Args... args) const {
        return Guard(
            during, [&] { (*this)(args...); }, place);
    }

    const std::source_location& Place() const { return place; }

    bool SameAs(const Callback& other) const {
        return keyOwner && keyOwner == other.keyOwner && std::memcmp(key, other.key, sizeof(key)) == 0;
    }

private:
    template <class Owner> void Bind(Owner* owner) {
        if (!owner)
            throw NullReference(typeid(Owner));
        life = LifeOf(owner);
        owned = IsMortal(owner);
    }

    std::function<void(Args...)> action;
    std::weak_ptr<void> life;
    bool owned = false;
    const void* keyOwner = nullptr;
    unsigned char key[16] = {};
    std::source_location place;
};

// Ends a subscription when it goes; keep it as a member, or let Forget() leave the subscription to its owner's life.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> end)
        : end(std::move(end)) {}
    Subscription(Subscription&& other) noexcept
        : end(std::exchange(other.end, nullptr)) {}
    Subscription& operator=(Subscription&& other) noexcept {
        Stop();
        end = std::exchange(other.end, nullptr);
        return *this;
    }
    ~Subscription() { Stop(); }
    void Stop() {
        if (auto action = std::exchange(end, nullptr))
            action();
    }
    void Forget() { end = nullptr; }

private:
    std::function<void()> end;
};

// A list of subscribers in their order. Whoever comes or goes during a delivery doesn't change that delivery.
template <class... Args> class Event {
public:
    using Handler = Callback<Args...>;

    Event() = default;
    Event(const Event&) = delete; // subscribers belong to one object's event, never to its copy's
    Event& operator=(const Event&) = delete;

    // The same operation may subscribe more than once and is then called as often.
    template <class Owner, class Action>
    void Subscribe(Owner* owner, Action action, std::source_location where = std::source_location::current()) {
        Add(Handler(owner, std::move(action), where));
    }

    // Takes out the last subscription of this operation of this object.
    template <class Owner, class Base, class... Params>
    void Unsubscribe(Owner* owner, void (Base::*operation)(Params...)) {
        const Handler wanted(owner, operation);
        int last = 0;
        if (entries)
            for (const Entry& entry : *entries)
                if (entry.handler.SameAs(wanted))
                    last = entry.id;
        TakeOut(last);
    }

    // For actions that can't be compared: the subscription ends with the answered value.
    [[nodiscard]] Subscription Watch(Handler handler) {
        const int id = Add(std::move(handler));
        std::weak_ptr<void> alive = life;
        return Subscription([this, id, alive] {
            if (!alive.expired())
                TakeOut(id);
        });
    }

    int Add(Handler handler) {
        const int id = ++lastId;
        TakeOut(0);
        OwnEntries().push_back({id, std::move(handler)});
        return id;
    }

    void Clear() { entries.reset(); }
    bool IsEmpty() const { return !entries || entries->empty(); }
    std::size_t Count() const { return entries ? entries->size() : 0; }

    // Delivers in order; a throwing subscriber ends this delivery, and its caller sees the exception.
    void Raise(Args... args) const {
        const auto snapshot = entries;
        if (!snapshot)
            return;
        for (const Entry& entry : *snapshot)
            entry.handler(args...);
    }

    // Delivers to everybody; exceptions are logged with the subscriber's place.
    void RaiseGuarded(std::string_view during, Args... args) const {
        const auto snapshot = entries;
        if (!snapshot)
            return;
        for (const Entry& entry : *snapshot)
            entry.handler.Run(during, args...);
    }

private:
    struct Entry {
        int id;
        Handler handler;
    };
    using Entries = std::vector<Entry>;

    // To change them: a running delivery keeps the list with which it began.
    Entries& OwnEntries() {
        if (!entries || entries.use_count() > 1)
            entries = entries ? std::make_shared<Entries>(*entries) : std::make_shared<Entries>();
        return *entries;
    }

    // Takes out this subscription and those whose owners are gone.
    void TakeOut(int id) {
        const auto stays = [id](const Entry& e) { return e.id != id && e.handler.IsAlive(); };
        if (!entries || std::all_of(entries->begin(), entries->end(), stays))
            return;
        Entries& list = OwnEntries();
        const auto first = std::stable_partition(list.begin(), list.end(), stays);
        // They end when the list is whole again: what they hold may come back here as it ends.
        const Entries gone(std::make_move_iterator(first), std::make_move_iterator(list.end()));
        list.erase(first, list.end());
    }

    std::shared_ptr<Entries> entries;
    std::shared_ptr<char> life = std::make_shared<char>();
    int lastId = 0;
};

}

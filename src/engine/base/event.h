// Events. Raising one calls its listeners at once, in the order in which they subscribed.
#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/log.h"

namespace engine {

namespace detail {
struct ListenerPlace;
}

// A place in an event's list of listeners. It ends with its owner.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::weak_ptr<detail::ListenerPlace> place) : place_(std::move(place)) {}
    Subscription(Subscription&&) = default;
    Subscription& operator=(Subscription&& other) noexcept;
    ~Subscription() { Drop(); }

    explicit operator bool() const { return !place_.expired(); }

    // Unsubscribes. A raise that is going on still calls the listener, as it was there when the raise began.
    void End();

private:
    void Drop();

    // The event alone keeps the listener, so a listener may hold its own subscription.
    std::weak_ptr<detail::ListenerPlace> place_;
};

// All subscriptions of one owner, which end with it.
class Subscriptions {
public:
    void operator+=(Subscription subscription);
    void EndAll();
    bool IsEmpty() const { return all_.empty(); }

private:
    std::vector<Subscription> all_;
};

namespace detail {

using ListenerPlaces = std::vector<std::shared_ptr<ListenerPlace>>;

// What all events have in common, whatever their arguments. It is no template, so it is compiled only once.
class Listeners {
public:
    // A raise keeps the list that it began with: subscribing and unsubscribing replace the list instead of changing it.
    struct List {
        std::shared_ptr<const ListenerPlaces> places;
    };

    Listeners() = default;
    // Listeners belong to the one event that they subscribed to.
    Listeners(const Listeners&) {}
    Listeners& operator=(const Listeners&) { return *this; }
    ~Listeners();

    // Takes ownership of `place`.
    Subscription Add(ListenerPlace* place);
    void Clear();
    bool IsEmpty() const { return !list_ || !list_->places || list_->places->empty(); }
    std::shared_ptr<const ListenerPlaces> Present() const { return list_ ? list_->places : nullptr; }

private:
    std::shared_ptr<List> list_;
};

struct ListenerPlace {
    virtual ~ListenerPlace();
    std::weak_ptr<Listeners::List> list;
    bool owner_is_gone = false;
};

} // namespace detail

template <class... Args>
class Event {
public:
    using Listener = std::function<void(Args...)>;

    // The listeners of one moment, for a raise at a later one.
    class Audience {
    public:
        explicit Audience(std::shared_ptr<const detail::ListenerPlaces> places) : places_(std::move(places)) {}
        void Raise(Args... args) const {
            if (places_)
                for (const auto& place : *places_)
                    if (!place->owner_is_gone) static_cast<Place&>(*place).listener(args...);
        }

    private:
        std::shared_ptr<const detail::ListenerPlaces> places_;
    };

    [[nodiscard]] Subscription Subscribe(Listener listener) { return listeners_.Add(new Place(std::move(listener))); }
    template <class T>
    [[nodiscard]] Subscription Subscribe(T* object, void (T::*method)(Args...)) {
        return Subscribe([object, method](Args... args) { (object->*method)(args...); });
    }

    // A raise that is going on still reaches those who were there when it began.
    void RemoveAllListeners() { listeners_.Clear(); }
    bool HasListeners() const { return !listeners_.IsEmpty(); }
    Audience PresentAudience() const { return Audience(listeners_.Present()); }

    // What a listener throws reaches the raiser; the listeners after it are not called.
    void Raise(Args... args) const { PresentAudience().Raise(std::forward<Args>(args)...); }

    // The first listener that throws is logged and ends the raise; the raiser goes on.
    void RaiseSafely(Args... args) const {
        try {
            Raise(args...);
        } catch (...) {
            LogCurrentException("base.Event");
        }
    }

    // Every listener is called, whatever the others throw.
    void RaiseToEach(Args... args) const {
        if (const auto places = listeners_.Present())
            for (const auto& place : *places) try {
                    if (!place->owner_is_gone) static_cast<Place&>(*place).listener(args...);
                } catch (...) {
                    LogCurrentException("base.Event");
                }
    }

private:
    struct Place final : detail::ListenerPlace {
        explicit Place(Listener listener) : listener(std::move(listener)) {}
        Listener listener;
    };

    detail::Listeners listeners_;
};

} // namespace engine

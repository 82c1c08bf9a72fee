// Events: synchronous calls to everybody who subscribed, in the order they did.
#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/log.h"

namespace engine {

// A place in an event's list of listeners. It ends with its owner.
class Subscription {
public:
    struct Place {
        virtual ~Place() = default;
        virtual void Leave() = 0;
        bool owner_is_gone = false;
    };

    Subscription() = default;
    explicit Subscription(const std::shared_ptr<Place>& place) : place_(place) {}
    Subscription(Subscription&&) = default;
    Subscription& operator=(Subscription&& other) noexcept {
        Drop();
        place_ = std::move(other.place_);
        return *this;
    }
    ~Subscription() { Drop(); }

    explicit operator bool() const { return !place_.expired(); }

    // Unsubscribes. A raise that is going on still calls the listener, as it was there when the raise began.
    void End() {
        if (const auto place = std::exchange(place_, {}).lock()) place->Leave();
    }

private:
    void Drop() {
        if (const auto place = place_.lock()) place->owner_is_gone = true;
        End();
    }

    // The event alone keeps the listener, so a listener may hold its own subscription.
    std::weak_ptr<Place> place_;
};

// All that one owner listens to.
class Subscriptions {
public:
    void operator+=(Subscription subscription) { all_.push_back(std::move(subscription)); }
    void EndAll() {
        for (Subscription& subscription : std::exchange(all_, {})) subscription.End();
    }
    bool IsEmpty() const { return all_.empty(); }

private:
    std::vector<Subscription> all_;
};

template <class... Args>
class Event {
    struct ListenerPlace;
    using Places = std::vector<std::shared_ptr<ListenerPlace>>;

public:
    using Listener = std::function<void(Args...)>;

    // Those who listen at one moment, for a raise that comes later.
    class Audience {
    public:
        explicit Audience(std::shared_ptr<const Places> places) : places_(std::move(places)) {}
        void Raise(Args... args) const {
            if (places_)
                for (const auto& place : *places_)
                    if (!place->owner_is_gone) place->listener(args...);
        }

    private:
        std::shared_ptr<const Places> places_;
    };

    Event() = default;
    // Listeners belong to the one event that they subscribed to.
    Event(const Event&) {}
    Event& operator=(const Event&) { return *this; }
    ~Event() {
        if (list_) list_->places = nullptr;
    }

    [[nodiscard]] Subscription Subscribe(Listener listener) {
        if (!list_) list_ = std::make_shared<List>();
        auto place = std::make_shared<ListenerPlace>(std::move(listener), list_);
        auto places = list_->places ? std::make_shared<Places>(*list_->places) : std::make_shared<Places>();
        places->push_back(place);
        list_->places = std::move(places);
        return Subscription(place);
    }
    template <class T>
    [[nodiscard]] Subscription Subscribe(T* object, void (T::*method)(Args...)) {
        return Subscribe([object, method](Args... args) { (object->*method)(args...); });
    }

    // A raise that is going on still reaches those who were there when it began.
    void RemoveAllListeners() {
        if (list_) list_->places = nullptr;
    }
    bool HasListeners() const { return list_ && list_->places && !list_->places->empty(); }
    Audience PresentAudience() const { return Audience(Present()); }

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
        if (const auto places = Present())
            for (const auto& place : *places) try {
                    if (!place->owner_is_gone) place->listener(args...);
                } catch (...) {
                    LogCurrentException("base.Event");
                }
    }

private:
    // A raise keeps the list that it began with; who comes or goes makes a new one.
    struct List {
        std::shared_ptr<const Places> places;
    };
    struct ListenerPlace final : Subscription::Place {
        ListenerPlace(Listener listener, std::weak_ptr<List> list)
            : listener(std::move(listener)), list(std::move(list)) {}
        void Leave() override {
            const auto present = list.lock();
            if (!present || !present->places) return;
            auto places = std::make_shared<Places>(*present->places);
            std::erase_if(*places, [this](const auto& place) { return place.get() == this; });
            present->places = std::move(places);
        }
        Listener listener;
        std::weak_ptr<List> list;
    };

    std::shared_ptr<const Places> Present() const { return list_ ? list_->places : nullptr; }

    std::shared_ptr<List> list_;
};

} // namespace engine

/*
 * Keeps the listener lists of events. An event owns its list and the places in it, while
 * subscriptions and places point back weakly, so either side may go first. Each change installs a
 * new list, and a running raise keeps the old one.
 */
#include "engine/base/event.h"

namespace engine {

Subscription& Subscription::operator=(Subscription&& other) noexcept {
    Drop();
    place_ = std::move(other.place_);
    return *this;
}

void Subscription::End() {
    const auto place = std::exchange(place_, {}).lock();
    const auto list = place ? place->list.lock() : nullptr;
    if (!list || !list->places) return;
    auto places = std::make_shared<detail::ListenerPlaces>(*list->places);
    std::erase(*places, place);
    list->places = std::move(places);
}

void Subscription::Drop() {
    // The flag also silences a raise that still holds the old list; `End` alone would let it call
    // the listener.
    if (const auto place = place_.lock()) place->owner_is_gone = true;
    End();
}

void Subscriptions::operator+=(Subscription subscription) { all_.push_back(std::move(subscription)); }

void Subscriptions::EndAll() {
    // After `End` a subscription has no place, so its destructor sets no flag.
    for (Subscription& subscription : std::exchange(all_, {})) subscription.End();
}

namespace detail {

ListenerPlace::~ListenerPlace() = default;

Listeners::~Listeners() { Clear(); }

Subscription Listeners::Add(ListenerPlace* new_place) {
    const std::shared_ptr<ListenerPlace> place(new_place);
    if (!list_) list_ = std::make_shared<List>();
    place->list = list_;
    auto places = list_->places ? std::make_shared<ListenerPlaces>(*list_->places) : std::make_shared<ListenerPlaces>();
    places->push_back(place);
    list_->places = std::move(places);
    return Subscription(place);
}

void Listeners::Clear() {
    // `list_` itself stays for later subscribers; older subscriptions find no places and end
    // quietly.
    if (list_) list_->places = nullptr;
}

} // namespace detail
} // namespace engine

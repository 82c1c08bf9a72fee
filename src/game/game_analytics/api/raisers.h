// Event raisers turn what a feature tells in its own terms into a public event of the bus, with flat parameters that
// the events description can read. A raiser is a function that asks for its services as parameters, and a line in a
// room's `RegisterServices`:
//
//     static void ProfileLoginEventRaiser(EventRaiser& raiser, IFacebookWrapperManager& facebook) {
//         raiser.On(facebook.LoginChanged, [&](bool is_login) { raiser.Raise({{"is_login", is_login}}); });
//     }
//     AddRaiser(services, Trigger::ProfileLogin, ProfileLoginEventRaiser);
//
// The function is called once, during the start: the start window is there, but the player's profile is not loaded yet.
#pragma once

#include "engine/base/guarded.h"
#include "game/app/api/with_services.h"
#include "game/game_foundation/custom_events/custom_events.h"

namespace game_analytics::raisers {

using Trigger = game_foundation::custom_events::CustomEventTriggerType;

// Watches one source and throws one type of event on the bus.
class EventRaiser {
public:
    using Watch = std::function<void(EventRaiser&)>;
    EventRaiser(Trigger name, game_foundation::custom_events::ICustomEventsManager& bus, Watch watch)
        : name_(name), bus_(bus), watch_(std::move(watch)) {}

    Trigger Name() const { return name_; }
    // Subscribes to the source. A raiser that runs already is subscribed anew.
    void Run();
    void Stop() { subscriptions_ = {}; }

    // --- subscriptions, which end with `Stop` ---
    template <class... Args>
    void On(engine::Event<Args...>& source, typename engine::Event<Args...>::Listener listener) {
        subscriptions_ += source.Subscribe(std::move(listener));
    }
    // Listens to one type of event on the bus. An event without parameters arrives with an empty dictionary.
    void OnBus(Trigger source, std::function<void(const engine::Dictionary& parameters)> listener);
    // For a source that may not exist yet: calls `watch` at once if `is_ready`, or else when `ready` is first raised.
    void WhenReady(bool is_ready, engine::Event<>& ready, std::function<void()> watch);

    // Throws the event on the bus; all listeners have been called when this returns. An exception of a listener is
    // logged and never reaches the watched feature, which may be in the middle of a payment.
    void Raise(engine::Dictionary parameters = {}) const {
        engine::Guarded("game_analytics.EventRaiser", [&] { bus_.ThrowEvent(name_, std::move(parameters)); });
    }

private:
    Trigger name_;
    game_foundation::custom_events::ICustomEventsManager& bus_;
    Watch watch_;
    engine::Subscriptions subscriptions_;
};

void AddRaiser(engine::Container& services, Trigger name, EventRaiser::Watch watch);

template <class... Asked>
void AddRaiser(engine::Container& services, Trigger name, void (*watch)(EventRaiser&, Asked...)) {
    AddRaiser(services, name, EventRaiser::Watch([&, watch](EventRaiser& raiser) {
                  watch(raiser, app::ServiceFor<Asked>(services)...);
              }));
}

struct EventRaisersNamesHelper {
    // The key under which the attempts at a level are counted.
    static std::string GetLevelAttemptCount(const std::string& level_id) {
        return "level_" + level_id + "_attempt_counter";
    }
};

} // namespace game_analytics::raisers

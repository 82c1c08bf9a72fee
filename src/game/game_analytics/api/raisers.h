// Event raisers turn what a feature tells in its own terms into a public event of the bus, with flat parameters that
// the events description can read. A raiser is a function of services, and a line in the door of a room:
//
//     static void ProfileLoginEventRaiser(EventRaiser& raiser, IFacebookWrapperManager& facebook) {
//         raiser.On(facebook.LoginChanged, [&](bool is_login) { raiser.Raise({{"is_login", is_login}}); });
//     }
//     AddRaiser(services, Trigger::ProfileLogin, ProfileLoginEventRaiser);
//
// It is called once the start window is there, before the player's profile is loaded.
#pragma once

#include "engine/base/guarded.h"
#include "game/app/api/with_services.h"
#include "game/game_foundation/custom_events/custom_events.h"

namespace game_analytics::raisers {

using Trigger = game_foundation::custom_events::CustomEventTriggerType;

// Watches one source and throws one kind of event.
class EventRaiser {
public:
    using Watch = std::function<void(EventRaiser&)>;
    EventRaiser(Trigger name, game_foundation::custom_events::ICustomEventsManager& bus, Watch watch)
        : name_(name), bus_(bus), watch_(std::move(watch)) {}

    Trigger Name() const { return name_; }
    // One that runs already begins anew.
    void Run();
    void Stop() { subscriptions_ = {}; }

    // --- listening, until it stops ---
    template <class... Args>
    void On(engine::Event<Args...>& source, typename engine::Event<Args...>::Listener listener) {
        subscriptions_ += source.Subscribe(std::move(listener));
    }
    // An event without parameters comes with empty ones.
    void OnBus(Trigger source, std::function<void(const engine::Dictionary& parameters)> listener);
    // For a source that may not be there yet: calls at once, or at the first `ready`.
    void WhenReady(bool is_ready, engine::Event<>& ready, std::function<void()> watch);

    // The bus has heard of it when this returns. What a listener throws is logged, and never reaches the feature that
    // is watched: that may be in the middle of a payment.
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
    // The key of a counter.
    static std::string GetLevelAttemptCount(const std::string& level_id) {
        return "level_" + level_id + "_attempt_counter";
    }
};

} // namespace game_analytics::raisers

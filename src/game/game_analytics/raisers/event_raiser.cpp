/*
 * Runs the function that subscribes a raiser to its sources, and registers raisers in the
 * container under the event they report. That function can use the helpers here to hear one kind
 * of event on the bus or to wait until a source is ready.
 */
#include "game/game_analytics/api/raisers.h"

namespace game_analytics::raisers {

using game_foundation::custom_events::CustomEventData;

void EventRaiser::Run() {
    // Stopping first keeps a second run from adding its listeners to those of the first.
    Stop();
    watch_(*this);
}

void EventRaiser::OnBus(Trigger source, std::function<void(const engine::Dictionary&)> listener) {
    On(bus_.CustomEvent, [source, listener = std::move(listener)](const CustomEventData& event, auto&) {
        if (event.event_type != source) return;
        // Listeners take a reference, so an event without parameters reaches them as an empty
        // dictionary.
        event.params ? listener(*event.params) : listener({});
    });
}

void EventRaiser::WhenReady(bool is_ready, engine::Event<>& ready, std::function<void()> watch) {
    if (is_ready) return watch();
    On(ready, [watch = std::move(watch)]() mutable {
        // Emptying the function before the call makes a repeated signal do nothing.
        if (const auto first = std::exchange(watch, nullptr)) first();
    });
}

void AddRaiser(engine::Container& services, Trigger name, EventRaiser::Watch watch) {
    services.Add<EventRaiser>([name, watch = std::move(watch)](engine::Container& services) {
        return std::make_unique<EventRaiser>(name, services.Get<game_foundation::custom_events::ICustomEventsManager>(),
                                             watch);
    });
}

} // namespace game_analytics::raisers

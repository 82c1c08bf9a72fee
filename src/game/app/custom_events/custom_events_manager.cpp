/*
 * Collects handlers from the subscribers of an event and runs them one after another, while the
 * thrower does not wait. The detached task owns the handlers, so they live until the last one is
 * done.
 */
#include "game/app/custom_events/custom_events_manager.h"

#include "engine/waiting/task.h"

namespace app::custom_events {
namespace {

engine::Task<> RunOneByOne(CustomEventHandlers handlers) {
    for (const auto& handler : handlers) {
        engine::Completion<> done;
        // Subscribed before Execute, so that a handler which finishes at once is not missed.
        const engine::Subscription subscription = handler->Done.Subscribe([&done](bool) { done.TrySet(); });
        handler->Execute();
        co_await done.Task();
    }
    // The last one may still be telling that it is done.
    co_await engine::NextFrame();
}

} // namespace

void CustomEventsManager::Throw(const CustomEventData& data) {
    CustomEventHandlers handlers;
    CustomEvent.Raise(data, handlers);
    // Subscribers may leave null entries, and the loop in RunOneByOne calls each handler without a
    // check.
    std::erase(handlers, nullptr);
    if (!handlers.empty()) RunOneByOne(std::move(handlers)).Detach();
}

std::shared_ptr<ICustomEventHandler> CustomEventHandlersFactory::Create(CustomEventTriggerType type,
                                                                        const engine::List& parameters) const {
    const auto make = makes_.find(type);
    if (make == makes_.end()) throw engine::ArgumentError("Invalid event handler type: " + engine::ToText(type));
    return make->second(parameters);
}

} // namespace app::custom_events

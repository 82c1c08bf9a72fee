#include "game/game_foundation/custom_events/custom_events_manager.h"

#include "engine/waiting/task.h"

namespace game_foundation::custom_events {
namespace {

void RunFrom(const CustomEventHandlers& handlers, std::size_t first);

// Runs the next handler inside the raise of `Done`, also when `Done` is raised while the handler is still being
// started.
engine::Task<> RunRestAfter(CustomEventHandlers handlers, std::size_t running) {
    engine::Completion<> done;
    engine::Subscription subscription = handlers[running]->Done.Subscribe([&done](bool) { done.TrySet(); });
    co_await done.Task();
    subscription.End();
    RunFrom(handlers, running + 1);
    // The handler must outlive its raise of `Done`, in which this code runs.
    co_await engine::NextFrame();
}

void RunFrom(const CustomEventHandlers& handlers, std::size_t first) {
    if (first == handlers.size()) return;
    RunRestAfter(handlers, first).Detach();
    handlers[first]->Execute();
}

} // namespace

void CustomEventsManager::Throw(const CustomEventData& data) {
    CustomEventHandlers handlers;
    CustomEvent.Raise(data, handlers);
    std::erase(handlers, nullptr);
    RunFrom(handlers, 0);
}

std::shared_ptr<ICustomEventHandler> CustomEventHandlersFactory::Create(CustomEventTriggerType type,
                                                                        const engine::List& parameters) const {
    const auto make = makes_.find(type);
    if (make == makes_.end()) throw engine::ArgumentError("Invalid event handler type: " + engine::ToText(type));
    return make->second(parameters);
}

} // namespace game_foundation::custom_events

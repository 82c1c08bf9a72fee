/*
 * Turns a trigger type and its parameters into one data record and hands that to `Throw`, which
 * collects the handlers and runs them one after another. The factory is separate: it maps a type
 * to the function that makes its handler.
 */
#pragma once

#include "game/game_foundation/custom_events/custom_events.h"

namespace game_foundation::custom_events {

class CustomEventsManager final : public ICustomEventsManager {
public:
    void ThrowEvent(CustomEventTriggerType type) override { Throw({type, {}}); }
    void ThrowEvent(CustomEventTriggerType type, engine::Dictionary params) override {
        Throw({type, std::move(params)});
    }

private:
    void Throw(const CustomEventData& data);
};

class CustomEventHandlersFactory final : public ICustomEventHandlersFactory {
public:
    // Registering a type again replaces its earlier function.
    void Register(CustomEventTriggerType type, Make make) override { makes_[type] = std::move(make); }
    std::shared_ptr<ICustomEventHandler> Create(CustomEventTriggerType type,
                                                const engine::List& parameters) const override;

private:
    std::map<CustomEventTriggerType, Make> makes_;
};

} // namespace game_foundation::custom_events

// The raisers that turn internal events of the bus into public ones, with almost the same parameters.
#include "game/game_analytics/raisers/families.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/core/runtime/texts.h"

namespace game_analytics::raisers {
namespace {

using engine::Dictionary;
using game_foundation::custom_events::CustomEventData;

// The entries of `all` with these keys, in the order of `keys`. Missing keys are skipped.
Dictionary Picked(const Dictionary& all, std::initializer_list<const char*> keys) {
    Dictionary picked;
    for (const char* const key : keys)
        if (const engine::Value* const value = all.Find(key)) picked[key] = *value;
    return picked;
}

void TutorialGraphStepEventRaiser(EventRaiser& raiser) {
    raiser.OnBus(Trigger::TutorialStepCompletedInternal, [&](const Dictionary& told) {
        const auto text = [&](const char* key) {
            const engine::Value* const value = told.Find(key);
            return value && !value->IsNull() ? core::runtime::ToText(*value) : "";
        };
        raiser.Raise({{"name", text("name")}, {"step_id", text("step")}});
    });
}

void LootboxOpenedEventRaiser(EventRaiser& raiser) {
    raiser.OnBus(Trigger::LootboxOpenedInternal, [&](const Dictionary& told) {
        const Dictionary chest = Picked(told, {"count", "reason", "name"});
        if (chest.size() == 3) raiser.Raise(chest);
    });
}

// Does not use `OnBus`, which would replace missing parameters by an empty dictionary.
void DialogEventRaiser(EventRaiser& raiser, game_foundation::custom_events::ICustomEventsManager& bus) {
    raiser.On(bus.CustomEvent, [&](const CustomEventData& event, auto&) {
        if (event.event_type != Trigger::DialogEventInternal) return;
        event.params ? raiser.Raise(*event.params) : bus.ThrowEvent(raiser.Name());
    });
}

void ButtonPressedEventRaiser(EventRaiser& raiser) {
    raiser.OnBus(Trigger::ButtonPressedInternal, [&](const Dictionary& told) {
        if (told.Has("Name")) return raiser.Raise(Picked(told, {"Name", "Result", "Level"}));
        game_foundation::logger::ProjectLogger::LogError("ButtonPressedInternal is dropped: it has no \"Name\"");
    });
}

} // namespace

void AddRelayingRaisers(engine::Container& services) {
    AddRaiser(services, Trigger::TutorialGraphStepCompleted, TutorialGraphStepEventRaiser);
    AddRaiser(services, Trigger::LootboxOpened, LootboxOpenedEventRaiser);
    AddRaiser(services, Trigger::DialogEvent, DialogEventRaiser);
    AddRaiser(services, Trigger::ButtonPressed, ButtonPressedEventRaiser);
}

} // namespace game_analytics::raisers

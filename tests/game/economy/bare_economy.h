// What the economy's parts need around them, without content, on invented time.
#pragma once

#include "engine/base/log.h"
#include "game/game_foundation/clock/time_provider.h"
#include "game/game_foundation/dynamic_properties/dynamic_properties_container.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/game_foundation/expressions/expressions_evaluator.h"
#include "game/game_foundation/user_data/currencies.h"
#include "library/core/serialize/json.h"

namespace economy {

using core::serialize::DataRepository;
using core::serialize::IMementoController;

// Parses with the codec that TextOf writes with, so the text of one object can be loaded into
// another as its profile.
inline DataRepository Json(const std::string& text) {
    return DataRepository(engine::ReadJson(text, core::serialize::repository_codec).SharedEntries());
}
template <class Model>
Model Read(const std::string& text) {
    Model model;
    model.DeSerialize(Json(text));
    return model;
}
inline std::string TextOf(const DataRepository& repository) {
    return engine::WriteJson(repository.GetRawDictionary(), core::serialize::repository_codec);
}
// "profile.coins 5, booster.hint 1"
inline std::string TextOf(const std::vector<rewards::RewardModel>& rewards) {
    std::string text;
    for (const auto& reward : rewards)
        text += (text.empty() ? "" : ", ") + reward.HandlerKey() + " " + std::to_string(reward.amount);
    return text;
}

// What the profile would hold of a feature: its data as of the last change that it told of.
struct Saved {
    explicit Saved(IMementoController& feature)
        : changes(feature.MementoChanged.Subscribe([this](IMementoController& changed) {
              text = TextOf(changed.GetMemento());
              ++count;
          })) {}

    // Reads as an empty profile until the first change is told.
    std::string text = "{}";
    int count = 0;
    // Declared last, so that text and count are ready before the handler can run and outlive the
    // subscription. The handler holds the address of this object, so a Saved has to stay where it
    // was made.
    engine::Subscription changes;
};

struct BareEconomy : testing::Test {
    BareEconomy() {
        // Reads now at each call, so a change of now moves the engine's clock at once.
        engine::Clock::Set([this] { return now; });
    }
    // The clock's function points into this fixture and must not outlive it.
    ~BareEconomy() override { engine::Clock::Set({}); }

    // However long it is, it ends with one tick.
    void Pass(engine::TimeSpan time) {
        // Time moves before the tick, so listeners already see the new time. A negative time sets
        // the clock back. Pass with five seconds raises one tick, while Play(5) raises five, one
        // second apart.
        now = now + time;
        ticks.OneSecondPassed.Raise();
    }
    void Play(int seconds) {
        while (seconds-- > 0) Pass(engine::TimeSpan::Seconds(1));
    }
    int Errors(std::string_view text = "") const { return log.Count(engine::LogChannel::Error, text); }

    engine::LogCapture log;
    engine::DateTime now = *engine::DateTime::From(2026, 6, 1, 10, 0, 0, engine::TimeZone::Utc);
    game_foundation::clock::TimeProvider clock;
    game_foundation::engine_events::StubEngineEventRaiser ticks;
    game_foundation::dynamic_properties::DynamicPropertiesContainer properties;
    game_foundation::expressions::FunctionProvider functions;
    // Built from properties and functions, so it has to be declared after both.
    game_foundation::expressions::ExpressionsEvaluator evaluator{properties, functions};
    engine::Subscriptions listening;
};

} // namespace economy

// What the bus carries, for tests of those who throw it.
#pragma once

#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "game/game_analytics/api/raisers.h"
#include "tests/game/played_game.h"

namespace game_analytics::raisers {

class HeardEvents {
public:
    void ListenTo(game_foundation::custom_events::ICustomEventsManager& bus) {
        listening_ = bus.CustomEvent.Subscribe([this](const auto& event, auto&) { events_.push_back(event); });
    }
    // The parameters of those that came since they were last taken.
    std::vector<engine::Value> TakeValues(Trigger type) {
        std::vector<engine::Value> taken;
        for (const auto& event : events_)
            if (event.event_type == type) taken.push_back(event.params ? engine::Value(*event.params) : nullptr);
        std::erase_if(events_, [&](const auto& event) { return event.event_type == type; });
        return taken;
    }
    // The same as JSON, which shows their order.
    std::vector<std::string> Take(Trigger type) {
        std::vector<std::string> texts;
        for (const engine::Value& parameters : TakeValues(type)) texts.push_back(engine::WriteJson(parameters));
        return texts;
    }
    std::vector<Trigger> Types() const {
        std::vector<Trigger> types;
        for (const auto& event : events_) types.push_back(event.event_type);
        return types;
    }
    void Forget() { events_.clear(); }

private:
    std::vector<game_foundation::custom_events::CustomEventData> events_;
    engine::Subscription listening_;
};

// The whole game, overheard from its start on.
struct OverheardGame : HeardEvents, PlayedGame {
    explicit OverheardGame(Begin prepare = {}, StartUp start_up = StartUp::RunThrough)
        : PlayedGame(
              [this, prepare](engine::application::Application& program) {
                  ListenTo(program.services.Get<game_foundation::custom_events::ICustomEventsManager>());
                  if (prepare) prepare(program);
              },
              start_up) {}
    // The events description must ask for nothing that a raiser does not give.
    ~OverheardGame() {
        for (const engine::LogLine& line : log.Lines())
            EXPECT_THAT(line.text, testing::Not(testing::HasSubstr("Couldn't evaluate parameter")));
    }

    game_foundation::custom_events::ICustomEventsManager& Bus() {
        return Get<game_foundation::custom_events::ICustomEventsManager>();
    }
};

} // namespace game_analytics::raisers

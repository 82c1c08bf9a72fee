// The events description that comes with the game. That its keys are those of the raisers is seen by their own tests.
#include <gmock/gmock.h>

#include "engine/assets/assets.h"
#include "engine/data/json.h"
#include "game/app/api/custom_events.h"
#include "game/sudoku/api/campaign.h"
#include "stand_ins/apps_flyer.h"
#include "stand_ins/collector/collector.h"
#include "stand_ins/collector/room.h"
#include "stand_ins/firebase.h"
#include "tests/game/played_game.h"

namespace game_analytics {
namespace {

using app::custom_events::CustomEventTriggerType;
using engine::Dictionary;
using engine::List;
using engine::Value;

// Empty when it is left out.
List ListOf(const Value& object, std::string_view key) {
    const Value* const list = object.As<Dictionary>().Find(key);
    return list ? list->As<List>() : List();
}
std::string TextOf(const Value& object, std::string_view key) {
    const Value* const text = object.As<Dictionary>().Find(key);
    return text ? text->As<std::string>() : "";
}

// It meets the trigger's condition, and has every key that the event's parameters name.
Dictionary ContextFor(const Value& event, CustomEventTriggerType type) {
    Dictionary context;
    for (const Value& parameter : ListOf(event, "_parameters"))
        if (const std::string text = TextOf(parameter, "_valueExpression"); text.starts_with('{'))
            context[text.substr(1, text.size() - 2)] = "some";
    for (const auto& [key, value] :
         Dictionary{{"success", true}, {"level_type", "campaign"}, {"level_number", 1}, {"is_test_purchase", false}})
        context[key] = value;
    context["result"] = type == CustomEventTriggerType::HardPurchase ? Value(true) : Value("completed");
    return context;
}

struct PackagedEvents : testing::Test {
    // How many parameters each event of this name has brought to the back end.
    std::vector<std::size_t> Arrived(const std::string& back_end, const std::string& name) {
        std::vector<std::size_t> sizes;
        const auto add = [&](const auto& events) {
            for (const auto& event : events)
                if (event.name == name) sizes.push_back(event.parameters.size());
        };
        if (back_end == "Firebase") add(game.Get<stand_ins::Firebase>().events);
        if (back_end == "AppsFlyer") add(game.Get<stand_ins::AppsFlyer>().events);
        if (back_end == "Ulvo")
            for (const auto& event : collector->Events(name)) sizes.push_back(event.Parameters().size());
        return sizes;
    }

    std::shared_ptr<stand_ins::collector::Collector> collector;
    PlayedGame game{[this](engine::application::Application& program) {
        using stand_ins::collector::Collector;
        collector = std::make_shared<Collector>(
            stand_ins::collector::SharedSecret(program.services.Get<engine::assets::Assets>()));
        program.services.AddShared(collector);
    }};
};

TEST_F(PackagedEvents, EveryTriggerFiresItsEventWithAllParametersAtAllItsBackEnds) {
    const auto text = game.Get<engine::assets::Assets>().Resource<engine::assets::TextAsset>("Analytics/Events");
    const List events = ListOf(engine::ReadJson(text->text), "_eventDescriptions");
    ASSERT_FALSE(events.empty());
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(1);
    game.Run(5);

    for (const Value& event : events) {
        SCOPED_TRACE(TextOf(event, "_name"));
        const bool is_attributes = event.As<Dictionary>().Has("_isUserAttributesEvent");
        const std::string name = is_attributes ? "UpdateAttributes" : TextOf(event, "_name");
        ASSERT_FALSE(ListOf(event, "_triggerDescriptions").empty() || ListOf(event, "_whiteList").empty());

        for (const Value& trigger : ListOf(event, "_triggerDescriptions")) {
            const auto type = engine::ParseEnum<CustomEventTriggerType>(TextOf(trigger, "_triggerType"));
            ASSERT_TRUE(type);
            game.Get<stand_ins::Firebase>().events.clear();
            game.Get<stand_ins::AppsFlyer>().events.clear();
            const std::size_t collected = Arrived("Ulvo", name).size();
            game.Get<app::custom_events::ICustomEventsManager>().ThrowEvent(*type, ContextFor(event, *type));
            game.Run(2);

            for (const Value& receiver : ListOf(event, "_whiteList")) {
                const std::string back_end = TextOf(receiver, "_analyticsName");
                const auto arrived = Arrived(back_end, name);
                ASSERT_EQ(arrived.size(), back_end == "Ulvo" ? collected + 1 : 1) << back_end;
                EXPECT_EQ(arrived.back(), ListOf(event, "_parameters").size()) << back_end;
            }
        }
    }
}

} // namespace
} // namespace game_analytics

// The events description that comes with the game. That its keys are those of the raisers is seen by their own tests.
#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/sudoku/api/campaign.h"
#include "library/analytics/description/config_reader.h"
#include "stand_ins/collector/collector.h"
#include "stand_ins/collector/room.h"
#include "stand_ins/telemetry/apps_flyer.h"
#include "stand_ins/telemetry/firebase.h"
#include "tests/game/played_game.h"

namespace game_analytics {
namespace {

using namespace analytics::description;
using engine::Dictionary;
using engine::List;
using engine::Value;
using game_foundation::custom_events::CustomEventTriggerType;
using Keys = std::vector<std::string>;

// It meets the conditions, and has every key that a parameter names: one trigger may fire several events.
Dictionary ContextFor(const EventsDescription& events, CustomEventTriggerType type) {
    // The first pass gives each key in braces a filler: "{level_type}" has its closing brace at
    // 11, so ten characters from position 1 are taken. Whatever follows the brace is left out.
    Dictionary context;
    for (const EventDescription& event : events)
        for (const ParameterDescription& parameter : event.ParameterDescriptions)
            if (const std::string& text = parameter.ValueExpression; text.starts_with('{'))
                context[text.substr(1, text.find('}') - 1)] = "some";
    // This has to come after the fillers, as these keys need particular values and overwrite
    // "some" where a parameter names them too.
    for (const auto& [key, value] :
         Dictionary{{"success", true}, {"level_type", "campaign"}, {"level_number", 1}, {"is_test_purchase", false}})
        context[key] = value;
    // The same key carries a truth value for a hard purchase and a word for the other triggers, so
    // it cannot be in the fixed list.
    context["result"] = type == CustomEventTriggerType::HardPurchase ? Value(true) : Value("completed");
    return context;
}

// The receiver's own name for the event comes first. Only without one does it matter whether the
// event describes the user, in which case its own name is not used.
std::string NameFor(const EventDescription& event, const WhiteListElementDescription& receiver) {
    if (!receiver.EventDisplayName.empty()) return receiver.EventDisplayName;
    return event.IsUserAttributesEvent ? "UpdateAttributes" : event.Name;
}

// The keys that one back end should get, in the order of the description. A parameter without
// details for this back end goes out under its general name. One with details is dropped if it is
// not sendable, and otherwise takes the name given there, or the general one if that is empty.
Keys KeysFor(const EventDescription& event, const std::string& back_end) {
    Keys keys;
    for (const ParameterDescription& parameter : event.ParameterDescriptions) {
        const auto own = std::ranges::find(parameter.Details, back_end, &ParameterDetailsDescription::AnalyticsName);
        if (own == parameter.Details.end())
            keys.push_back(parameter.DisplayName);
        else if (own->IsSendable)
            keys.push_back(own->DisplayName.empty() ? parameter.DisplayName : own->DisplayName);
    }
    return keys;
}

// Goes down both values together and asks only whether each written key is known. The values
// themselves are not compared, and keys that only the read side has, such as defaults, are
// allowed.
void ExpectNothingPassedOver(const Value& written, const Value& read) {
    if (const auto* const items = written.If<List>())
        for (std::size_t i = 0; i < items->size(); ++i) ExpectNothingPassedOver((*items)[i], read.As<List>().at(i));
    if (!written.IsDictionary()) return;
    for (const auto& [key, value] : written.As<Dictionary>()) {
        const Value* const known = read.As<Dictionary>().Find(key);
        // Has to stop this call, because the pointer is followed on the next line. The callers
        // further up go on with their other keys.
        ASSERT_TRUE(known) << key << " means nothing in " << engine::WriteJson(written);
        ExpectNothingPassedOver(value, *known);
    }
}

struct PackagedEvents : testing::Test {
    // The parameters that each event of this name has brought to the back end.
    std::vector<Keys> Arrived(const std::string& back_end, const std::string& name) {
        // An unknown back end gives an empty list, which then fails the count in the test that
        // asks for it.
        std::vector<Keys> arrived;
        // Adds a list for each event even if it has no parameters, so that the size is the number
        // of events.
        const auto add = [&](const auto& parameters) {
            Keys& keys = arrived.emplace_back();
            for (const auto& [key, value] : parameters) keys.push_back(key);
        };
        const auto add_named = [&](const auto& events) {
            for (const auto& event : events)
                if (event.name == name) add(event.parameters);
        };
        if (back_end == "Firebase") add_named(game.Get<stand_ins::telemetry::Firebase>().events);
        if (back_end == "AppsFlyer") add_named(game.Get<stand_ins::telemetry::AppsFlyer>().events);
        if (back_end == "Ulvo")
            for (const auto& event : collector->Events(name)) add(event.Parameters());
        return arrived;
    }

    // Must be declared before the game, whose start-up function fills it in. Declared after it,
    // the pointer would be initialised to null again.
    std::shared_ptr<stand_ins::collector::Collector> collector;
    PlayedGame game{[this](engine::application::Application& program) {
        using stand_ins::collector::Collector;
        collector = std::make_shared<Collector>(
            stand_ins::collector::SharedSecret(program.services.Get<engine::assets::Assets>()));
        program.services.AddShared(collector);
    }};
    // The text and the descriptions come from the assets of the running game, so both have to stay
    // below it.
    const std::string text =
        game.Get<engine::assets::Assets>().Resource<engine::assets::TextAsset>("Analytics/Events")->text;
    const EventsDescription events = EventsConfigReader("", nullptr).ReadText(text);
};

// The hub passes over these without a word.
TEST_F(PackagedEvents, NoKeyAndNoBackEndIsMisspelt) {
    // The descriptions are written back to a value and put under the key that the file has at its
    // top, so that the two trees can be walked side by side.
    ExpectNothingPassedOver(engine::ReadJson(text), Dictionary{{"_eventDescriptions", engine::ToValue(events)}});
    // Details for a back end that the event is not sent to would have no effect, so each name has
    // to be among the event's receivers.
    for (const EventDescription& event : events)
        for (const ParameterDescription& parameter : event.ParameterDescriptions)
            for (const ParameterDetailsDescription& details : parameter.Details)
                EXPECT_THAT(
                    event.WhiteListElementDescriptions,
                    Contains(testing::Field(&WhiteListElementDescription::AnalyticsName, details.AnalyticsName)))
                    << event.Name;
}

TEST_F(PackagedEvents, EveryTriggerFiresItsEventWithAllParametersAtAllItsBackEnds) {
    ASSERT_FALSE(events.empty());
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().CompleteCurrentLevel(10, 3, 5);
    // Lets the events of this win pass before anything is counted.
    game.Run(5);

    for (const EventDescription& event : events) {
        SCOPED_TRACE(event.Name);
        ASSERT_FALSE(event.TriggerDescriptions.empty() || event.WhiteListElementDescriptions.empty());
        for (const TriggerDescription& trigger : event.TriggerDescriptions) {
            const auto type = engine::ParseEnum<CustomEventTriggerType>(trigger.TriggerType);
            ASSERT_TRUE(type) << trigger.TriggerType;
            game.Get<stand_ins::telemetry::Firebase>().events.clear();
            game.Get<stand_ins::telemetry::AppsFlyer>().events.clear();
            // The collector is not emptied like the other two, so its count may start above zero.
            // The check is therefore for one more than before.
            std::map<std::string, std::size_t> before;
            for (const auto& receiver : event.WhiteListElementDescriptions)
                before[receiver.AnalyticsName] = Arrived(receiver.AnalyticsName, NameFor(event, receiver)).size();
            game.Get<game_foundation::custom_events::ICustomEventsManager>().ThrowEvent(*type,
                                                                                        ContextFor(events, *type));
            // Time for the event to get through to the collector.
            game.Run(2);

            for (const auto& receiver : event.WhiteListElementDescriptions) {
                const std::string& back_end = receiver.AnalyticsName;
                const auto arrived = Arrived(back_end, NameFor(event, receiver));
                // One more and no other number: none means that a condition or a name is wrong,
                // two that the trigger fires twice. It is an ASSERT because back() below needs an
                // element.
                ASSERT_EQ(arrived.size(), before[back_end] + 1) << back_end;
                // The order counts as well as the names.
                EXPECT_EQ(arrived.back(), KeysFor(event, back_end)) << back_end;
            }
        }
    }
    // A function that does not exist is only a warning, and gives an empty value.
    EXPECT_EQ(game.log.Count(engine::LogChannel::Warning, "[AnalyticsServices]"), 0);
}

} // namespace
} // namespace game_analytics

/*
 * Checks how a player's currencies change, convert numbers, stop at their limits and pass through
 * saving and loading. A change to an item raises the profile's Updated, then MementoChanged, which
 * asks for a save, and only then the item's own Updated. The saved form is a dictionary, which the
 * tests read from JSON and compare as JSON.
 */
#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "engine/expressions/expression.h"
#include "game/game_foundation/user_data/user_profile_data_provider.h"

namespace game_foundation::user_data {
namespace {

using core::serialize::DataRepository;
using economy::rewards::RewardModificationReason;
using testing::ElementsAre;

DataRepository Read(std::string_view json) { return DataRepository(engine::ReadJson(json).SharedEntries()); }

UserProfileSettings Settings(std::string_view json) {
    UserProfileSettings settings;
    settings.DeSerialize(Read(json));
    return settings;
}

const UserProfileModificationContext context{RewardModificationReason::Store, "test"};

TEST(Currencies, AreMarkedForSavingBeforeOtherListenersHearOfAChange) {
    UserProfileDataProvider profile;
    std::vector<std::string> heard;
    engine::Subscriptions listeners;
    // Subscribed first and yet heard last: the order comes from the profile and not from the order
    // of subscription.
    listeners += profile.Coins().Updated.Subscribe([&](const UserProfileItemEventArgs<std::int32_t>& change) {
        heard.push_back(std::to_string(change.old_value) + " to " + std::to_string(change.new_value) + " by " +
                        change.modification_context.description);
    });
    listeners += profile.MementoChanged.Subscribe([&](core::serialize::IMementoController& sender) {
        EXPECT_EQ(&sender, &profile);
        heard.push_back("save");
    });
    listeners += profile.Updated.Subscribe([&] { heard.push_back("updated"); });
    profile.Coins().ChangeValue(7, context);
    // Setting the value it already has is still announced and saved, as "7 to 7".
    profile.Coins().SetValue(7, context);
    EXPECT_THAT(heard, ElementsAre("updated", "save", "0 to 7 by test", "updated", "save", "7 to 7 by test"));
}

TEST(Currencies, AreSavedAlthoughAListenerFails) {
    engine::LogCapture log;
    UserProfileDataProvider profile;
    engine::Subscriptions listeners;
    // Updated is raised before MementoChanged, so a listener that throws here could keep the
    // change from being saved.
    listeners += profile.Updated.Subscribe([] { throw engine::StateError("no"); });
    int saves = 0;
    listeners += profile.MementoChanged.Subscribe([&](auto&) { ++saves; });
    profile.Gems().ChangeValue(-7, context);
    EXPECT_EQ(saves, 1);
}

TEST(Currencies, StopAtTheLargestAmount) {
    UserProfileItemInt gems(UserProfileItemType::Gems);
    gems.SetValue(INT32_MAX - 5, context);
    // The sum would pass the limit by 95 and is held there. The same goes for the lower limit
    // below.
    gems.ChangeValue(100, context);
    EXPECT_EQ(gems.Value(), INT32_MAX);
    gems.SetValue(-5, context);
    gems.ChangeValue(INT32_MIN, context);
    EXPECT_EQ(gems.Value(), INT32_MIN);
}

TEST(Currencies, AcceptNumbersOfAnyType) {
    UserProfileItemInt coins(UserProfileItemType::Coins);
    IUserProfileItem& item = coins;
    // Halves go to the even neighbour: 2.5 adds 2 and 3.5 adds 4, which makes 6. The text adds
    // nothing.
    item.ChangeValue(engine::Value(2.5), context);
    item.ChangeValue(engine::Value(3.5f), context);
    item.ChangeValue(engine::Value("100"), context);
    EXPECT_EQ(item.GetIntValue(), 6);
    EXPECT_TRUE(item.IsEnough(engine::Value(std::int64_t(6))));
    EXPECT_FALSE(item.IsEnough(engine::Value(7)));
    EXPECT_THROW(item.SetValue(engine::Value(3e9), context), engine::OverflowError);
    EXPECT_EQ(item.GetIntValue(), 6);
    coins.ChangeValue(3.5, context);
    // An amount that does not fit 32 bits itself is an error and leaves the value alone, whereas a
    // sum that does not fit stops at the limit.
    EXPECT_THROW(coins.ChangeValue(std::int64_t(3'000'000'000), context), engine::OverflowError);
    EXPECT_EQ(coins.Value(), 10);

    UserProfileItemAlphabeticNotation stars(UserProfileItemType::Unknown);
    IUserProfileItem& large = stars;
    large.SetValue(engine::Value(1500), context);
    large.ChangeValue(engine::expressions::Wrapped(formatting::LargeNumber{2, 4}), context);
    // The 4 counts powers of a thousand: 2 * 10^12 + 1500 is 2.0000000015 * 10^12. As an int this
    // stops at the largest one.
    EXPECT_EQ(large.GetAlphabeticNotationValue(), (formatting::LargeNumber{2.0000000015, 4}));
    EXPECT_EQ(large.GetIntValue(), INT32_MAX);
}

TEST(Currencies, AreResetWhenTheCoinsAreBelowZero) {
    UserProfileDataProvider profile;
    int changes = 0;
    const auto listener = profile.Updated.Subscribe([&] { ++changes; });
    const auto amounts = [&] { return engine::WriteJson(profile.GetMemento().GetRawDictionary()); };

    profile.SetMemento(Read(R"({"gold": -10, "cash": 40})"));
    profile.Run();
    // Before the settings arrive, negative coins are left as they are.
    EXPECT_EQ(amounts(), R"({"gold":-10,"cash":40})");
    profile.Initialize(Settings(R"({"items_settings": [{"type": "Gems"}, {"type": "Coins", "default": 50}]})"));
    // The reset takes the gems as well: coins get their default of 50, and gems, which have none,
    // lose their 40.
    EXPECT_EQ(amounts(), R"({"gold":50,"cash":0})");
    EXPECT_TRUE(profile.GetProfileItemSettings(UserProfileItemType::Gems)->is_visible);
    EXPECT_EQ(profile.GetProfileItemSettings(UserProfileItemType::Energy), nullptr);

    profile.SetMemento(Read(R"({"cash": -3})"));
    profile.Stop();
    // Missing coins load as 0, and negative gems alone cause no reset.
    EXPECT_EQ(amounts(), R"({"gold":0,"cash":-3})");
    // Neither loading nor the reset counts as a change for listeners.
    EXPECT_EQ(changes, 0);
}

} // namespace
} // namespace game_foundation::user_data

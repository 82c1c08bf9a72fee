// Conditions over the whole game, as configs write them.
#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "game/app/api/navigation.h"
#include "game/app/api/versions.h"
#include "game/economy/api/booster_configs.h"
#include "game/economy/offers/offers_facade.h"
#include "game/game_foundation/dynamic_properties/dynamic_properties.h"
#include "game/game_foundation/expressions/expressions_evaluator.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/screens/api/game_window.h"
#include "game/sudoku/campaign/campaign.h"
#include "game/window_layer/api/open_windows.h"
#include "tests/game/played_game.h"

namespace game_foundation {
namespace {

using namespace std::string_literals;
using dynamic_properties::IDynamicProperty;
using economy::boosters::BoosterType;
using engine::DateTime;
using engine::LogChannel;
using sudoku::campaign::GameModeType;
using window_layer::WindowType;

// Gives the player the offers "1" and "2" of the group "Daily" and "9" of "Monthly". Those named in `active` are
// running.
void RunOffers(economy::offers::IOffersFacade& offers, const std::string& active) {
    // The text in `active` is spliced in unquoted, so it must be a JSON array. Saved purchases and
    // dates exist for "1" and "2" only. The tests rely on them: the group "Daily" has 4 + 1 = 5
    // purchases, and its latest activation is that of "1", written day first as 20.01.2025.
    offers.SetMemento(core::serialize::DataRepository(engine::ReadJson(R"({"offers_user_data": {
        "offer_user_data_models": [
            {"offer_id": "1", "last_activation_date": "20.01.2025 00:00:00", "purchase_count": 4},
            {"offer_id": "2", "last_activation_date": "10.01.2025 00:00:00", "purchase_count": 1}],
        "active_offer_user_data_models": )" + active + "}}")
                                                          .SharedEntries()));
}

// Plays both the list of open windows and the scenario of the current one. With is_scenario off,
// CurrentScenario() gives null, which stands for a moment without a scenario. Only Shop is open,
// and "buy" is its only registered element.
struct Windows : window_layer::IOpenWindows, window_layer::IBaseWindowScenario {
    std::string CurrentWindowToken() const override { return "Shop"; }
    const IBaseWindowScenario* CurrentScenario() const override { return is_scenario ? this : nullptr; }
    bool IsWindowOpened(WindowType type) const override { return type == WindowType::Shop; }
    bool IsUiElementRegistered(WindowType type, std::string_view element_id) const override {
        return type == WindowType::Shop && element_id == "buy";
    }
    bool is_scenario = true;
};

// A game window that is its own flow controller. The index 11 counts from zero, so
// CampaignOpenedLevelNumber is expected to be 12. No condition may touch the progress controller:
// asking for it throws.
struct LevelOnScreen : screens::IGameWindow, sudoku::campaign::IGameFlowController {
    const IGameFlowController* GameFlowController() const override { return this; }
    sudoku::campaign::GameModeType GameModeType() const override { return mode; }
    std::string LevelId() const override { return "level_012"; }
    int LevelIndex() const override { return 11; }
    int AttemptNumber() const override { return 1; }
    sudoku::level::IGameProgressController& GameProgressController() override { throw engine::StateError("none"); }
    void StartLevel() override {}
    void CompleteLevel(int, int, int) override {}
    sudoku::campaign::GameModeType mode = sudoku::campaign::GameModeType::Campaign;
};

struct Placements : app::navigation::INavigationModuleFacade {
    void SetPlacement(app::navigation::NavigationPlacementType, app::navigation::NavigationPlacementModel) override {}
    std::optional<app::navigation::NavigationPlacementModel> GetPlacement(
        app::navigation::NavigationPlacementType type) const override {
        // With no placement for Unknown, the property is expected to answer "Unknown". For the
        // other types the second text of the model, "MainMenu", is what PlacementSource reports.
        if (type == app::navigation::NavigationPlacementType::Unknown) return std::nullopt;
        return app::navigation::NavigationPlacementModel{"Shop", "MainMenu"};
    }
};

class Conditions : public testing::Test {
protected:
    Conditions() {
        // The date conditions below are worked out from this moment, so changing it changes their
        // expected results.
        game_.SetTime(*DateTime::From(2025, 1, 31, 18, 5, 9, engine::TimeZone::Utc));
        // With a single level in the campaign, the current level is "level_001" and its number 1.
        services_.Get<sudoku::campaign::ICampaignGameModeFacade>().Initialize({.levels = {{.id = "level_001"}}});
    }

    dynamic_properties::IDynamicPropertiesContainer& Container() {
        return services_.Get<dynamic_properties::IDynamicPropertiesContainer>();
    }
    template <class T>
    T Evaluate(const std::string& text, const expressions::ExpressionContextModel& context = {}) {
        return services_.Get<expressions::IExpressionsEvaluator>().Evaluate<T>({text}, context);
    }
    // The result as a text; after a failure the text of the error.
    std::string Result(const std::string& text) {
        // Without this, an error left by an earlier expression would be returned as the result of
        // this one. It also lets a caller count the lines of just the last evaluation.
        log_.Clear();
        std::string result = Evaluate<std::string>(text);
        // A failed evaluation does not throw but returns a default value and logs the reason, so
        // the log is the place to look for it. If there are several such lines, the last one wins.
        for (const engine::LogLine& line : log_.Lines())
            if (line.channel != engine::LogChannel::Plain) result = line.text;
        return result;
    }

    // game_ has to be declared before services_, whose initializer takes a reference out of the
    // running program.
    PlayedGame game_;
    engine::Container& services_ = game_.Program().services;
    engine::LogCapture log_;
};

TEST_F(Conditions, ReadTheStateOfEveryRoom) {
    auto offers = engine::Container::Make<economy::offers::OffersFacade>(services_);
    offers->Initialize({.offer_models = {{.offer_id = "1", .group_id = "Daily"},
                                         {.offer_id = "2", .group_id = "Daily"},
                                         {.offer_id = "9", .group_id = "Monthly"}}});
    RunOffers(*offers, R"([{"offer_id": "1"}])");
    auto& boosters = services_.Get<economy::boosters::IBoosterStorageFacade>();
    boosters.Reset(BoosterType::Hint, {});
    boosters.Add(BoosterType::Hint, 3, {});
    services_.Get<economy::boosters::IBoostersUnlockModuleFacade>().Initialize(
        {.boosters_unlock_data = {{.booster_type = BoosterType::Hint}}});
    Windows windows;
    LevelOnScreen level;
    Placements placements;
    services_.AddExisting(*offers).As<economy::offers::IOffersFacade>();
    services_.AddExisting(windows).As<window_layer::IOpenWindows>();
    services_.AddExisting(level).As<screens::IGameWindow>();
    services_.AddExisting(placements).As<app::navigation::INavigationModuleFacade>();
    services_.Get<user_data::IUserProfileDataProvider>().Coins().Reset(12'345);
    services_.Get<user_data::IUserProfileDataProvider>().Gems().Reset(77);

    // Names are not matched alike everywhere. BoostersCount takes "hint" or the number 1 for Hint
    // and gives 0 for the unknown "Torch", while IsBoosterUnlocked answers False for "hint".
    // UserProfileCount takes "coins" too, and the unknown "Rubies" reads as 0. Surplus dots around
    // the parts of a property are dropped, so [.StringProperty..a.b.] reads as 'a.b'. A version
    // with fewer parts is the smaller one: 3.2.30 is below 3.2.30.0.
    const std::pair<std::string, std::string> cases[]{
        {"AppReviewCompleted", "False"},
        {"AppReviewShownCount", "0"},
        {"CurrentLevelId", "level_001"},
        {"CurrentLevelNumber", "1"},
        {"CampaignOpenedLevelNumber", "12"},
        {"[GameVersion] >= Version('3.2') and [GameVersion] < Version('3.2.30.0')", "True"},
        {"[BoostersCount.hint]", "3"},
        {"[BoostersCount.1]", "3"},
        {"[BoostersCount.Torch]", "0"},
        {"[IsBoosterUnlocked.Hint]", "True"},
        {"[IsBoosterUnlocked.hint]", "False"},
        {"BuildNumber", "1"},
        {"[PlacementSource.PurchasingPlace]", "MainMenu"},
        {"[PlacementSource.Unknown]", "Unknown"},
        {"[PlacementSource.purchasingplace]", ""},
        {"PaymentSystem", "Google Play Store"},
        {"[InstalledGameVersion] = [GameVersion]", "True"},
        {"RegistrationDate", "06/01/2026 10:00:00"},
        {"MusicState + SoundState", "2"},
        {"[CurrentDateTime.ToUtc] = #2025-01-31 18:05:09#", "True"},
        {"SecondsTimeDiff([CurrentDateTime.ToUtc], #2025-01-31#) / 3600 > 18", "True"},
        {"IdfaStatus", "AUTHORIZED"},
        {"ActiveEvents", "none"},
        {"SessionNumber", "1"},
        {"[IsTutorialStepCompleted.core_gameplay]", "False"},
        {"HasCheatMenu", "False"},
        {"[UserProfileCount.coins]", "12345"},
        {"[UserProfileCount.Rubies]", "0"},
        {"[UserProfileCount.Coins,Energy]", "0"},
        {"GameVersion", "3.2.30"},
        {"[CurrentDateTime.ToUtc]", "01/31/2025 18:05:09"},
        {"IsInAppsReady", "False"},
        {"[UserProfileCountString.Coins]", "12.3a"},
        {"[UserProfileCountString.Rubies]", "0"},
        {"[UserProfileCountInt.Coins]", "12345"},
        {"PlatformId", "googleplay"},
        {"[CurrentRegionTwoLettersIsoCode] = '' or [IsFirstTierRegion] or true", "True"},
        {"[IsUiElementRegistered.Shop,buy]", "True"},
        {"[IsUiElementRegistered.Shop,sell]", "False"},
        {"[IsAbTestsActive.new_shop] = ''", "True"},
        {"[IsWindowOpened.Shop] and not [IsWindowOpened.Game]", "True"},
        {"[IsCurrentWindow.Shop]", "True"},
        {"CurrentWindow", "Shop"},
        {"[IsOfferActive.1] and not [IsOfferActive.2] and [IsOfferActive.Any]", "True"},
        {"[IsOfferActive.Any,ExceptDaily]", "False"},
        {"[IsOfferActive.Any,ExceptWeekly,Daily]", "True"},
        {"[LastOfferFromGroupActivationDateTime.ToUtc,Daily] = #2025-01-20#", "True"},
        {"[OfferFromGroupPurchasedCount.Daily] + [OfferPurchasedCount.1]", "9"},
        {"IsPayer", "False"},
        {"[.StringProperty..a.b.] = 'a.b' and [StringProperty.Empty] = ''", "True"},
        {"IsCocosPlayer", "False"},
    };
    // Some results worked out: 18:05:09 is 65109 seconds after midnight, and 65109 / 3600 is about
    // 18.09, just over 18. The purchases of "Daily", 4 + 1, plus the 4 of offer "1" make 9. Only
    // "1" of "Daily" is running, so "Any,ExceptDaily" finds nothing. "Any,ExceptWeekly,Daily" does
    // find it, because a group listed without its own "Except" is not excluded. RegistrationDate
    // does not follow the clock that the fixture sets.
    for (const auto& [text, result] : cases) EXPECT_EQ(Result(text), result) << text;

    // What can't be told fails the whole condition, and the log says why.
    const std::pair<std::string, std::string> failures[]{
        {"[CurrentDateTime.Local] = 1", "Invalid time subgroup: Local"},
        {"[UserProfileCount.Energy] = 0", "there is no value [UserProfileCount.Energy]"},
        {"[IsUiElementRegistered.Shoop,buy]", "Wrong window type 'Shoop'!"},
        {"[IsWindowOpened.shop]", "Wrong window type 'shop'!"},
        {"[IsOfferActive]", "there is no value [IsOfferActive]"},
        {"[LastOfferFromGroupActivationDateTime.ToUtc]", "Invalid property parameters"},
        {"[LastOfferFromGroupActivationDateTime.ToUtc,Weekly]", "there is no value"},
        {"[OfferActivationCount.7]", "Invalid offer id: 7"},
    };
    for (const auto& [text, problem] : failures) {
        // Result() has to run before the count, since it clears the log and then fills it. The
        // count of 1 shows that a failure is reported once, together with the text of its
        // expression. Energy has no value at all, so even comparing it with 0 fails instead of
        // being true.
        EXPECT_THAT(Result(text), testing::HasSubstr(problem));
        EXPECT_EQ(log_.Count(LogChannel::Error, "Can not parse expression " + text + ": "), 1) << text;
    }

    windows.is_scenario = false;
    // The same misspelled name was an error while a scenario was there. Without a scenario the
    // answer is False and the name is not complained about.
    EXPECT_EQ(Result("[IsWindowOpened.shop]"), "False");
    // Outside the campaign mode the number is -1, although the level on screen still has the index
    // 11.
    level.mode = GameModeType::DailySudoku;
    EXPECT_EQ(Result("CampaignOpenedLevelNumber"), "-1");
    // Now "9" of "Monthly" runs as well, so an offer is left after "Daily" is excluded.
    RunOffers(*offers, R"([{"offer_id": "1"}, {"offer_id": "9"}])");
    EXPECT_EQ(Result("[IsOfferActive.Any,ExceptDaily]"), "True");
}

// Statistics and saved conditions count on it.
TEST_F(Conditions, KeepTheOrderOfTheProperties) {
    std::string names;
    for (const IDynamicProperty* const property : Container().Properties()) names += property->Name() + " ";
    // Each name is followed by a space, the last one too. Properties are listed in the order in
    // which they were added, so a new one anywhere but at the end shifts those behind it.
    EXPECT_EQ(names,
              "AppReviewCompleted AppReviewShownCount CurrentLevelId CurrentLevelNumber CampaignOpenedLevelNumber "
              "GameVersion BoostersCount IsBoosterUnlocked BuildNumber PlacementSource PaymentSystem "
              "InstalledGameVersion RegistrationDate MusicState SoundState CurrentDateTime IdfaStatus ActiveEvents "
              "SessionNumber IsTutorialStepCompleted HasCheatMenu UserProfileCount IsInAppsReady "
              "UserProfileCountString UserProfileCountInt PlatformId CurrentRegionTwoLettersIsoCode "
              "IsFirstTierRegion IsUiElementRegistered IsAbTestsActive IsWindowOpened IsCurrentWindow CurrentWindow "
              "IsOfferActive LastOfferFromGroupActivationDateTime OfferFromGroupPurchasedCount OfferPurchasedCount "
              "OfferActivationCount IsPayer StringProperty IsCocosPlayer IsFirstWin IsNumberFirst IsFreeProductTaken ");
}

TEST_F(Conditions, KeepTheFirstPropertyOfAName) {
    analytics::dynamic_properties::GenericDynamicProperty<int> other("SessionNumber", [](auto) { return 99; });
    Container().AddProperty(other);
    // A second property of the same name is refused with an error, not an exception, and the
    // registered one keeps answering: 1, not 99.
    EXPECT_EQ(log_.Count(LogChannel::Error, "Property with name: SessionNumber already exist"), 1);
    EXPECT_EQ(Evaluate<int>("SessionNumber"), 1);
}

TEST_F(Conditions, CallTheFunctionsOfTheGame) {
    // The second part of a large number is a power of 1000: '1.5;3' is 1.5 * 1000^3 = 1500000000,
    // '1;1' plus 500 is 1500 and so above '1.4;1' = 1400, and 2000 * 3000 = 6000000 is '6;2'.
    // RandomInt excludes its upper bound, so RandomInt(1) can only be 0 and RandomInt(5, 6) only
    // 5; a sum of 5 therefore needs RandomInt() to be 0. CompareDates with a single date gives 0,
    // whatever the clock says.
    const std::pair<std::string, std::string> cases[]{
        {"CompareDates('31.12.2024', '01.01.2025')", "-1"},
        {"CompareDates('31.12.2024')", "0"},
        {"Version('1.2') < Version('1.2.0')", "True"},
        {"LargeNumber('1.5;3') = ToLargeNumber('1500000000')", "True"},
        {"LargeNumbersSum(LargeNumber('1;1'), ToLargeNumber(500)) > LargeNumber('1.4;1')", "True"},
        {"LargeNumbersMul(LargeNumber('2;1'), LargeNumber('3;1')) = LargeNumber('6;2')", "True"},
        {"RandomInt(1) + RandomInt(5, 6) + RandomInt()", "5"},
        {"RandomInt(10) < 10", "True"},
    };
    for (const auto& [text, result] : cases) EXPECT_EQ(Result(text), result) << text;
    // Bad arguments fail the evaluation with a message from the function itself. LargeNumbersSum
    // refuses plain numbers, which is why the 500 above goes through ToLargeNumber first.
    const std::pair<std::string, std::string> failures[]{
        {"CompareDates('2024-12-31', '01.01.2025')", "not '2024-12-31'"},
        {"SecondsTimeDiff('31.12.2024', 1)", "takes two dates"},
        {"Version('new')", "'new' is no version"},
        {"LargeNumber('1.5')", "LargeNumber function wrong parameters!"},
        {"LargeNumber('x;3')", "LargeNumber function wrong coefficient!"},
        {"LargeNumber('1;x')", "LargeNumber function wrong magnitude!"},
        {"ToLargeNumber('many')", "ToLargeNumber wrong parameter: 'many'!"},
        {"LargeNumbersSum(1, 2)", "LargeNumbersSum function wrong parameter types!"},
        {"RandomInt(1.5)", "RandomInt takes whole numbers"},
    };
    for (const auto& [text, problem] : failures) EXPECT_THAT(Result(text), testing::HasSubstr(problem)) << text;

    EXPECT_FALSE(Evaluate<bool>("UnknownFunction(1) = 1"));
    // Evaluate() is called directly here, so the log is not cleared and only its last line belongs
    // to this call.
    EXPECT_EQ(log_.Lines().back().text,
              "Can't get custom function with name UnknownFunction as it is not presented in storage.");
}

// The room that asks the player to review the game has such a function.
TEST_F(Conditions, CallTheFunctionsOfOneRoom) {
    expressions::FunctionProvider functions;
    functions.RegisterFunction("review_level", [](auto) { return 7; });
    functions.RegisterFunction("review_level", [](auto) { return 8; });
    functions.RegisterFunction("", [](auto) { return 9; });
    // The repeated name and the empty name are both refused with a warning. The first function
    // stays, so review_level() gives 7.
    EXPECT_EQ(log_.Count(LogChannel::Warning, "Can't register custom function"), 2);
    const expressions::ExpressionsEvaluator evaluator(Container(), functions);
    EXPECT_TRUE(evaluator.Evaluate<bool>({"review_level() = 7 and [SessionNumber] = 1"}));
    // This evaluator shares the game's properties but knows only the functions it was given.
    // RandomInt(1) = 0 would be true in the game's own evaluator; here the function is unknown and
    // the result falls back to false.
    EXPECT_FALSE(evaluator.Evaluate<bool>({"RandomInt(1) = 0"}));
}

TEST_F(Conditions, AcceptValuesFromTheCaller) {
    const expressions::ExpressionContextModel context{{"chest_rating", 3}, {"name", "Ann"}};
    EXPECT_EQ(Evaluate<int>("{chest_rating} * 2", context), 6);
    // Values are filled in even between quotes. A brace that is never closed ends the expression
    // without an error: what is left compares 1 with 3 - 2.
    EXPECT_TRUE(Evaluate<bool>("'{name}' = 'Ann' and 1 = {chest_rating} - 2{never closed", context));
    EXPECT_TRUE(log_.Lines().empty());
    // Without a context the placeholder has no value, so the result is the default 0 and the log
    // names the missing key.
    EXPECT_EQ(Evaluate<int>("{chest_rating} * 2"), 0);
    EXPECT_EQ(
        log_.Count(LogChannel::Error, "Can not parse expression {chest_rating} * 2: Not found context chest_rating"),
        1);
}

TEST_F(Conditions, GiveTheTypeThatIsAskedFor) {
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
    EXPECT_EQ(Evaluate<int>("2.5"), 2);
    EXPECT_EQ(Evaluate<int>("3.5"), 4);
    EXPECT_EQ(Evaluate<float>("'0.25'"), 0.25f);
    EXPECT_TRUE(Evaluate<bool>("'true'"));
    EXPECT_EQ(Evaluate<BoosterType>("'MagicEye'"), BoosterType::MagicEye);
    EXPECT_EQ(Evaluate<engine::Version>("GameVersion"), engine::Version::Parse("3.2.30"));
    EXPECT_TRUE(log_.Lines().empty());

    // 3000000000 is above the largest int, 2147483647, so the result is 0 and an error instead of
    // a wrapped number.
    EXPECT_EQ(Evaluate<int>("3000000000"), 0);
    EXPECT_EQ(Evaluate<BoosterType>("'magiceye'"), BoosterType::None);
    // The expressions themselves were fine and only the conversion failed, hence "evaluate" here
    // and "parse" in the messages below. Enumeration names are matched by exact case, so
    // 'magiceye' falls back to None.
    EXPECT_EQ(log_.Count(LogChannel::Error, "Can not evaluate expression "), 2);
    EXPECT_FALSE(Evaluate<bool>(""));
    EXPECT_EQ(log_.Count(LogChannel::Error, "Can not parse expression : Expression is empty!"), 1);
    EXPECT_FALSE(Evaluate<bool>("[SessionNumber] > and 3"));
    // Characters are counted from 1: [SessionNumber] takes 15, then come a space, ">" and a space,
    // so "and" starts at 19.
    EXPECT_EQ(log_.Count(LogChannel::Error,
                         "Can not parse expression [SessionNumber] > and 3: expected a value at character 19"),
              1);
}

TEST_F(Conditions, KeepWholeNumbersWhole) {
    // Division does not cut to a whole number: 7 / 2 is 3.5. The product 100000 * 100000 =
    // 10000000000 does not fit 32 bits, so whole numbers have to be computed in 64. In the third
    // case -6 + 3 gives -3.
    const std::pair<const char*, engine::Value> cases[] = {
        {"5", 5},         {"5.0", 5.0},   {"-2 * 3 + 7 % 4", -3},
        {"2 + 3.0", 5.0}, {"7 / 2", 3.5}, {"100000 * 100000", std::int64_t(10'000'000'000)}};
    for (const auto& [text, result] : cases) EXPECT_EQ(Evaluate<engine::Value>(text), result) << text;
}

} // namespace
} // namespace game_foundation

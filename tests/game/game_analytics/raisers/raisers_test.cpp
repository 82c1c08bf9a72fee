/*
 * Plays a whole game with a listener on its event bus, provokes the sources the raisers watch, and
 * compares the raised events as JSON text, key order included. Sources are reached through the
 * game's services, or internal events are thrown on the bus by hand. `Take` removes what it
 * returns, so each check covers only what came since the last one of that type. The raisers can be
 * stopped and run again, which the tests use to see what they miss or catch up on.
 */
#include "engine/device/device.h"
#include "game/app/api/app_review.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/startup.h"
#include "game/game_analytics/raisers/specific_events_manager.h"
#include "game/sudoku/api/statistics.h"
#include "library/server/http/connectivity/observers.h"
#include "tests/game/game_analytics/raisers/heard_events.h"

namespace game_analytics::raisers {
namespace {

using economy::boosters::BoosterType;
using economy::rewards::RewardModificationReason;
using engine::Dictionary;
using engine::application::Application;
using game_foundation::user_data::UserProfileItemType;
using testing::ElementsAre;
using testing::StartsWith;

// A source that exists from the start but announces later that it can be used.
struct Latecomer {
    engine::Event<> Ready;
    engine::Event<int> Scored;
};

// Raises once at its start. The `false` says that the source is not ready yet, so the subscription
// to `Scored` is made only when `Ready` comes, and earlier scores are lost.
void LateRaiser(EventRaiser& raiser, Latecomer& source) {
    raiser.Raise({{"score", 0}});
    raiser.WhenReady(false, source.Ready,
                     [&] { raiser.On(source.Scored, [&](int score) { raiser.Raise({{"score", score}}); }); });
}

TEST(Raisers, CanBeAddedByAnotherRoomAndWaitForTheirSource) {
    OverheardGame game([](Application& program) {
        program.services.Add<Latecomer>();
        AddRaiser(program.services, Trigger::Undefined, LateRaiser);
    });
    auto& source = game.Get<Latecomer>();
    // Comes before `Ready`, so nobody hears this score.
    source.Scored.Raise(1);
    source.Ready.Raise();
    // A second `Ready` must not subscribe again, or the score 2 would be reported twice.
    source.Ready.Raise();
    source.Scored.Raise(2);
    // Stopping also ends the subscription made inside the `Ready` callback, so the score 3 goes
    // unreported.
    game.Get<SpecificEventsManager>().Stop();
    source.Scored.Raise(3);
    EXPECT_THAT(game.Take(Trigger::Undefined), ElementsAre(R"({"score":0})", R"({"score":2})"));
}

TEST(Raisers, ReportTheStartOnceEvenWhenARetrySucceeds) {
    // Declared before the game because the start-up entry keeps a reference to it for every start.
    bool fails = false;
    OverheardGame game([&](Application& program) {
        app::startup::AddEntry(program.services, app::startup::Entry::TimeModuleInit, [&] {
            // The exchange clears the flag as it reads it, so the command throws on one attempt
            // and the retry goes through.
            if (std::exchange(fails, false)) throw engine::StateError("no clock");
        });
    });
    EXPECT_THAT(game.Take(Trigger::AppLoaded), ElementsAre(StartsWith(R"({"success":true,"error":"","duration":)")));

    // The first start has already passed with the flag down. It is raised only for the second
    // start, whose errors are announced before they can be logged.
    fails = true;
    game.ExpectError("no clock");
    game.ExpectError("failed: TimeModuleInitCommand");
    game.Start(PlayedGame::StartUp::Watch);
    game.Run(3);
    game.TapOn("Error/Retry");
    game.FinishStartUp();
    // The retry ends well, yet the single event of this start is the failure. A second one for the
    // success would break the match.
    EXPECT_THAT(game.Take(Trigger::AppLoaded),
                ElementsAre(StartsWith(R"({"success":false,"error":"Error during TimeModuleInitCommand execution")")));
}

TEST(Raisers, ReportBothAnswersToTheReviewPrompt) {
    OverheardGame game;
    auto& review = game.Get<app::app_review::IAppReviewFacade>();
    // The 3 given here does not reach the event: a postponed review is reported as canceled with a
    // star count of 0.
    review.ShowLater(3);
    review.Completed.Raise(4);
    EXPECT_THAT(game.Take(Trigger::AppReview),
                ElementsAre(R"({"result":"canceled","star_count":0})", R"({"result":"continue","star_count":4})"));
}

TEST(Raisers, ReportEveryChangeOfCurrenciesAndBoosters) {
    OverheardGame game;
    auto& wallet = game.Get<game_foundation::user_data::IUserProfileDataProvider>();
    auto& boosters = game.Get<economy::boosters::IBoosterStorageFacade>();
    wallet.Coins().SetValue(100, {});
    wallet.Gems().SetValue(5, {});
    boosters.Reset(BoosterType::MagicLamp, {});
    // The balances set above are only the starting point, 100 coins, 5 gems and no lamps, and
    // their events must not mix with those of the changes below.
    game.Forget();

    // One expense gives three events, and their order is part of the check: 100 - 30 leaves 70 for
    // both the currency event and the purchase event.
    wallet.Coins().ChangeValue(-30, {RewardModificationReason::Shop, "lamp"});
    EXPECT_THAT(game.Types(),
                ElementsAre(Trigger::CurrencyChanged, Trigger::SoftPurchases, Trigger::UserProfileCoinsChanged));
    wallet.Coins().ChangeValue(8, {RewardModificationReason::InteractiveHistory, ""});
    // A change by 0 is still reported. It counts as an expense, and so it also appears among the
    // soft purchases with 0 spent.
    wallet.Gems().ChangeValue(0, {});
    boosters.Add(BoosterType::MagicLamp, 2, {RewardModificationReason::Store, "pack"});
    // `InteractiveHistory` is the one reason here that is reported under another name, and an
    // empty reason becomes "Unknown". Boosters go through the same event with a "Boost_" currency
    // in lower case.
    EXPECT_THAT(game.Take(Trigger::CurrencyChanged),
                ElementsAre(R"({"balance":"expense","amount":30,"balance_before":100,"balance_after":70,)"
                            R"("currency":"Coins","type":"Shop","name":"lamp"})",
                            R"({"balance":"income","amount":8,"balance_before":70,"balance_after":78,)"
                            R"("currency":"Coins","type":"bought_item_in_story","name":""})",
                            R"({"balance":"expense","amount":0,"balance_before":5,"balance_after":5,)"
                            R"("currency":"Gems","type":"Unknown","name":""})",
                            R"({"balance":"income","amount":2,"balance_before":0,"balance_after":2,)"
                            R"("currency":"Boost_magiclamp","type":"Store","name":"pack"})"));
    EXPECT_THAT(game.Take(Trigger::SoftPurchases),
                ElementsAre(R"({"name":"Shop","currency":"Coins","currency_spent":30,"currency_after":70})",
                            R"({"name":"Unknown","currency":"Gems","currency_spent":0,"currency_after":5})"));
    // Two coin changes give two events without parameters, and the gem and booster changes add
    // none.
    EXPECT_THAT(game.Take(Trigger::UserProfileCoinsChanged), ElementsAre("{}", "{}"));
}

TEST(Raisers, TurnALevelsStatisticsIntoFlatParameters) {
    using namespace sudoku::level;
    // Fields left out keep their defaults, which is where the `pause_used` of false in the end
    // event comes from. `total_time` becomes `level_time`, while `played_time` becomes `duration`.
    const auto level = std::make_shared<GameStatisticsDataModel>(GameStatisticsDataModel{
        .level_id = "meadow",
        .level_number = 14,
        .game_mode_type = sudoku::campaign::GameModeType::DailySudoku,
        .attempt_number = 2,
        .game_start_type = GameStartType::Continue,
        .game_result_type = GameResultType::Quit,
        .boosters_on_start = {{BoosterType::Hint, 2}, {BoosterType::CellCheck, 3}},
        .boosters_on_end = {{BoosterType::CellCheck, 3}},
        .boosters_used = {{BoosterType::Hint, 2}},
        .user_profile_items_on_start = {{UserProfileItemType::Coins, 50}, {UserProfileItemType::Gems, 7}},
        .user_profile_items_on_end = {{UserProfileItemType::Coins, 20}, {UserProfileItemType::Gems, 8}},
        .total_time = 300,
        .played_time = 45,
        .is_color = true,
        .actions_undo_count = 4,
        .draft_numbers_set_count = 9,
        .stars = 1,
        .score = 680});
    OverheardGame game;
    // Both events carry the same object under "Data". The start event takes only the state at the
    // start from it, although the values for the end are already filled in.
    game.Bus().ThrowEvent(Trigger::LevelStartedInternal, {{"Data", level}});
    game.Bus().ThrowEvent(Trigger::LevelEndedInternal, {{"Data", level}});

    // The part common to both events. Booster maps turn into lists in the fixed order of
    // `boost_types`, with 0 for a missing booster: Hint 2 and CellCheck 3 give "2, 0, 0, 3, 0".
    const std::string which = R"({"level_type":"dailysudoku","level_id":"meadow","level_number":14,)"
                              R"("attempt_number":2,"level_time":300,"status":"continue","is_color":"True",)",
                      boosters = R"("boost_types":"Hint, MagicLamp, QuickPick, CellCheck, MagicEye",)"
                                 R"("boost_balance":"2, 0, 0, 3, 0",)";
    EXPECT_THAT(game.Take(Trigger::LevelStarted),
                ElementsAre(which + boosters + R"("coins_balance":50,"gems_balance":7})"));
    EXPECT_THAT(game.Take(Trigger::LevelEnded),
                ElementsAre(which +
                            R"("duration":45,"pause_used":false,"step_back":4,"toggle_number":9,"stars":1,)"
                            R"("score":680,"result":"quit",)" +
                            boosters +
                            R"("boost_balance_after":"0, 0, 0, 3, 0","boost_used":"2, 0, 0, 0, 0",)"
                            R"("coins_balance":50,"gems_balance":7,"coins_balance_after":20,"gems_balance_after":8})"));
}

TEST(Raisers, RelayOrDropInternalEvents) {
    using enum Trigger;
    // Each row throws `source` with the JSON `parameters`, or with none for `nullptr`, and expects
    // exactly `raised` under `target`. An empty list means that the event is dropped. The rows
    // show extra keys being cut, keys put in a fixed order, a number turned into text, a null name
    // becoming empty, and a dialog event passed on even without parameters.
    const struct {
        Trigger source;
        const char* parameters;
        Trigger target;
        std::vector<std::string> raised;
    } cases[]{
        {TutorialStepCompletedInternal,
         R"({"step":3,"name":null})",
         TutorialGraphStepCompleted,
         {R"({"name":"","step_id":"3"})"}},
        {LootboxOpenedInternal,
         R"({"name":"oak","reason":"free","count":2,"more":1})",
         LootboxOpened,
         {R"({"count":2,"reason":"free","name":"oak"})"}},
        {LootboxOpenedInternal, R"({"name":"oak","count":2})", LootboxOpened, {}},
        {DialogEventInternal,
         R"({"result":"cancel","name":"ask"})",
         DialogEvent,
         {R"({"result":"cancel","name":"ask"})"}},
        {DialogEventInternal, nullptr, DialogEvent, {"null"}},
        {ButtonPressedInternal,
         R"({"Level":4,"Name":"Skip","more":1})",
         ButtonPressed,
         {R"({"Name":"Skip","Level":4})"}},
        {ButtonPressedInternal, R"({"Level":4})", ButtonPressed, {}},
        {LevelStartedInternal, nullptr, LevelStarted, {}},
        {LevelEndedInternal, R"({"Data":1})", LevelEnded, {}},
    };
    OverheardGame game;
    // These drops are logged as errors and have to be announced. The lootbox event without a
    // reason is dropped too, but has no entry here.
    for (const std::string dropped : {"ButtonPressed", "LevelStarted", "LevelEnded"})
        game.ExpectError(dropped + "Internal is dropped");
    for (const auto& [source, parameters, target, raised] : cases) {
        parameters ? game.Bus().ThrowEvent(source, engine::ReadJson(parameters).As<Dictionary>())
                   : game.Bus().ThrowEvent(source);
        // Taking the target also clears it for the next row, since several rows share one.
        EXPECT_EQ(game.Take(target), raised) << engine::ToText(source);
    }
}

// Takes for granted that the game has a network observer, as the pointer is not checked.
server::http::INetworkObserver& NetworkOf(PlayedGame& game) {
    return *app::library_modules::NetworkObserver(game.Get<app::library_modules::IMasterModuleController>());
}

TEST(Raisers, ReportProblemsWithTheConnection) {
    OverheardGame game;
    engine::device::SetReachability(engine::device::Reachability::None);
    game.Run(3);
    EXPECT_THAT(game.Take(Trigger::NetworkConnectionProblem),
                ElementsAre(R"({"current_connection_type":"disconnected","reason_connection_problem":"internet",)"
                            R"("url":"","connection_type":"internet","subtype_error":"internet","response_code":0,)"
                            R"("server_response_code":0,"error":"disabled_network","type_request":""})"));

    // The two codes are separate values, and the keys come out in the raiser's order, not in that
    // of the fields here.
    NetworkOf(game).ServerProblemReceive.Raise(
        {.error = "busy", .response_code = 503, .server_response_code = 2, .url = "/time", .type_request = "time"});
    EXPECT_THAT(game.Take(Trigger::ServerProblem),
                ElementsAre(R"({"url":"/time","response_code":503,"server_response_code":2,"error":"busy",)"
                            R"("type_request":"time"})"));
}

// A problem that begins while the raisers are stopped is still reported after they run again, and
// only once although two more failures follow. If it ends first, the next single failure raises
// nothing.
TEST(Raisers, ReportAnEarlierConnectionProblemOnceUnlessItEndsFirst) {
    OverheardGame game;
    auto& problem = NetworkOf(game).ServerConnectionProblem();
    for (const bool ends_first : {false, true}) {
        // Stopped first, so that the failure happens with no raiser listening.
        game.Get<SpecificEventsManager>().Stop();
        problem.ReportCertainFailure({});
        game.Get<SpecificEventsManager>().Run();
        if (ends_first) problem.ReportSuccess();
        problem.ReportFailure({});
        if (!ends_first) problem.ReportFailure({});
        EXPECT_EQ(game.Take(Trigger::NetworkConnectionProblem).size(), ends_first ? 0u : 1u);
        // Ends the problem, so that the next round does not begin with one already going on.
        problem.ReportSuccess();
    }
}

} // namespace
} // namespace game_analytics::raisers

#include "game/app/api/app_review.h"
#include "game/app/api/sessions.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/screens/api/app_review.h"
#include "game/sudoku/api/campaign.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "stand_ins/store/in_app_review.h"
#include "tests/game/customer.h"
#include "tests/game/logged_in.h"

namespace screens::review {
namespace {

using game_foundation::custom_events::CustomEventTriggerType;
using testing::ElementsAre;

// The menu asks a player who has come far, in his third session.
struct ReviewWindows : testing::Test {
    ReviewWindows() {
        game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(30);
        SkipPresent(game);
        SkipLoginReminder(game);
        for (int more = 0; more < 2; ++more) game.Get<app::sessions::ISessionNumberStorage>().IncSessionNumber();
        listening += review.Completed.Subscribe([this](int stars) { ratings.push_back(stars); });
        listening += game.Get<game_foundation::custom_events::ICustomEventsManager>().CustomEvent.Subscribe(
            [this](const auto& event, auto&) { reports += event.event_type == CustomEventTriggerType::AppReview; });
        game.TapOn("StartGame/Play");
        ExpectWindow(game, "AppReview");
    }

    PlayedGame game;
    app::app_review::IAppReviewFacade& review = game.Get<app::app_review::IAppReviewFacade>();
    stand_ins::store::InAppReview& store = game.Get<stand_ins::store::InAppReview>();
    std::vector<int> ratings;
    int reports = 0;
    engine::Subscriptions listening;
};

TEST_F(ReviewWindows, ThreeStarsLeadToTheHelpDeskAndNotToTheStore) {
    game.TapOn("AppReview/Feedback");
    EXPECT_TRUE(game.Sees("AppReview/Face5"));
    game.TapOn("AppReview/Star3");
    EXPECT_TRUE(game.Sees("AppReview/Star3/Lit") && !game.Sees("AppReview/Star4/Lit"));
    game.TapOn("AppReview/Feedback");
    ExpectWindow(game, "AppReviewNegative");
    EXPECT_TRUE(game.Sees("AppReviewNegative/Face3"));
    game.TapOn("AppReviewNegative/Support");
    EXPECT_TRUE(game.RunUntil([&] { return game.Sees("StandInPanel"); }, 2));
    game.PressBack();
    game.Run(1);
    EXPECT_EQ(game.TopWindow(), "AppReviewNegative");
    game.PressBack();
    EXPECT_EQ(game.TopScenario(), "MainMenu");
    EXPECT_THAT(ratings, ElementsAre(3));
    EXPECT_EQ(std::pair(store.launches, reports), std::pair(0, 1));
}

TEST_F(ReviewWindows, AFingerThatSlidesToTheFifthStarLeadsToTheStoreAndOneThankYou) {
    game.Drag(game.PlaceOf(*game.Find("AppReview/Star1")), game.PlaceOf(*game.Find("AppReview/Star5")));
    game.TapOn("AppReview/Rate");
    ASSERT_TRUE(game.RunUntil([&] { return !ratings.empty(); }));
    EXPECT_THAT(ratings, ElementsAre(5));
    EXPECT_EQ(std::pair(store.launches, reports), std::pair(1, 1));
    // The store tells it again while the window closes.
    review.Completed.Raise(5);
    ExpectWindow(game, "AppReviewPositive");
    game.TapOn("AppReviewPositive/Continue");
    EXPECT_EQ(game.TopScenario(), "MainMenu");
}

TEST_F(ReviewWindows, AReviewThatFailsIsThankedForAllTheSame) {
    store.behaviour.launch_error = "no store";
    game.ExpectError("no store");
    game.TapOn("AppReview/Star5");
    game.TapOn("AppReview/Rate");
    ExpectWindow(game, "AppReviewPositive");
}

TEST_F(ReviewWindows, FeedbackIsTakenWithoutAnErrorWhenTheStoreWasJustAsked) {
    game.TapOn("AppReview/Star3");
    review.ShowLater(30);
    game.TapOn("AppReview/Feedback");
    ExpectWindow(game, "AppReviewNegative");
}

TEST_F(ReviewWindows, TheThankYouCanWaitInTheQueueOfPopups) {
    game.TapOn("AppReview/Close");
    game.Settle();
    ui_framework::navigation::NavigationManager::Current().AddScenario(
        "AppReview", AppReviewWindowScenarioModel{.self_acting_scenario = true});
    game.TapOn("AppReview/Star5");
    game.TapOn("AppReview/Rate");
    ExpectWindow(game, "AppReviewPositive");
    game.TapOn("AppReviewPositive/Continue");
    EXPECT_EQ(game.TopScenario(), "MainMenu");
}

TEST_F(ReviewWindows, WhoClosesTheQuestionIsAskedLater) {
    game.TapOn("AppReview/Close");
    EXPECT_EQ(game.TopScenario(), "MainMenu");
    EXPECT_FALSE(review.CanRunReviewFlow());
    EXPECT_TRUE(ratings.empty());
    EXPECT_EQ(reports, 1);
}

} // namespace
} // namespace screens::review

/*
 * Plays the request for a store review through a whole game: which rule refuses it, when it may
 * come back, and how the store's answers reach subscribers. The tests share one fixture, whose
 * game starts with a fixed choice of strategy. Three of them hand the facade a config of their own
 * before asking anything, and one relies on the config that the game brings along. The last test
 * goes past the facade and runs the strategies directly.
 */
#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "game/app/app_review/app_review_facade.h"
#include "game/sudoku/api/campaign.h"
#include "stand_ins/store/in_app_review.h"
#include "tests/game/played_game.h"

namespace app::app_review {
namespace {

using testing::ElementsAre;

struct AppReview : testing::Test {
    // With 2000 the choice falls on the strategy that works through InAppReview, while the 1900 in
    // the last test yields one that opens a store address.
    static void WithEnoughMemory(engine::application::Application& program) {
        program.services.AddShared<AppReviewStrategy>(
            ChooseStrategy(2000, program.services.Get<stand_ins::store::InAppReview>()));
    }
    // Looks the facade up at each call, so a test can close and start the game without keeping a
    // reference from the earlier run.
    AppReviewFacade& Review() { return game.Get<AppReviewFacade>(); }
    PlayedGame game{WithEnoughMemory};
};

AppReviewConfigModel ReviewRules(bool is_active, const char* common, const char* non_forcing, const char* forcing,
                                 int forcing_counter) {
    return {.is_active = is_active,
            .common_condition = {common},
            .condition_for_non_forcing = {non_forcing},
            .condition_for_forcing = {forcing},
            .forcing_counter = forcing_counter};
}

// Each case satisfies the rules checked before the one it breaks, so the table also fixes their
// order. In the third the forcing condition holds but the counter is 0; in the fourth the counter
// is 1 but the condition fails.
TEST_F(AppReview, TheFirstRuleThatFailsIsLogged) {
    const std::pair<AppReviewConfigModel, const char*> cases[]{
        {ReviewRules(false, "true", "true", "true", 1), "feature is deactivated!"},
        {ReviewRules(true, "false", "true", "true", 1), "invalid common condition!"},
        {ReviewRules(true, "true", "false", "true", 0), "forcing is not available!"},
        {ReviewRules(true, "true", "false", "false", 1), "invalid forcing and non forcing conditions!"}};
    for (const auto& [config, reason] : cases) {
        game.ExpectError(reason);
        Review().Initialize(config);
        Review().RunReviewFlow(1, 5);
    }
    game.ExpectError("AppReviewFacade is stopped!");
    Review().Stop();
    Review().CompleteReviewWithoutStore(1, 2);
    EXPECT_EQ(Review().AppReviewShownCount(), 0);
}

// With the non-forcing condition false, only forcing can allow the question, and a single
// ShowLater uses that up. The later level 40 does not lower MaxLevel from 55, but it still counts
// as a showing.
TEST_F(AppReview, TheServerCanForceOneMoreQuestion) {
    Review().Initialize(ReviewRules(true, "true", "false", "true", 2));
    EXPECT_TRUE(Review().CanRunReviewFlow());
    Review().ShowLater(55);
    EXPECT_FALSE(Review().CanRunReviewFlow());
    Review().ShowLater(40);
    EXPECT_EQ(Review().MaxLevel(), 55);
    EXPECT_EQ(Review().AppReviewShownCount(), 2);
}

TEST_F(AppReview, ThePackagedConfigAsksReturningPlayersAndNotAgainSoon) {
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(30);
    EXPECT_FALSE(Review().CanRunReviewFlow());
    for (int i = 0; i < 2; ++i) {
        game.Close();
        game.Start();
    }
    // Only the two restarts lie between the refusal above and this consent, as the level is not
    // set again.
    EXPECT_TRUE(Review().CanRunReviewFlow());
    Review().ShowLater(30);
    EXPECT_FALSE(Review().CanRunReviewFlow());
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(60);
    Review().CompleteReviewWithoutStore(60, 2);
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(200);
    EXPECT_FALSE(Review().CanRunReviewFlow());
}

TEST_F(AppReview, TheStoreAnswersEveryRequest) {
    Review().Initialize({.is_active = true, .common_condition = {"true"}, .condition_for_non_forcing = {"true"}});
    std::vector<std::string> ends;
    const auto completed = Review().Completed.Subscribe([&](int stars) { ends.push_back(std::to_string(stars)); });
    const auto failed = Review().Failed.Subscribe([&](const std::string& error) { ends.push_back(error); });
    auto& store = game.Get<stand_ins::store::InAppReview>();
    game.ExpectError("App review failed. Error: ");
    // The first round fails at the request and never launches, the second fails at the launch, and
    // the third succeeds, hence two launches in three rounds.
    for (const auto& [request_error, launch_error] : {std::pair("NoStore", ""), {"", "NoDialog"}, {"", ""}}) {
        EXPECT_FALSE(Review().AppReviewCompleted());
        store.behaviour.request_error = request_error;
        store.behaviour.launch_error = launch_error;
        Review().RunReviewFlow(1, 4);
        // A second call while the first is under way starts no second flow, but its 5 stars
        // replace the 4.
        Review().RunReviewFlow(1, 5);
        game.Run(0.5f);
    }
    EXPECT_THAT(ends, ElementsAre("NoStore", "NoDialog", "5"));
    EXPECT_EQ(store.launches, 2);
    EXPECT_TRUE(Review().AppReviewCompleted());
}

TEST_F(AppReview, EachKindOfDeviceHasItsOwnWayToTheStore) {
    const auto story_of = [](AppReviewStrategy&& strategy) {
        std::vector<std::string> story;
        engine::device::SetAddressCatcher(
            [&](const std::string& address) { return !story.emplace_back(address).empty(); });
        const auto completed = strategy.Completed.Subscribe([&] { story.push_back("completed"); });
        strategy.RunReviewFlow();
        return story;
    };
    using testing::EndsWith;
    EXPECT_THAT(story_of(std::move(*ChooseStrategy(1900, game.Get<stand_ins::store::InAppReview>()))),
                ElementsAre(EndsWith("?id=com.plumtile.numbergrove"), "completed"));
    EXPECT_THAT(story_of(DefaultAppReviewStrategy()), ElementsAre("completed"));
    // True from the callback ends the matter without an address; false falls back to the store
    // page built from the number.
    EXPECT_THAT(story_of(IOSAppReviewStrategy([] { return true; }, 42)), ElementsAre());
    EXPECT_THAT(story_of(IOSAppReviewStrategy([] { return false; }, 42)), ElementsAre(EndsWith("/id42")));
}

} // namespace
} // namespace app::app_review

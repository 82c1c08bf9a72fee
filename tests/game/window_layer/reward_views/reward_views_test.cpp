/*
 * Checks how rewards are presented: the text of an amount, the key of a description, the template
 * for a kind of reward, and the preview that a bubble opens. The bubble is given its place and its
 * holder first, and may then be limited by a rectangle. On each showing it switches on the one
 * preview loader whose orientation suits its place.
 */
#include "game/game_foundation/formatting/time_formatter.h"
#include "game/window_layer/reward_views/reward_bubble.h"
#include "game/window_layer/reward_views/reward_templates.h"
#include "game/window_layer/reward_views/reward_utils.h"
#include "tests/game/window_layer/views_page.h"

namespace window_layer::reward_views {
namespace {

using namespace economy::rewards;
using app::localization::ILocalizationModuleFacade;
using RewardViews = ViewsPage;

TEST_F(RewardViews, AnAmountIsShownAsANumberATimeOrAName) {
    const auto text = [&](const IRewardVisualDataModel& visual) {
        return RewardUtils::GetRewardAmountText(visual, Get<ILocalizationModuleFacade>());
    };
    // The prefix comes first and the thousands are set apart by a narrow space. The false flag
    // makes the amount a plain number.
    EXPECT_EQ(text({"coins", "", 12345, {{"", "x", false}}}), "x12<space=0.1em>345");
    // With the flag set the amount is a time in minutes: 90 is shown as an hour and a half.
    EXPECT_EQ(text({"energy", "", 90, {{"", "+", true}}}),
              "+" + game_foundation::formatting::TimeFormatter::ToItemTimeString(engine::TimeSpan::Hours(1.5)));
    // Without a prefix entry the translated title stands in for the amount, and without a title
    // the text is empty.
    EXPECT_EQ(text({"chest", "Gallery/Title", 1}), "Gallery");
    EXPECT_EQ(text({"avatar", "", 1}), "");
}

TEST(RewardDescriptions, AreMissingForARewardWithoutAText) {
    PlayedGame game;
    const auto key_of = [&](std::string id) {
        return RewardUtils::GetRewardDescriptionKeyOrNull(game.Get<IRewardDependenciesManager>(), {"", id, 1});
    };
    EXPECT_EQ(key_of("profile.coins"), "Rewards/Coins");
    // No key at all, so a caller can tell a missing description from one it should translate.
    EXPECT_EQ(key_of("moonlight"), std::nullopt);
}

TEST(RewardTemplates, AMissingTemplateIsAnError) {
    const auto coins = std::make_shared<engine::scene::Template>(nullptr);
    RewardTemplateProvider rewards;
    // The first of two entries with the same name wins. Names are matched with their case, and a
    // null template is refused like a missing one.
    rewards.templates = {{"coins", coins}, {"coins", nullptr}, {"gems", nullptr}};
    EXPECT_EQ(rewards.GetRewardTemplate("coins"), coins);
    EXPECT_THROW(rewards.GetRewardTemplate("Coins"), engine::ArgumentError);
    EXPECT_THROW(rewards.GetRewardTemplate("gems"), engine::ArgumentError);

    OfferMainRewardTemplatesProvider offers;
    offers.templates = {{"small", nullptr}};
    // Unlike the provider above, this one hands out a listed null; only a name that is not listed
    // throws.
    EXPECT_EQ(offers.GetTemplate("small"), nullptr);
    EXPECT_THROW(offers.GetTemplate("large"), engine::KeyError);
}

TEST_F(RewardViews, ThePlaceOfABubbleDecidesToWhichSideItsPreviewOpens) {
    using enum RewardPreviewOrientation;
    using engine::ui::RectTransform;
    auto &area = World().New("Area").Add<RectTransform>(), &place = World().New("Bubble").Add<RectTransform>();
    RewardBubbleViewModel bubble(
        {Get<ILocalizationModuleFacade>(), Get<IRewardDependenciesManager>(), Get<economy::chests::IChestsManager>()},
        {}, nullptr, nullptr, "");
    bubble.SetPreviewBindTransform(place);
    bubble.SetRewardsPreviewHolder(area);
    // The first holder is kept, so this second call changes nothing, as the check of a loader
    // below shows.
    bubble.SetRewardsPreviewHolder(place);
    const auto loaders = bubble.RewardsPreviewLoaderModels();
    EXPECT_EQ(loaders.at(5)->rewards_preview_model->rewards_preview_holder.Get(), &area);

    // Shows the preview at a place and returns the orientations of the loaders that are switched
    // on. Each one is closed again, so the next call starts with all of them off; the sign of y
    // chooses between hiding and cancelling, so both ways of closing are covered.
    const auto opened = [&](engine::Vector2 at) {
        place.GetObject().SetPosition(at);
        bubble.OnShowPreview();
        std::vector<RewardPreviewOrientation> open;
        for (const auto& loader : loaders) {
            const RewardsPreviewViewModel& preview = *loader->rewards_preview_model;
            if (!loader->state->Value()) continue;
            open.push_back(preview.orientation);
            (at.y > 0 ? preview.HidePreviewReward : preview.CancelPreviewReward).Raise();
        }
        return open;
    };
    // Without a limiting rectangle the place does not matter: even at the lower left the preview
    // opens to the top right.
    EXPECT_EQ(opened({-5, -5}), std::vector{TopRight});
    bubble.SetRectRestrictions(area);
    // Null does not lift the limit; the cases below still depend on the place.
    bubble.SetRectRestrictions(nullptr);
    // The area lies around the origin. A y above 0 gives a Top orientation and 0 or less a Bottom
    // one; an x of 2 gives Right, while 0.5 and even -5 give Center.
    const std::pair<engine::Vector2, RewardPreviewOrientation> cases[]{{{0, 0}, BottomCenter},
                                                                       {{0.5f, 1}, TopCenter},
                                                                       {{2, 1}, TopRight},
                                                                       {{-5, 1}, TopCenter},
                                                                       {{2, -1}, BottomRight}};
    for (const auto& [at, orientation] : cases) EXPECT_EQ(opened(at), std::vector{orientation});
}

} // namespace
} // namespace window_layer::reward_views

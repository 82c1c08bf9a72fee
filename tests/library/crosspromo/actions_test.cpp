#include "tests/library/crosspromo/promo_device.h"

namespace cross_promo::actions {
namespace {

TEST(DonorActions, CanBeViewedStartedAndCompletedForAReward) {
    PromoDevice device;
    DonorCrossPromo& donor = *device.ResultOf(device.promo->DonorCrossPromo.Update());
    const auto action = [&] { return donor.OutgoingActions().at(0); };
    EXPECT_EQ(device.Sent("in.get_actions"), R"({"app_type":"donor","campaign_type":"","type":"in.get_actions"})");
    EXPECT_EQ(action()->Info().PopupLabels.value().TaskDescription, "Fly five kites.");
    EXPECT_FALSE(action()->IsViewed());

    action()->SetViewed();
    action()->SetViewed();
    device.Run(2);
    EXPECT_EQ(device.backend.Count("in.action_view"), 1);
    EXPECT_TRUE(action()->IsViewed() && !action()->IsStarted());
    action()->SetStarted();
    device.Run(2);
    EXPECT_TRUE(action()->IsStarted() && !action()->IsExpired());
    device.LeaveFor(engine::TimeSpan::Days(7));
    EXPECT_TRUE(action()->IsExpired());
    EXPECT_EQ(action()->Data().LeftSecondsToFinish(), 0);

    int coins = 0;
    const auto listening =
        donor.Completed.Subscribe([&](const auto& done) { coins += done->Info().Rewards.at(0).value; });
    action()->Complete();
    device.Run(2);
    EXPECT_EQ(coins, 100);
    EXPECT_TRUE(donor.OutgoingActions().empty());
    EXPECT_EQ(device.ResultOf(donor.UpdateSettings())->Settings().value().ActionCount, 1);
}

TEST(DonorActions, AreOfferedAlsoWithABrokenCongratulation) {
    PromoDevice device;
    const engine::Dictionary action{
        {"action_id", "a"}, {"congratulation", "{"}, {"begin_timer", "x"}, {"app_icon", nullptr}};
    device.ChangeAnswers("in.get_actions", {{"extended_actions", engine::List{action}}});
    const auto found = device.ResultOf(device.promo->DonorCrossPromo.Update())->GetOutgoingAction("a");
    ASSERT_TRUE(found);
    EXPECT_FALSE(found->Info().PopupLabels);
    EXPECT_EQ(device.Logged("Error on parse congratulation"), 1);
}

struct PartnerActions : testing::Test {
    void Update() {
        device.promo->PartnerCrossPromo.Update().Detach();
        device.Run(5);
    }
    IncomingActionProvider& Action() { return *device.promo->PartnerCrossPromo.IncomingActions().at(0); }
    int Reports() const { return device.backend.Count("in.action_progress"); }

    PromoDevice device;
};

TEST_F(PartnerActions, AreTakenUpOnceAndReportOnlyTheLatestProgress) {
    Update();
    EXPECT_EQ(std::pair(device.backend.Count("in.get_actions"), Reports()), std::pair(2, 1));
    for (const int progress : {5, 7, 9, 8}) Action().SetProgress(progress);
    Update();
    EXPECT_EQ(Action().Data().Progress, 9);
    EXPECT_EQ(Reports(), 3);
}

TEST_F(PartnerActions, KeepTheirProgressAfterAKillAndARefusedList) {
    Update();
    Action().SetProgress(4);
    device.Restart();
    device.ChangeAnswers("in.get_actions", {{"rc", 7}, {"partner_actions", engine::List()}});
    Update();
    EXPECT_EQ(Action().Data().Progress, 4);
    device.ChangeAnswers("in.get_actions", {});
    Update();
    EXPECT_NE(device.Sent("in.action_progress").find(R"("progress":4)"), std::string::npos);
}

TEST_F(PartnerActions, AreNotReloadedWithoutAPauseWhenTheBackendForgetsTheirProgress) {
    const engine::Dictionary untouched{{"action_id", "win_ten_levels"}, {"progress", -1}};
    device.ChangeAnswers("in.get_actions", {{"partner_actions", engine::List{untouched}}});
    Update();
    EXPECT_LE(Reports(), 4);
}

} // namespace
} // namespace cross_promo::actions

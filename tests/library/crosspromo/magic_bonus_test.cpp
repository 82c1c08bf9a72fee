#include "tests/library/crosspromo/promo_device.h"

namespace cross_promo::magic_bonus {
namespace {

const std::string shift = "in.set_game_action_progress";

struct MagicBonusScore : testing::Test {
    MagicBonus& Bonus() { return *device.promo->MagicBonus; }
    void Update() {
        device.ResultOf(Bonus().Update());
        device.Run(2);
    }
    void Earn(int score, float seconds = 2) {
        Bonus().IncreaseScore(score);
        device.Run(seconds);
    }
    // From now on the backend gives this answer to every change of the score, and changes nothing.
    void AnswerShiftsWith(engine::Dictionary answer) {
        device.backend.Add(shift, server::Backend::Session::Needed, std::move(answer));
    }
    bool AreIncrementsKept() {
        return MagicBonusDataStorage(*device.promo->storage, server::Backend::address, nullptr).HasDeltas();
    }

    engine::LogCapture log;
    PromoDevice device;
};

TEST_F(MagicBonusScore, BecomesABonusAtAHundredThatCanBeSpentOnce) {
    Update();
    for (const int score : {10, 0, 10, -5, 20}) Bonus().IncreaseScore(score);
    device.Run(2);
    EXPECT_EQ(std::pair(Bonus().Score(), device.backend.Count(shift)), std::pair(40, 1));

    Earn(60);
    MagicBonusRewardController& reward = Bonus().Reward();
    EXPECT_EQ(Bonus().Score(), 0);
    EXPECT_TRUE(reward.HasReward() && reward.RewardFromThisProject() && !reward.RewardCanBeSpentInThisProject());
    const auto first = reward.UseMagicBonus(), second = reward.UseMagicBonus();
    EXPECT_TRUE(device.ResultOf(first) && device.ResultOf(second));
    EXPECT_FALSE(reward.HasReward());
    EXPECT_FALSE(device.ResultOf(reward.UseMagicBonus()));
    Earn(5);
    EXPECT_EQ(Bonus().Score(), 5);
}

TEST_F(MagicBonusScore, IsNotLostByAKillAServerErrorOrALostAnswer) {
    Earn(30, 0);
    device.Restart();
    Update();
    EXPECT_EQ(Bonus().Score(), 30);

    device.backend.SetTrouble({.fault = Fault::InternalError, .only = shift, .times = 2});
    Earn(5, 10);
    EXPECT_EQ(Bonus().Score(), 35);
    device.backend.SetTrouble({.fault = Fault::BrokenJson, .only = shift, .times = 1});
    Earn(5, 10);
    EXPECT_GE(Bonus().Score(), 40);
    EXPECT_FALSE(AreIncrementsKept());
}

TEST_F(MagicBonusScore, IsKeptAfterARefusalUnlessTheBackendDoesNotKnowTheAction) {
    Earn(30);
    AnswerShiftsWith({{"rc", 403}});
    Earn(5, 10);
    EXPECT_EQ(Bonus().Score(), 30);
    EXPECT_TRUE(AreIncrementsKept());
    AnswerShiftsWith({{"rc", 500}});
    device.Run(20);
    EXPECT_FALSE(AreIncrementsKept());
}

TEST_F(MagicBonusScore, StartsAnewAfterABonusAlsoWhenTheBackendsAnswerWasLost) {
    Update();
    device.backend.SetTrouble({.fault = Fault::BrokenJson, .only = "in.finish_game_action", .times = 1});
    Earn(100);
    Earn(5, 20);
    EXPECT_EQ(Bonus().Score(), 5);
    EXPECT_FALSE(AreIncrementsKept());
}

TEST_F(MagicBonusScore, IsNeitherLostNorSentWithoutAPauseWhileNoBackendAnswers) {
    Update();
    int earned = 0;
    for (const Fault fault : {Fault::Absent, Fault::Silent, Fault::NotFound, Fault::LoginPage, Fault::Redirection}) {
        SCOPED_TRACE(int(fault));
        const int before = device.backend.Count(shift);
        device.backend.SetTrouble({.fault = fault, .only = shift});
        Earn(5, 10);
        EXPECT_LE(device.backend.Count(shift) - before, 11);
        device.backend.SetTrouble({});
        earned += 5;
        EXPECT_TRUE(device.RunUntil([&] { return Bonus().Score() == earned; }, 300));
    }
}

TEST_F(MagicBonusScore, ABonusIsNotSpentByTheLoginPageOfAHotspot) {
    device.backend.SetTrouble({.fault = Fault::LoginPage, .only = "in.finish_game_action", .times = 1});
    EXPECT_FALSE(device.ResultOf(Bonus().Reward().UseMagicBonus()));
}

TEST_F(MagicBonusScore, BeginsAnewWithARecordThatIsDamagedOrOfAnotherBackend) {
    int earned = 0;
    for (const char* const record : {"{\"Del", R"({"ServerUrl":"https://other.invalid","Deltas":[{"Delta":50}]})"}) {
        device.promo->storage->Save(MagicBonusDataStorage::key, record);
        device.Restart();
        Earn(5, 5);
        EXPECT_EQ(Bonus().Score(), earned += 5);
    }
}

TEST_F(MagicBonusScore, IsLoadedAgainOnceAfterAVisitToAnotherGame) {
    const auto sponsors = device.ResultOf(Bonus().GetProjects());
    ASSERT_EQ(sponsors.size(), 3u);
    engine::device::SetAddressOpener([](const std::string&) { return true; });
    sponsors[0].DeeplinkStuff().Open();
    engine::device::SetAddressOpener({});
    for (int absence = 0; absence < 2; ++absence) {
        device.LeaveFor(engine::TimeSpan::Minutes(1));
        device.Run(2);
    }
    EXPECT_EQ(device.backend.Count("in.get_user_reward_balance"), 1);
    EXPECT_EQ(Bonus().State(), State::Loaded);

    device.ChangeAnswers("in.magicbonus_projects", {{"error", "closed"}});
    EXPECT_TRUE(device.ResultOf(Bonus().GetProjects()).empty());
    EXPECT_EQ(Bonus().State(), State::Error);
}

TEST(MagicBonusRequests, AreNeverRepeatedWithoutAPause) {
    using engine::Dictionary;
    const engine::LogCapture log;
    const std::string list = "in.get_user_game_actions_info", start = "in.start_game_action",
                      finish = "in.finish_game_action";
    const std::vector<std::pair<std::string, Dictionary>> answers{{shift, {{"rc", 7}}},  {shift, {{"rc", 401}}},
                                                                  {shift, {{"rc", -1}}}, {shift, {{"progress", -3}}},
                                                                  {list, {{"rc", 7}}},   {list, {}},
                                                                  {start, {}},           {start, {{"rc", 404}}},
                                                                  {finish, {}},          {finish, {{"rc", 7}}}};
    for (const auto& [request, answer] : answers) {
        SCOPED_TRACE(request + engine::WriteJson(answer));
        PromoDevice device;
        device.backend.Add(request, server::Backend::Session::Needed, answer);
        device.promo->MagicBonus->Update().Detach();
        device.promo->MagicBonus->IncreaseScore(100);
        device.Run(20);
        // At most about one request a second.
        for (const std::string& name : {shift, list, start, finish}) EXPECT_LE(device.backend.Count(name), 21) << name;
    }
}

} // namespace
} // namespace cross_promo::magic_bonus

// The calendar, the login days and their event, started as the game's own start does not.
#include "game/app/api/startup.h"
#include "game/app/startup/spare_entries.h"
#include "game/events/ingame_events/daily_bonus.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/debug_menu/tester.h"
#include "tests/game/events/daily_player.h"

namespace events::ingame_events {
namespace {

using daily_login::DailyLoginModuleFacade;
using game_foundation::custom_events::CustomEventTriggerType;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr const char* event_id = EventNames::DailyBonusEvent;

// Both saves live in the fixture and not in the game, so a test can start the game again and hand
// the state of the calendar and of the login days back by itself.
struct SevenDays : DailyPlayer {
    calendar::ICalendarManager& TheCalendar() { return game.Get<calendar::ICalendarManager>(); }
    DailyLoginModuleFacade& Login() { return game.Get<DailyLoginModuleFacade>(); }
    DailyBonusIngameEventModuleFacade& Bonus() { return game.Get<DailyBonusIngameEventModuleFacade>(); }
    DailyBonusIngameEventController& TheEvent() { return *Bonus().Events().at(0); }

    // As the save manager and an entry would.
    void WakeUp() {
        // Each module gets its memento before Run, so that it starts from the saved state and not
        // from an empty one.
        Login().SetMemento(login_data);
        Login().Run();
        TheCalendar().SetMemento(calendar_data);
        TheCalendar().Run();
        app::startup::InitializeCalendar(game.Get<app::server_configs::IServerConfigsManager>(), TheCalendar(),
                                         game.Program().services.GetAll<calendar::ICalendarItemActivationController>());
    }
    // The mementos are taken before the new start, because afterwards Login() and TheCalendar()
    // answer for the new run. Without the final WakeUp these modules would stay idle, as the first
    // test shows.
    void NextRunAt(DateTime time) {
        login_data = Login().GetMemento();
        calendar_data = TheCalendar().GetMemento();
        StartAgainAt(time);
        WakeUp();
    }
    int CompletedSteps() {
        return int(std::ranges::count_if(TheEvent().Quests().at(0)->StepControllers(),
                                         &IngameEventQuestStepController::IsCompleted));
    }
    // ResetToLevel takes one less than the level that is meant, so ReachLevel(5) passes 4. No
    // window opens in these tests, so the trigger of the main menu is thrown by hand to give a
    // waiting event an occasion to check its condition.
    void ReachLevel(int number) {
        game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(number - 1);
        game.Get<game_foundation::custom_events::ICustomEventsManager>().ThrowEvent(
            CustomEventTriggerType::WindowActivated, {{"window_type", "MainMenu"}});
    }
    // An event that begins at once, with these quests.
    void Begin(const std::string& quests) {
        DailyBonusIngameEventModuleDataProvider config;
        config.DeSerialize(FromJson(R"({"events": [{"event_id": "e", "quests_data": )" + quests +
                                    R"(, "activate_condition": {"condition": {"expression": "true"}}}]})"));
        Bonus().InitializeData(config);
        Bonus().ActivateEvent("e");
        // The subscription comes after the activation, so the messages about the first unlocking
        // are not in the list and a test sees just what it causes itself.
        listening = Bonus().Changed.Subscribe([this](const auto& change) { told.emplace_back(change.event_type); });
    }

    core::serialize::DataRepository login_data, calendar_data;
    std::vector<std::string> told;
    // Declared after the list that its callback fills, so it is destroyed before that list.
    engine::Subscription listening;
};

TEST_F(SevenDays, CalendarLoginDaysAndEventStayIdleAfterTheGamesOwnStart) {
    ComeBackAt(At("2026-06-03 12:00:00"));
    game.Run(2);
    EXPECT_THAT(TheCalendar().AvailableItems(), IsEmpty());
    EXPECT_EQ(Login().LoggedInDays(), 0);
    EXPECT_EQ(JsonOf(Bonus().GetMemento()), R"({"events":[]})");
}

// Seven logins are spread over ten dates. A login completes one step, and the gap from the 3rd to
// the 7th neither completes a step nor breaks the row.
TEST_F(SevenDays, EachLoginDayCompletesOneStepUntilTheCalendarEndsTheEvent) {
    WakeUp();
    int day = 0;
    for (const int date : {1, 2, 3, 7, 8, 9, 10}) { // the days away are not counted
        const DateTime morning = At("2026-06-01 13:00:00") + TimeSpan::Days(date - 1);
        // Even dates go through a new start with restored mementos, odd ones return to the running
        // game, so both ways of beginning a day must count it exactly once.
        date % 2 == 0 ? NextRunAt(morning) : ComeBackAt(morning);
        game.Run(3);
        EXPECT_EQ(CompletedSteps(), ++day);
    }
    // This number does include the days away: from 1 June to 10 June it is 9, though there were
    // just seven logins.
    EXPECT_EQ(Login().GetTotalDaysSinceFirstLogin(), 9);
    EXPECT_TRUE(TheEvent().AllQuestsCompleted() && TheEvent().HasUnclaimedRewards());
    EXPECT_FALSE(TheEvent().IsStopped());
    EXPECT_EQ(Coins().Value(), 0) << "nothing grants by itself";

    NextRunAt(At("2026-06-16 12:00:00"));
    // The end of the calendar's item stops the event without completing it. It stays active, and
    // the save still holds its finished steps with their rewards unclaimed.
    EXPECT_TRUE(TheEvent().IsStopped() && TheEvent().IsEventActive());
    // The text is compared as a whole piece, so the order of the keys matters. The first login was
    // at 13:00, but the step keeps 06:00, the start of that login day.
    EXPECT_THAT(
        JsonOf(Bonus().GetMemento()),
        HasSubstr(R"("is_active":true,"is_stopped":true,"is_completed":false,"quests_user_data":{)"
                  R"("quests_user_data":[{"quest_id":"first_week","is_unlocked":true,"is_completed":true,)"
                  R"("is_reward_claimed":false,"is_stopped":true,"steps_user_data":[{"step_id":"day_1",)"
                  R"("step_type":"DailyLogin","is_unlocked":true,"is_completed":true,"is_reward_claimed":false,)"
                  R"("is_stopped":true,"daily_login_user_data":{"event_start_date_time":"01.06.2026 06:00:00"}})"));
}

TEST_F(SevenDays, AnEventThatStillWaitsForItsConditionSurvivesARestart) {
    ReachLevel(2);
    WakeUp();
    NextRunAt(At("2026-06-01 13:00:00"));
    // Exactly one event: the restart must neither lose the waiting one nor add a second beside it.
    ASSERT_EQ(Bonus().Events().size(), 1u);
    EXPECT_FALSE(TheEvent().IsEventActive());
    ReachLevel(5);
    EXPECT_TRUE(TheEvent().IsEventActive());
}

TEST_F(SevenDays, AnEventThatWasEndedWhileItWaitedNeverBegins) {
    ReachLevel(2);
    WakeUp();
    // The item is ended while the level is still too low. The event stays in the list, so
    // TheEvent() can be asked, but reaching level 5 must no longer begin it, and calendar_data
    // carries that over the restart.
    TheCalendar().Deactivate(event_id);
    ReachLevel(5);
    EXPECT_FALSE(TheEvent().IsEventActive());
    NextRunAt(At("2026-06-01 13:00:00"));
    EXPECT_FALSE(TheEvent().IsEventActive());
}

TEST_F(SevenDays, RunningTwiceLeavesNoListenerOfTheFirstRun) {
    ReachLevel(2);
    WakeUp();
    // A weak pointer does not keep the event alive. If a listener of the first run still held it,
    // the pointer would not expire after the second Run.
    const std::weak_ptr first = Bonus().Events().at(0);
    Bonus().Run();
    EXPECT_TRUE(first.expired());
    Login().Run();
    listening = Bonus().Changed.Subscribe([this](const auto& change) { told.emplace_back(change.event_type); });
    ReachLevel(5);
    game.Run(3);
    // Every message stands here once. A listener left from the first run would tell some of them
    // twice or complete a further step.
    EXPECT_THAT(told, ElementsAre("QuestUnlocked", "QuestStepUnlocked", "EventActivated", "QuestStepCompleted",
                                  "QuestStepUnlocked"));
    EXPECT_TRUE(TheEvent().Quests().at(0)->StepControllers().at(1)->IsUnlocked());
    // Stop must end the counting altogether. If the first Run had left a listener behind, the
    // return two days later would raise the count to 2.
    Login().Stop();
    ComeBackAt(At("2026-06-03 12:00:00"));
    game.Run(2);
    EXPECT_EQ(Login().LoggedInDays(), 1);
}

TEST_F(SevenDays, ChangesOfStepsAndQuestsAreToldInOrderAndWhatHasNoRewardIsClaimedAtOnce) {
    // The quests are sequential, so b is unlocked by the completion of a. One step names its type
    // and the other gives it as a number; both forms must build a step.
    Begin(R"({"sequential_quests": true, "quests": [
        {"quest_id": "a", "steps_data": [{"step_id": "1", "step_type": "DailyLogin"}]},
        {"quest_id": "b", "steps_data": [{"step_id": "1", "step_type": 1}]}]})");
    const auto complete = [&](int quest) {
        TheEvent().Quests().at(quest)->StepControllers().at(0)->Complete();
        // Hands out the messages so far and leaves the list empty, so the next expectation starts
        // afresh.
        return std::exchange(told, {});
    };
    EXPECT_THAT(complete(0), ElementsAre("QuestStepCompleted", "QuestCompleted", "QuestUnlocked", "QuestStepUnlocked",
                                         "QuestRewardClaimed", "QuestStepRewardClaimed"));
    // After the last quest there is nothing to unlock, so the messages about all quests take that
    // place.
    EXPECT_THAT(complete(1), ElementsAre("QuestStepCompleted", "QuestCompleted", "AllQuestsCompleted",
                                         "QuestRewardClaimed", "AllQuestsRewardsClaimed", "QuestStepRewardClaimed"));
    Bonus().DeactivateEvent("e");
    Bonus().CompleteEvent("e");
    EXPECT_THAT(told, ElementsAre("QuestStopped", "QuestStepStopped", "QuestStopped", "QuestStepStopped",
                                  "EventDeactivated", "EventCompleted"));
    EXPECT_THAT(Bonus().Events(), IsEmpty());
}

TEST(QuestData, TriggersAreWrittenAsNumbersAndUnknownOnesAreDropped) {
    ingame_events::ConditionCheckDataModel condition;
    condition.DeSerialize(FromJson(R"({"triggers": [987654, 500]})"));
    // Of 987654 and 500 only the second comes back, as a number and not as a name.
    EXPECT_THAT(JsonOf(core::serialize::DataRepository::Of(condition)), testing::HasSubstr(R"("triggers":[500])"));
}

TEST_F(SevenDays, AnUnknownKindOfStepIsLoggedAndBuildsNoEvent) {
    // The error says 'Unknown' and not 'Juggling', since a name that is not recognised is read as
    // that type. One such step is enough to drop the whole event.
    game.ExpectError("There is no quest step controller with type 'Unknown'");
    Begin(R"({"quests": [{"quest_id": "a", "steps_data": [{"step_id": "1", "step_type": "Juggling"}]}]})");
    EXPECT_THAT(Bonus().Events(), IsEmpty());
}

TEST_F(SevenDays, ALoginDayBeginsJustAfterItsHourOnTheChosenClock) {
    // With the hour 4:00 the day changes just after 02:00:00 UTC, so the local clock here is two
    // hours ahead. At exactly 04:00:00 the old day still holds; a second later the new one begins.
    // On the UTC clock 02:00:01 is before four, hence the day before. An hour of 25:00 can't be
    // used and the day begins at midnight.
    const struct {
        const char *config, *utc, *day_start;
    } cases[]{{R"({"time": "4:00"})", "2026-06-10 02:00:00", "2026-06-09 04:00:00"},
              {R"({"time": "4:00"})", "2026-06-10 02:00:01", "2026-06-10 04:00:00"},
              {R"({"time": "4:00", "UseLocalTime": false})", "2026-06-10 02:00:01", "2026-06-09 04:00:00"},
              {R"({"time": "25:00"})", "2026-06-10 02:00:01", "2026-06-10 00:00:00"}};
    for (const auto& one : cases) {
        daily_login::DailyLoginModuleDataProvider config;
        config.DeSerialize(FromJson(one.config));
        Login().InitializeData(config);
        game.SetTime(At(one.utc).ToUtc());
        EXPECT_EQ(Login().GetCurrentLoginTime(), At(one.day_start)) << one.config << " " << one.utc;
    }
}

TEST_F(SevenDays, AClockThatIsSetBackCountsNoLoginDay) {
    Login().Run();
    ComeBackAt(At("2026-05-30 12:00:00"));
    game.Run(1.1f);
    EXPECT_EQ(
        JsonOf(Login().GetMemento()),
        R"({"first_login_date":"01.06.2026 06:00:00","last_login_date":"01.06.2026 06:00:00","logged_in_days":1})");
    // The next day still follows the last counted one: from 30 May 12:00 to 2 June 06:00 it is 66
    // hours. The tolerance covers the second that has run.
    EXPECT_NEAR(Login().TimeToNextDay().Value().TotalHours(), 66, 0.01);
}

struct BonusPage : debug_menu::Tester {};

TEST_F(BonusPage, GrantsEachRewardOnceAndCompletesTheEvent) {
    OpenPage("Daily bonus event");
    EXPECT_TRUE(Reads("No active events"));
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(9);
    game.Get<DailyBonusIngameEventModuleFacade>().ActivateEvent(event_id);
    game.Step();
    const auto& coins = game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins();

    Press("Force complete step");
    Press("Claim step reward");
    EXPECT_EQ(coins.Value(), 20);
    Press("Force complete step");
    Press("Force complete step");
    Press("Hard stop event");
    Press("Claim all remaining rewards");
    // The two steps that were completed after the first claim bring 40 more, even though the event
    // has been stopped. The 20 of the first step are not paid again.
    EXPECT_EQ(coins.Value(), 20 + 40);
    Press("Complete event");
    game.Step();
    EXPECT_TRUE(Reads("No active events"));
}

} // namespace
} // namespace events::ingame_events

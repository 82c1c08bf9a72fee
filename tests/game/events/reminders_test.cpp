/*
 * Checks what the phone has planned when the player leaves, that nothing stays planned after his
 * return, and what the statistics hear of permissions and clicks. The first tests run on the
 * game's own clock: Reminding pauses the program, reads the plan and gives the focus back, and
 * Planning adds a scheduler whose wishes the test sets. The last tests work in real time, with
 * threads and with scripts in place of the desktop's program. Where they send a reminder through
 * the phone, jobs run on threads just for that call.
 */
#include <future>

#include "engine/files/files.h"
#include "game/events/mobile_notifications/facade.h"
#include "tests/engine/files/temporary_folder.h"
#include "tests/game/events/daily_player.h"

namespace events {
namespace {

using namespace mobile_notifications;
using game_foundation::custom_events::CustomEventTriggerType;
using stand_ins::phone::LocalNotifications;
using testing::ElementsAre;
using testing::IsEmpty;

struct Reminding : DailyPlayer {
    using DailyPlayer::DailyPlayer;

    // Day, hour, the id's first two words, and the badge.
    std::vector<std::string> PlanOnLeaving() {
        game.Program().SetPaused(true);
        std::vector<std::string> lines;
        for (const auto& planned : Phone().Plan()) {
            const std::string kind = planned.id.substr(0, planned.id.find('_', planned.id.find('_') + 1));
            // Characters 8 to 12 of a time such as 2026-06-02 07:00:00 are the day and the hour,
            // 02 07, so the minutes are lost.
            lines.push_back(planned.time.substr(8, 5) + " " + kind + (planned.number > 0 ? "*" : ""));
        }
        game.Program().SetFocus(true);
        EXPECT_THAT(Phone().Plan(), IsEmpty());
        return lines;
    }
    void UseUpToday() {
        Puzzle().LaunchLevel();
        Turn(SpinPriceType::Free);
    }
    static std::size_t PlannedInTheFile() {
        return stand_ins::ReadDictionaryFile(stand_ins::FolderOf(LocalNotifications::name) / "state.json")["plan"]
            .Items()
            .size();
    }
    // The events of that type on the bus from now on, as JSON.
    void Overhear(CustomEventTriggerType type) {
        // The subscription belongs to the program that runs now, so a test that kills the game has
        // to call this again after the start.
        listening = game.Get<game_foundation::custom_events::ICustomEventsManager>().CustomEvent.Subscribe(
            [this, type](const auto& event, auto&) {
                if (event.event_type != type) return;
                heard.push_back(
                    JsonOf(core::serialize::DataRepository(std::make_shared<engine::Dictionary>(*event.params))));
            });
    }
    std::vector<std::string> heard;
    engine::Subscription listening;
};

// On 1 June at 12:00 the puzzle and the turn are still open, which leaves the reminders for 1, 2,
// 4, 7 and 14 days away. Once both are used up, two mornings of each are added and every line gets
// a badge.
TEST_F(Reminding, APuzzleAndAFreeTurnThatAreUsedUpAreAnnouncedForTheNextTwoMornings) {
    EXPECT_THAT(PlanOnLeaving(),
                ElementsAre("02 12 away_1", "03 12 away_2", "05 12 away_4", "08 12 away_7", "15 12 away_14"));
    UseUpToday();
    EXPECT_THAT(PlanOnLeaving(),
                ElementsAre("02 07 daily_puzzle*", "02 09 free_spin*", "02 12 away_1*", "03 07 daily_puzzle*",
                            "03 09 free_spin*", "03 12 away_2*", "05 12 away_4*", "08 12 away_7*", "15 12 away_14*"));
}

TEST_F(Reminding, RemindersKeepTheirHoursWhenTheWindowHadNoFocusForHours) {
    UseUpToday();
    game.Program().SetFocus(false);
    game.SetTime(engine::Clock::UtcNow() + TimeSpan::Hours(5));
    EXPECT_THAT(PlanOnLeaving(), testing::IsSupersetOf({"02 07 daily_puzzle*", "02 09 free_spin*"}));
}

TEST_F(Reminding, EachSwitchTakesItsRemindersAway) {
    UseUpToday();
    Puzzle().SetIsNotificationsEnabled(false);
    // Nine lines are planned after UseUpToday. The puzzle's two go first, then the wheel's two,
    // and blocking takes the other five, even after a restart.
    EXPECT_THAT(PlanOnLeaving(), AllOf(testing::SizeIs(7), Contains(testing::HasSubstr("free_spin"))));
    Wheel().SetIsNotificationsEnabled(false);
    EXPECT_THAT(PlanOnLeaving(), testing::SizeIs(5));
    game.Get<IMobileNotificationsFacade>().SetIsBlockNotifications(true);
    StartAgainAt(At("2026-06-01 13:00:00"));
    EXPECT_THAT(PlanOnLeaving(), IsEmpty());
}

TEST_F(Reminding, RemindersArePlannedOnceHoweverTheGameIsLeftAndCancelledAtTheNextStart) {
    for (const bool is_minimised_first : {false, true}) {
        if (is_minimised_first) game.Program().SetPaused(true);
        game.Close();
        // A game closed from the background was already paused before, so closing it must leave 5
        // reminders and not 10.
        EXPECT_EQ(PlannedInTheFile(), 5u) << is_minimised_first;
        game.Start();
        EXPECT_EQ(PlannedInTheFile(), 0u);
    }
}

TEST_F(Reminding, EveryReminderHasItsOwnTextsInEveryLanguage) {
    auto& texts = game.Get<app::localization::ILocalizationModuleFacade>();
    const auto& config = game.Get<MobileNotificationsDataProvider>();
    // Holds the texts of all languages together, so a text that is the same for two types, or
    // untranslated and equal to another language's, fails as well.
    std::set<std::string> said;
    for (const std::string& language : texts.AvailableLanguages()) {
        texts.SetLanguage(language);
        for (int type = 1; type <= int(MobileNotificationType::DailySpin); ++type)
            for (const auto& variant : config.GetNotificationsOfType(MobileNotificationType(type)).at(0)->notifications)
                for (const std::string& term : {variant.title_key, variant.description_key})
                    EXPECT_TRUE(said.insert(texts.GetValue(term)).second) << language << " " << term;
    }
}

TEST_F(Reminding, ALaunchByANotificationIsToldOnce) {
    Overhear(CustomEventTriggerType::AppLaunchedByNotification);
    const std::string spin = R"({"notification_id":"free_spin","notification_body":"Reminders/Spin_Title"})";
    // The repeated id is not told a second time. The empty one in between makes the last count as
    // new, which gives two events for four returns.
    for (const char* const id : {"free_spin", "free_spin", "", "free_spin"}) {
        Phone().behaviour.opened_by = id;
        game.LeaveFor(TimeSpan::Minutes(1));
    }
    Phone().behaviour = {.opened_by_push_message = "push"};
    game.LeaveFor(TimeSpan::Minutes(1));
    EXPECT_THAT(heard, ElementsAre(spin, spin, R"({"notification_id":"push","notification_body":""})"));
}

TEST_F(Reminding, ThePermissionIsAskedForOnceAndTheStatisticsHearTheAnswer) {
    const auto folder = stand_ins::FolderOf(LocalNotifications::name);
    stand_ins::WriteJsonFile(folder / "behaviour.json",
                             FromJson(R"({"asks_for_permission": true})").GetRawDictionary());
    for (const auto& [button, result, planned] : {std::tuple("Refuse", "cancel", 0u), {"Allow", "continue", 5u}}) {
        game.Kill();
        std::filesystem::remove(folder / "state.json");
        game.Start(PlayedGame::StartUp::Watch);
        heard.clear();
        Overhear(CustomEventTriggerType::DialogEventInternal);
        game.Run(3);
        game.TapOn(std::string("StandInPanel/") + button);
        game.FinishStartUp();
        game.Run(1);
        EXPECT_THAT(heard, ElementsAre(R"({"name":"android_notification_permission","result":")" + std::string(result) +
                                       "\"}"));

        // The second start has the state of the first, so it must not ask again, and the plan
        // follows the answer: nothing after Refuse, 5 after Allow.
        StartAgainAt(At("2026-06-01 13:00:00"));
        EXPECT_FALSE(game.Sees("StandInPanel"));
        EXPECT_EQ(PlanOnLeaving().size(), planned);
    }
}

// --- the rules of planning, with a scheduler and a config of the test's own ---

struct Wishes final : ISpecificNotificationsScheduler {
    Reminders ScheduleNotifications() const override { return wanted; }
    Reminders wanted;
};

struct Planning : Reminding {
    using enum MobileNotificationType;
    Planning()
        : Reminding([](engine::application::Application& program) {
              program.services.Add<Wishes>().As<ISpecificNotificationsScheduler>();
          }) {}

    // Without the five that every leaving player gets.
    std::vector<std::string> PlanOf(Reminders wanted) {
        game.Get<Wishes>().wanted = std::move(wanted);
        auto plan = PlanOnLeaving();
        // Drops every away reminder at 12 o'clock, also one that the test wished for; such a test
        // reads PlanOnLeaving itself.
        std::erase_if(plan, [](const std::string& line) { return line.find("12 away") != line.npos; });
        return plan;
    }
};

// At the same time the puzzle displaces the wheel, in whatever order they are wished, and a
// repeated wish is planned once. An away reminder stands beside a regular one. With the clock at
// 12:00, 12:20 is too soon for the wheel but not for an away reminder.
TEST_F(Planning, RegularRemindersGiveWayToHigherOnesAndDoNotComeTooSoon) {
    const DateTime evening = At("2026-06-01 20:00:00"), soon = At("2026-06-01 12:20:00");
    EXPECT_THAT(PlanOf({{DailySpin, evening}, {DailySudoku, evening}}), ElementsAre("01 20 daily_puzzle*"));
    EXPECT_THAT(PlanOf({{DailySudoku, evening}, {DailySpin, evening}, {DailySudoku, evening}}),
                ElementsAre("01 20 daily_puzzle*"));
    EXPECT_THAT(PlanOf({{LeavingPlayers1, evening}, {DailySpin, evening}}),
                ElementsAre("01 20 away_1", "01 20 free_spin*"));
    EXPECT_THAT(PlanOf({{DailySpin, soon}}), IsEmpty());
    game.Get<Wishes>().wanted = {{LeavingPlayers3, soon}};
    EXPECT_EQ(PlanOnLeaving().at(0), "01 12 away_4");
}

// Counted from 1 June, the evening of the day after tomorrow is 19:00 on 3 June. The away reminder
// has neither a time nor a name for one.
TEST_F(Planning, ANamedTimeIsLookedUpAndAReminderWithoutATimeIsDropped) {
    EXPECT_THAT(PlanOf({{DailySpin, {}, PredefinedTimesHelper::DayAfterTomorrowEvening}, {LeavingPlayers1}}),
                ElementsAre("03 19 free_spin*"));
}

TEST_F(Planning, ATypeWithoutTextsEndsThePlanningAndWhatWasPlannedStays) {
    const DateTime evening = At("2026-06-01 20:00:00");
    game.ExpectError("Please fill CommonMobileNotificationsModel for type Undefined");
    // The list is worked through in order: the wheel's reminder comes before the type without
    // texts and stays, the one behind it is never reached.
    EXPECT_THAT(PlanOf({{DailySpin, evening}, {Undefined, evening}, {LeavingPlayers1, evening}}),
                ElementsAre("01 20 free_spin*"));
}

// --- the stand-in, in real time ---

TEST_F(Reminding, ADueReminderIsShownThoughNoFrameRunsUnlessItWasCancelled) {
    std::promise<std::string> shown;
    Phone().show = [&](const auto& message) { shown.set_value(message.title); };
    const auto send = [&](const char* title, double seconds) {
        // The wait for fire_time goes to a thread, so the call returns at once and the reminder
        // needs no frame to become due.
        engine::Waits::SetJobs(engine::Waits::Jobs::OnThreads);
        Phone().SendNotification({.title = title, .fire_time = engine::Clock::LocalNow() + TimeSpan::Seconds(seconds)},
                                 MobileNotificationsAndroidController::ChannelId);
        engine::Waits::SetJobs(engine::Waits::Jobs::Inline);
    };
    // Due 0.1 seconds before the one that counts, so it would be shown first if cancelling failed.
    // The one for tomorrow must not hold up a reminder that is sent later but due sooner.
    send("cancelled", 1);
    Phone().CancelAllNotifications();
    send("tomorrow", 86400);
    send("due", 1.1);
    auto title = shown.get_future();
    ASSERT_EQ(title.wait_for(std::chrono::seconds(30)), std::future_status::ready);
    EXPECT_EQ(title.get(), "due");
    // The show callback refers to the local promise, so the game has to end before the promise
    // does.
    game.Kill();
}

// A program in place of `notify-send`.
struct NotifySend {
    explicit NotifySend(const std::string& script) {
        engine::files::WriteFile(folder.path / "notify-send", "#!/bin/sh\ncd \"${0%/*}\"\n" + script);
        std::filesystem::permissions(folder.path / "notify-send", std::filesystem::perms::owner_all);
        setenv("PATH", (folder.path.string() + ":" + programs).c_str(), 1);
    }
    ~NotifySend() { setenv("PATH", programs.c_str(), 1); }
    // An empty file counts as not written, because the shell creates the file before echo fills
    // it.
    bool HasWritten(const char* file) const {
        return !engine::files::ReadFile(folder.path / file).value_or("").empty();
    }

    const TemporaryFolder folder;
    const std::string programs = getenv("PATH");
};

TEST_F(Reminding, AClickOnAReminderBringsBackTheGameWhichTellsOfItAndClosesTheOthers) {
    // "spin" is clicked at once, any other reminder is seen until it is closed.
    const NotifySend program(R"(
        echo 1
        case "$*" in *spin*) echo default; exit;; esac
        trap 'echo closed > closed; exit' INT
        echo "$*" > seen
        while :; do sleep 0.01; done)");
    const auto comes_true = [&](const auto& condition) {
        // Tries for at least 30 seconds (3000 times 10 ms) and steps the game each time, so it can
        // take up what other threads report.
        for (int tries = 0; !condition() && tries < 3000; ++tries) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            game.Step();
        }
        return condition();
    };
    const auto remind = [&](const char* title, const char* id) {
        engine::Waits::SetJobs(engine::Waits::Jobs::OnThreads);
        Phone().SendNotification({.title = title, .fire_time = engine::Clock::LocalNow(), .intent_data = id},
                                 MobileNotificationsAndroidController::ChannelId);
        engine::Waits::SetJobs(engine::Waits::Jobs::Inline);
    };

    Overhear(CustomEventTriggerType::AppLaunchedByNotification);
    game.Program().SetPaused(true);
    remind("away", "away_1");
    ASSERT_TRUE(comes_true([&] { return program.HasWritten("seen"); }));
    EXPECT_THAT(*engine::files::ReadFile(program.folder.path / "seen"),
                testing::HasSubstr("desktop-entry:number_grove"));
    remind("spin", "free_spin");
    ASSERT_TRUE(comes_true([&] { return !Phone().behaviour.opened_by.empty(); }));
    // The desktop raises the window.
    game.Program().SetFocus(true);
    EXPECT_THAT(heard, ElementsAre(testing::HasSubstr("free_spin")));
    EXPECT_TRUE(comes_true([&] { return program.HasWritten("closed"); }));
    game.LeaveFor(TimeSpan::Minutes(1));
    EXPECT_EQ(heard.size(), 1u);

    // A click that is heard of after the player's return did not open the game, nor will it the next time.
    remind("spin", "free_spin");
    // Gives the script time to report its click before the next frame, with the game in front.
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    game.Step();
    game.LeaveFor(TimeSpan::Minutes(1));
    EXPECT_EQ(heard.size(), 1u);
}

TEST(ReminderOnTheDesktop, ThatNeverEndsKeepsNobodyFromQuitting) {
    for (const char* const script : {
             "echo 1; trap '' INT; echo seen > seen; while :; do sleep 0.01; done",
             // Closes its output and goes on.
             "echo 1; trap '' INT; echo seen > seen; exec >&-; while [ -e notify-send ]; do sleep 0.01; done",
             // Has started a program that keeps its output open.
             "(while [ -e notify-send ]; do sleep 0.01; done) & echo 1; echo seen > seen",
         }) {
        // The first two scripts write their file after they have begun to ignore INT, so once it
        // is there an interrupt can no longer end them.
        const NotifySend program(script);
        auto desktop = std::make_unique<stand_ins::phone::Desktop>([](const std::string&) { FAIL(); });
        desktop->Show({"id", "title", "text"});
        while (!program.HasWritten("seen")) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        std::future<void> end = std::async(std::launch::async, [&] { desktop.reset(); });
        EXPECT_EQ(end.wait_for(std::chrono::seconds(10)), std::future_status::ready) << script;
        // Ends the loops of the second and third scripts, which run for as long as this file
        // exists. It comes before the future's destructor, which waits for the thread.
        std::filesystem::remove(program.folder.path / "notify-send");
    }
}

} // namespace
} // namespace events

/*
 * Checks when a calendar window is open and which item may run in it. The interval tests ask
 * CalendarIntervalController directly, with times in UTC. Those of the Calendar fixture use the
 * manager inside a running game: Start hands it the items, LiveUntil moves the clock, and both
 * features write their starts and ends into one shared list, so the order between them can be
 * checked. Saved data has to be set before Start.
 */
#include "game/events/calendar/manager.h"
#include "tests/game/events/daily_player.h"

namespace events::calendar {
namespace {

using enum CalendarItemActivationStates;
using testing::ElementsAre;

// An hour from 1 June 2026 at 00:00 UTC, once or every day.
CalendarIntervalDescriptionDataModel FirstHour(bool is_recurrent) {
    // The delay runs from the start of one window to the start of the next and not from its end,
    // so 86400 seconds open the window at the same time each day.
    return {.start_date = {At("2026-06-01 00:00:00")},
            .duration = {.seconds = 3600},
            .is_recurrent = is_recurrent,
            .delay = {.seconds = 86400}};
}

TEST(CalendarInterval, GivesTheNumberAndTheLengthOfTheOpenWindowAndTheWaitForTheNext) {
    // The first window has the number 0, so the one of 3 June has the number 2. At 00:30 half of
    // the hour is left, 1800 seconds, and the next daily window is 23.5 hours away. The last
    // second still belongs to the window: at 01:00:00 it has its number with 0 seconds left, and a
    // second later it has none.
    const struct {
        bool is_recurrent;
        const char* time;
        std::optional<int> number;
        int duration;
        std::optional<double> seconds_to_next;
    } cases[]{{true, "2026-05-31 23:00:00", {}, 0, 3600}, {false, "2026-06-01 00:30:00", 0, 1800, 0},
              {false, "2026-06-03 00:30:00", {}, 0, {}},  {true, "2026-06-03 00:30:00", 2, 1800, 23.5 * 3600},
              {true, "2026-06-03 01:00:00", 2, 0, 0},     {true, "2026-06-03 01:00:01", {}, 0, {}}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.time);
        const CalendarIntervalController interval(FirstHour(one.is_recurrent));
        EXPECT_EQ(interval.GetIntervalNumber(At(one.time)), one.number);
        EXPECT_EQ(interval.GetEstimatedDuration(At(one.time)), one.duration);
        const auto wait = interval.GetTimeToNextInterval(At(one.time));
        EXPECT_EQ(wait ? std::optional(wait->TotalSeconds()) : std::nullopt, one.seconds_to_next);
    }

    auto custom = FirstHour(true);
    // A duration of its own replaces what is left of the window: at 00:59 just 60 seconds remain,
    // yet the event gets its full 7200.
    custom.is_custom_event_duration = true;
    custom.event_duration.seconds = 7200;
    EXPECT_EQ(CalendarIntervalController(custom).GetEstimatedDuration(At("2026-06-03 00:59:00")), 7200);
    // A recurring window with no distance between its starts has no number, so nothing opens.
    custom.delay.seconds = 0;
    EXPECT_EQ(CalendarIntervalController(custom).GetIntervalNumber(At("2026-06-03 00:59:00")), std::nullopt);
}

TEST(CalendarInterval, AStartDateInAnotherFormatOpensNoWindow) {
    auto description = FirstHour(true);
    // The accepted format puts the day first and has no seconds, so this is 5 March and not 3 May.
    description.start_date.DeSerialize(FromJson(R"({"DateTime": "05.03.2024 14:30"})"));
    EXPECT_EQ(description.start_date.date_time, At("2024-03-05 14:30:00"));
    // One text has seconds too many and the other puts the year first. Either one discards the
    // good date read before, and the pattern itself is written out in place of a date.
    for (const std::string text : {"05.03.2024 14:30:00", "2024-03-05 14:30"}) {
        description.start_date.DeSerialize(FromJson(R"({"DateTime": ")" + text + "\"}"));
        EXPECT_EQ(CalendarIntervalController(description).GetIntervalNumber(At("2026-06-03 00:30:00")), std::nullopt);
        EXPECT_EQ(JsonOf(core::serialize::DataRepository::Of(description.start_date)),
                  R"({"DateTime":"dd.MM.yyyy HH:mm"})");
    }
}

// Times here are those of the wall clock: the daily window is open from 02:00 to 03:00.
struct Calendar : DailyPlayer {
    // Writes "+" and the id on a start, and "-" and the id on an end. The list belongs to the
    // fixture and is shared by both features.
    struct Feature final : ICalendarItemActivationController {
        Feature(std::string id, std::vector<std::string>& told) : id(std::move(id)), told(told) {}
        std::string Id() const override { return id; }
        void OnActivate() override { told.push_back("+" + id); }
        void OnDeactivate() override { told.push_back("-" + id); }
        std::string id;
        std::vector<std::string>& told;
    };

    // The conditions are expressions in text form. By default an item is unlocked, may start and
    // does not end early, so a test names just the ones it is about.
    static CalendarItemDataModel Item(const char* id, const char* unlock = "true", const char* activate = "true",
                                      const char* end_early = "false") {
        return {.common_data = {.id = id,
                                .unlock_condition = {unlock},
                                .additional_activate_condition = {activate},
                                .early_deactivate_condition = {end_early}},
                .interval_descriptions = {FirstHour(true)}};
    }
    ICalendarManager& Manager() { return game.Get<ICalendarManager>(); }
    void Start(std::vector<CalendarItemDataModel> items) {
        Manager().Run();
        Manager().Initialize({&a, &b}, {.available_items = {.items = std::move(items)}});
    }
    // Running for a little over a second gives the manager time to react to the new clock, which
    // is why checks of the time left allow a few seconds.
    void LiveUntil(const char* time) {
        ComeBackAt(At(time));
        game.Run(1.1f);
    }

    std::vector<std::string> told;
    Feature a{"a", told}, b{"b", told};
};

TEST_F(Calendar, ItemsOfOneGroupTakeTurnsAndEachBeginsOnceAWindow) {
    Start({Item("a"), Item("b")});
    auto& countdown = Manager().CreateTimeController({"a"});
    EXPECT_EQ(Manager().GetActivationState("a"), NoAppropriateIntervals);
    EXPECT_FALSE(countdown.IsActive());

    LiveUntil("2026-06-02 02:30:00");
    EXPECT_THAT(Manager().ActiveEvents(), ElementsAre("a"));
    EXPECT_EQ(Manager().GetActivationState("b"), SameGroupActivated);
    EXPECT_NEAR(countdown.TimeLeftToken().Value().TotalSeconds(), 1800, 3);
    // The wait is zero because the window of b is open, even though a keeps it from starting.
    EXPECT_EQ(Manager().GetTimeToStart("b"), TimeSpan());

    // Ending a lets b start at once. Ending b doesn't bring a back, because a has already had its
    // turn in this window, and so its next start is 23.5 hours away.
    Manager().Deactivate("a");
    EXPECT_FALSE(countdown.IsActive());
    Manager().Deactivate("b");
    EXPECT_EQ(Manager().GetActivationState("a"), NoAppropriateIntervals);
    EXPECT_NEAR(Manager().GetTimeToStart("a")->TotalHours(), 23.5, 0.01);

    LiveUntil("2026-06-03 02:30:00");
    // One second after the window's end a is over, and b doesn't start any more.
    LiveUntil("2026-06-03 03:00:01");
    EXPECT_THAT(told, ElementsAre("+a", "-a", "+b", "-b", "+a", "-a"));
    CalendarItemRuntimeModel data;
    Manager().FillUserAssociatedData("a", data);
    EXPECT_EQ(data.launch_number, 2);
}

TEST_F(Calendar, ConditionsCountAsTheyWereLastEvaluated) {
    const auto coins = [](int least) { return "[UserProfileCount.Coins] >= " + std::to_string(least); };
    // One coin unlocks the item, two let it start and three end it early, so every coin added in
    // the loop makes the next condition true.
    Start({Item("a", coins(1).c_str(), coins(2).c_str(), coins(3).c_str())});
    LiveUntil("2026-06-02 02:30:00");
    auto before = Locked;
    for (const auto after : {ConditionNotValid, AlreadyActivated, NoAppropriateIntervals}) {
        // Neither the new coin nor the time that passes changes the state; it moves on after
        // Validate.
        Coins().ChangeValue(1, {});
        game.Run(1.1f);
        EXPECT_EQ(Manager().GetActivationState("a"), before);
        Manager().Validate();
        game.Run(1.1f);
        // The assignment inside the check makes this state the one expected at the start of the
        // next round.
        EXPECT_EQ(Manager().GetActivationState("a"), before = after);
    }
}

TEST_F(Calendar, ALockedItemCanBeActivatedByHandAndReset) {
    Start({Item("a", "false")});
    // Started by hand, the item ignores both its lock and the daily window and runs for the given
    // 60 seconds. The two times below lie shortly before and after its end.
    Manager().Activate("a", 60);
    LiveUntil("2026-06-01 12:00:55");
    EXPECT_TRUE(Manager().IsActive("a"));
    LiveUntil("2026-06-01 12:01:10");
    EXPECT_FALSE(Manager().IsActive("a"));

    Manager().Activate("a", 60);
    // A reset ends the running item first, hence the second "-a", and then forgets everything
    // about it, so all three lists are empty.
    Manager().ForceResetUserAssociatedData("a");
    EXPECT_THAT(told, ElementsAre("+a", "-a", "+a", "-a"));
    EXPECT_EQ(JsonOf(Manager().GetMemento()), R"({"AllItems":[],"ActiveItems":[],"UnlockedItems":[]})");
}

TEST_F(Calendar, AnItemThatRanOutWhileTheGameWasClosedEndsAtTheStart) {
    // Begun at 00:10 UTC for 3000 seconds, the item ran out at 01:00 UTC, long before the game
    // comes back.
    Manager().SetMemento(FromJson(R"({"ActiveItems": ["a"], "UnlockedItems": ["a"], "AllItems": [
        {"Id": "a", "LaunchNumber": 1, "ActualStartTime": "01.06.2026 00:10:00", "EventDuration": 3000}]})"));
    ComeBackAt(At("2026-06-01 13:00:00"));
    Start({Item("a", "false")});
    // There is no "+a" on loading: an item that has run out gets its end and not a new start.
    EXPECT_THAT(told, ElementsAre("-a"));
    // The recorded end is the moment of the return, 13:00 on the wall clock or 11:00 UTC, and not
    // the time at which the item ran out. It stays unlocked although its condition is now false.
    EXPECT_EQ(
        JsonOf(Manager().GetMemento()),
        R"({"AllItems":[{"Id":"a","IsActive":false,"LaunchNumber":1,"ActualStartTime":"01.06.2026 00:10:00",)"
        R"("EventDuration":3000,"ActualEndTime":"01.06.2026 11:00:00"}],"ActiveItems":[],"UnlockedItems":["a"]})");
}

} // namespace
} // namespace events::calendar

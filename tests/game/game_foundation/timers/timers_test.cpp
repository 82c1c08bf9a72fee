/*
 * Checks the countdown timers against a clock that the tests move by hand. The fixture installs
 * its own time as the engine clock and steps a world whose event raiser gives the timers their
 * ticks. Play moves clock and world together, while LeaveFor lets the clock jump as the player is
 * away, which is how time without focus is told from time in play. The timer kinds differ in
 * whether they count ticks or aim at a date, whether they stop on expiry, and what they do with
 * time spent away.
 */
#include <gtest/gtest.h>

#include "engine/scene/world.h"
#include "game/game_foundation/clock/time_provider.h"
#include "game/game_foundation/engine_events/engine_event_raiser.h"
#include "game/game_foundation/timers/timer_controllers.h"

namespace game_foundation::timers {
namespace {

using engine::TimeSpan;

class TimersTest : public testing::Test {
protected:
    TimersTest() {
        // The clock function reads a member of this fixture, so the destructor has to remove it
        // before the fixture is gone.
        engine::Clock::Set([this] { return now; });
    }
    ~TimersTest() override { engine::Clock::Set({}); }

    void Play(int seconds) {
        for (int i = 0; i < seconds * 64; ++i) {
            // The clock moves before the step, so whatever runs in the step already sees the new
            // time. 1/64 is exact in binary, and 64 steps make a full second.
            now = now + TimeSpan::Seconds(1 / 64.);
            world.Step(1 / 64.f);
        }
    }
    void LeaveFor(double seconds) {
        world.SetFocus(false);
        now = now + TimeSpan::Seconds(seconds);
        // The world makes a single short step although the clock jumped. The ticks alone therefore
        // cannot account for the time away.
        world.Step(1 / 64.f);
        world.SetFocus(true);
    }
    static double Left(ITimerControllerReadOnly& timer) { return timer.TimeLeftToken().Value().TotalSeconds(); }

    engine::DateTime now = *engine::DateTime::From(2024, 3, 5, 12);
    engine::scene::World world;
    // The order of these members matters: the raiser needs the world, the timer needs raiser and
    // clock, and the listeners need the timer. They are destroyed in reverse, so the listeners go
    // first.
    engine_events::EngineEventRaiser& ticks = world.New("ticks").Add<engine_events::EngineEventRaiser>();
    clock::TimeProvider clock;
    TimerController timer{ticks, clock};
    int started = 0, expired = 0;
    engine::Subscription start_listener = timer.Started.Subscribe([this] { ++started; });
    engine::Subscription expiry_listener = timer.Expired.Subscribe([this] { ++expired; });
};

TEST_F(TimersTest, CountsDownAndStops) {
    // A timer that was never started counts as completed.
    EXPECT_TRUE(timer.IsCompleted());
    timer.Start(3);
    // A start while the timer runs is ignored, so the total stays 3 seconds and Started is raised
    // once.
    timer.Start(9);
    EXPECT_EQ(started, 1);
    EXPECT_EQ(timer.TotalTime(), TimeSpan::Seconds(3));
    Play(2);
    EXPECT_EQ(Left(timer), 1);
    EXPECT_FALSE(timer.IsCompleted());
    // This kind of timer is already inactive when it tells its listeners that it expired.
    const auto listener = timer.Expired.Subscribe([this] { EXPECT_FALSE(timer.IsActive()); });
    Play(3);
    EXPECT_EQ(expired, 1);
    EXPECT_EQ(Left(timer), 0);
    EXPECT_FALSE(timer.Interrupted());

    timer.Start(3);
    timer.Stop();
    Play(4);
    // Stopping early marks the timer as interrupted and raises no expiry, whereas the normal end
    // above left the mark unset.
    EXPECT_TRUE(timer.Interrupted());
    EXPECT_EQ(expired, 1);
}

TEST_F(TimersTest, ATimerThatIsStoppedInItsLastTickDoesNotExpire) {
    // Stops the timer within the very tick that would bring it to zero.
    const auto other = ticks.OneSecondPassed.Subscribe([this] { timer.Stop(); });
    timer.Start(1);
    Play(2);
    EXPECT_EQ(expired, 0);
}

TEST_F(TimersTest, WaitsForEverybodyWhoPausedIt) {
    // Just the addresses of these two are used, as two different owners of a pause.
    const int window = 0, advertisement = 0;
    timer.Start(10);
    timer.Pause(&window);
    timer.Pause(&window);
    timer.Pause(&advertisement);
    // The window paused twice but needs one resume. The timer still stands because the
    // advertisement holds its own pause.
    timer.Resume(&window);
    Play(1);
    EXPECT_EQ(Left(timer), 10);
    timer.Resume(&advertisement);
    Play(1);
    EXPECT_EQ(Left(timer), 9);
}

// An hour away, with countdowns of every kind running.
TEST_F(TimersTest, CountdownsAreRightToTheSecondAfterAnHourAway) {
    TimerController careless(ticks, clock);
    careless.DontAddTimeSpentOutOfFocus();
    TimerControllerNotAutoStop calendar(ticks, clock, TimerControllerNotAutoStop::OnExpire::GoOn);
    TargetTimerController daily(clock, ticks);
    timer.Start(7200);
    careless.Start(7200);
    calendar.Start(7200);
    daily.Start(clock.GetNowDateTime() + TimeSpan::Hours(2));
    Play(60);
    LeaveFor(3600);
    Play(60);
    // 7200 - 60 - 3600 - 60 = 3480. The careless timer leaves out the hour away and has 7200 - 120
    // = 7080 left.
    EXPECT_EQ(Left(timer), 3480);
    EXPECT_EQ(Left(careless), 7080);
    EXPECT_EQ(Left(calendar), 3480);
    EXPECT_EQ(Left(daily), 3480);
}

TEST_F(TimersTest, ATimerThatRanOutWhileThePlayerWasAwayExpiresAtTheNextTick) {
    TimerController endless(ticks, clock);
    endless.DontAutoStopOnExpire().Start(30);
    timer.Start(30);
    LeaveFor(40);
    // Coming back takes the 40 seconds off at once, which leaves 30 - 40 = -10. The expiry itself
    // waits for the next tick.
    EXPECT_EQ(Left(timer), -10);
    EXPECT_EQ(expired, 0);
    Play(1);
    EXPECT_EQ(expired, 1);
    EXPECT_EQ(Left(timer), 0);
    // Without the automatic stop the timer goes on below zero, one second per tick.
    EXPECT_EQ(Left(endless), -11);
}

TEST_F(TimersTest, TimeIsCountedOnceWhenTheGameRunsOnWithoutFocus) {
    world.runs_without_focus = true;
    timer.Start(100);
    world.SetFocus(false);
    Play(10);
    // Losing focus a second time without regaining it must not restart the count of time away.
    // Ticks and absence cover the same 20 seconds, which are taken off once.
    world.SetFocus(false);
    Play(10);
    world.SetFocus(true);
    EXPECT_EQ(Left(timer), 80);
}

TEST_F(TimersTest, ATimerThatPausesWithoutFocusStillLosesThatTime) {
    world.runs_without_focus = true;
    timer.PauseWhileOutOfFocus().Start(100);
    world.SetFocus(false);
    Play(10);
    // The time left stands still while the focus is gone, and the 10 seconds are taken off in one
    // go when it returns.
    EXPECT_EQ(Left(timer), 100);
    world.SetFocus(true);
    EXPECT_EQ(Left(timer), 90);
    Play(1);
    EXPECT_EQ(Left(timer), 89);
}

TEST_F(TimersTest, TargetTimerExpiresWithEveryTickUntilStopped) {
    TargetTimerController target(clock, ticks);
    const auto listener = target.Expired.Subscribe([this] { ++expired; });
    target.Start(clock.GetNowDateTime() + TimeSpan::Seconds(90));
    EXPECT_EQ(target.TotalTime(), TimeSpan::Seconds(90));
    Play(92);
    // The ticks at 90, 91 and 92 seconds each raise Expired, since this timer goes on until it is
    // stopped.
    EXPECT_EQ(expired, 3);
    EXPECT_TRUE(target.IsCompleted());
    target.Stop();
    Play(2);
    EXPECT_EQ(expired, 3);
}

TEST_F(TimersTest, ATimerCanStillBeActiveWhileItTellsThatItExpired) {
    TimerControllerNotAutoStop last_words(ticks, clock, TimerControllerNotAutoStop::OnExpire::Stop);
    const auto listener = last_words.Expired.Subscribe([&] {
        ++expired;
        // Here the listeners are told before the timer stops, the other way round from
        // TimerController.
        EXPECT_TRUE(last_words.IsActive());
    });
    last_words.Start(1);
    Play(3);
    EXPECT_EQ(expired, 1);
    EXPECT_FALSE(last_words.IsActive());
}

TEST_F(TimersTest, TimeCanBeCountedByTheOwnerOrUpwards) {
    ManualUpdateTimerController manual(ticks, clock);
    manual.Start(1);
    PassedTimeController passed(ticks);
    passed.Start();
    // The manual timer takes no notice of these ticks. Its full second is still left when Update
    // is first called.
    Play(5);
    passed.Pause();
    Play(5);
    EXPECT_EQ(passed.PassedTime().Value(), TimeSpan::Seconds(5));
    manual.Update(0.6f);
    // 0.6f is not exactly 0.6, yet the rest must be exactly 400 milliseconds.
    EXPECT_EQ(manual.TimeLeftToken().Value(), TimeSpan::Milliseconds(400));
    manual.Update(0.4f);
    EXPECT_FALSE(manual.IsActive());
}

TEST_F(TimersTest, TheDebugMenuMovesTheClock) {
    clock.AddFakeSeconds(3600);
    clock.AddFakeSeconds(3600);
    // Fake seconds add up over calls instead of replacing each other.
    EXPECT_EQ(clock.DebugSecondsValue(), 7200);
    EXPECT_EQ(clock.GetUtcNowDateTime() - now, TimeSpan::Hours(2));
    clock.AddFakeSeconds(-10800);
    // 7200 - 10800 = -3600, so the clock now runs an hour behind. Comparing local time with local
    // time keeps the time zone out of the result.
    EXPECT_EQ(clock.GetNowDateTime() - engine::Clock::LocalNow(), TimeSpan::Hours(-1));
}

TEST_F(TimersTest, AnOwnerMayStopOrDropATimerThatExpiresAtItsStart) {
    auto daily = std::make_unique<TargetTimerController>(clock, ticks);
    auto listener = daily->Expired.Subscribe([&] { daily->Stop(); });
    // The target is already reached, so Expired is raised inside Start and the listener stops the
    // timer before Start returns.
    daily->Start(clock.GetNowDateTime());
    EXPECT_FALSE(daily->IsActive());
    // The new subscription replaces the old one. This listener destroys the timer in the middle of
    // its own Start, so Start must not touch the timer after raising the event.
    listener = daily->Expired.Subscribe([&] { daily = nullptr; });
    daily->Start(clock.GetNowDateTime());
    EXPECT_FALSE(daily);
}

TEST_F(TimersTest, ViewsCanFollowWhetherATimerIsActive) {
    TimerControllerNotAutoStop offer(ticks, clock, TimerControllerNotAutoStop::OnExpire::Stop);
    offer.Start(2);
    EXPECT_TRUE(offer.IsActiveToken().Value());
    Play(3);
    // The token follows the timer's own stop on expiry, so a view needs no separate listener for
    // it.
    EXPECT_FALSE(offer.IsActiveToken().Value());
}

} // namespace
} // namespace game_foundation::timers

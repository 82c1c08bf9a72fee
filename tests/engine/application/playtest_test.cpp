#include "engine/application/playtest.h"

#include <gmock/gmock.h>

#include "engine/input/input.h"

namespace engine::application {
namespace {

using testing::ElementsAre;

std::vector<std::string> told;

// Counts taps, and remembers them the way a game does.
struct Counter : scene::Component {
    Application* application = nullptr;
    int taps = 0;
    float seconds = 0;

    void Update(float step) override {
        seconds += step;
        const auto touches = GetWorld().Part<input::Input>().Touches();
        taps += !touches.empty() && touches[0].phase == input::TouchPhase::Ended;
    }
    void OnFocus(bool has_focus) override { told.push_back(has_focus ? "focus" : "no focus"); }
    void OnPause(bool is_paused) override {
        told.push_back(is_paused ? "pause" : "no pause");
        application->preferences.Set("taps", taps);
    }
    void OnQuit() override { told.push_back("quit"); }
    void OnDestroy() override { told.push_back("destroy"); }
};

void Begin(Application& application) {
    auto& counter = application.world.New("counter").Add<Counter>();
    counter.application = &application;
    counter.taps = application.preferences.Int("taps");
}
Counter& Find(Playtest& play) { return *play.Program().world.FindAnywhere<Counter>(); }

TEST(Playtest, PlaysLeavesAndStartsAgain) {
    told.clear();
    Playtest play(Begin);
    play.Tap({10, 10});
    play.Tap({10, 10});
    EXPECT_EQ(Find(play).taps, 2);
    play.LeaveFor(TimeSpan::Days(1));
    EXPECT_THAT(told, ElementsAre("no focus", "pause", "no pause", "focus"));

    play.Tap({10, 10});
    play.Kill();
    play.Start();
    EXPECT_EQ(Find(play).taps, 2);

    told.clear();
    play.Tap({10, 10});
    play.Close();
    EXPECT_THAT(told, ElementsAre("no focus", "pause", "quit", "destroy"));
    play.Start();
    EXPECT_EQ(Find(play).taps, 3);
}

TEST(Playtest, TimeIsInvented) {
    Playtest play(Begin);
    const DateTime start = Clock::UtcNow();
    play.Run(3600);
    EXPECT_EQ(Find(play).seconds, 3600);
    EXPECT_EQ((Clock::UtcNow() - start).TotalSeconds(), 3600);
    play.LeaveFor(TimeSpan::Hours(2));
    EXPECT_NEAR((Clock::UtcNow() - start).TotalHours(), 3, 1e-3);
    EXPECT_NEAR(Find(play).seconds, 3600, 0.1);

    EXPECT_TRUE(play.RunUntil([&] { return Find(play).seconds > 3601; }));
    EXPECT_FALSE(play.RunUntil([] { return false; }, 1));
}

} // namespace
} // namespace engine::application

#include "engine/application/playtest.h"

#include <SDL.h>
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
    EXPECT_NEAR(play.Program().world.RealTime(), 3 * 3600, 0.1);

    EXPECT_TRUE(play.RunUntil([&] { return Find(play).seconds > 3601; }));
    EXPECT_FALSE(play.RunUntil([] { return false; }, 1));
}

TEST(Application, HearsItsWindow) {
    told.clear();
    Playtest play(Begin);
    ASSERT_TRUE(play.TakePicture());
    const auto push = [&](Uint32 type, auto fill) {
        SDL_Event event{};
        event.type = type;
        fill(event);
        SDL_PushEvent(&event);
    };
    const auto window = [&](SDL_WindowEventID id) {
        push(SDL_WINDOWEVENT, [&](SDL_Event& event) { event.window.event = Uint8(id); });
        play.Run(0.1f);
    };
    auto& input = play.Program().world.Part<input::Input>();
    push(SDL_MOUSEBUTTONDOWN, [](SDL_Event& event) {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = 100;
        event.button.y = 20;
    });
    push(SDL_MOUSEBUTTONUP, [](SDL_Event& event) { event.button.button = SDL_BUTTON_LEFT; });
    push(SDL_KEYDOWN, [](SDL_Event& event) { event.key.keysym.sym = SDLK_ESCAPE; });
    play.Run(0.01f);
    ASSERT_EQ(input.Touches().size(), 1u);
    EXPECT_EQ(input.Touches()[0].position, Vector2(100, 1900));
    EXPECT_TRUE(input.WentDown(input::Key::Back));
    play.Run(0.1f);
    EXPECT_EQ(Find(play).taps, 1);

    window(SDL_WINDOWEVENT_MINIMIZED);
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    const float before = Find(play).seconds;
    window(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_EQ(Find(play).seconds, before);
    window(SDL_WINDOWEVENT_RESTORED);
    window(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_GT(Find(play).seconds, before);
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    push(SDL_QUIT, [](SDL_Event&) {});
    play.Run(0.1f);
    EXPECT_THAT(told, ElementsAre("no focus", "pause", "no pause", "focus", "no focus", "pause", "quit"));
    EXPECT_TRUE(play.Program().world.IsQuitting());
}

} // namespace
} // namespace engine::application

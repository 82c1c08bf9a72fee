#include "engine/application/playtest.h"

// Last, as the header of X11 defines macros such as `None` and `Bool`.
#include <SDL.h>
#include <SDL_syswm.h>

namespace engine::application {
namespace {

struct Clockwork : scene::Component {
    void Update(float step) override { seconds += step; }
    float seconds = 0;
};

struct LockedScreenTest : testing::Test {
    Playtest play{[](Application& application) {
        application.PrepareDevices();
        application.world.New("clockwork").Add<Clockwork>();
    }};
    void SetUp() override { ASSERT_TRUE(play.TakePicture()); }

    // False when the game does not even hear of it.
    static bool TellByX11(int type, int mode = NotifyNormal, int detail = NotifyNonlinear) {
        SDL_SysWMmsg message{};
        message.subsystem = SDL_SYSWM_X11;
        message.msg.x11.event.xfocus = {.type = type, .mode = mode, .detail = detail};
        SDL_Event event{.type = SDL_SYSWMEVENT};
        event.syswm.msg = &message;
        return SDL_PushEvent(&event) == 1;
    }
    static void TellBySdl(SDL_WindowEventID id) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = Uint8(id);
        SDL_PushEvent(&event);
    }
    // How many of these seconds the game has run.
    float Run(float seconds) {
        const float& now = play.World().FindAnywhere<Clockwork>()->seconds;
        const float before = now;
        play.Run(seconds);
        return now - before;
    }
};

TEST_F(LockedScreenTest, TheGameWaitsForThePlayer) {
    TellByX11(FocusOut, NotifyGrab);
    EXPECT_NEAR(Run(60), 5, 0.1);
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    TellByX11(FocusIn, NotifyUngrab);
    EXPECT_NEAR(Run(60), 60, 0.1);
}

TEST_F(LockedScreenTest, TheGameWaitsAlsoWhenTheFocusMovesOrItsWindowIsMinimisedMeanwhile) {
    TellByX11(FocusOut, NotifyGrab);
    Run(10);
    TellByX11(FocusOut, NotifyWhileGrabbed);
    TellBySdl(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_EQ(Run(10), 0);
    TellByX11(FocusIn, NotifyWhileGrabbed);
    TellBySdl(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(Run(10), 0);

    TellBySdl(SDL_WINDOWEVENT_MINIMIZED);
    TellByX11(FocusOut, NotifyWhileGrabbed);
    TellBySdl(SDL_WINDOWEVENT_FOCUS_LOST);
    EXPECT_EQ(Run(10), 0);
    // By now the screen is open, and the keyboard with another program.
    TellBySdl(SDL_WINDOWEVENT_RESTORED);
    TellByX11(FocusIn);
    TellBySdl(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_NEAR(Run(10), 10, 0.1);
}

TEST_F(LockedScreenTest, AHotkeyStopsNothing) {
    for (int i = 0; i < 10; ++i) {
        TellByX11(FocusOut, NotifyGrab);
        EXPECT_NEAR(Run(1), 1, 0.1);
        TellByX11(FocusIn, NotifyUngrab);
        EXPECT_NEAR(Run(1), 1, 0.1);
    }
    // Of another window, while the mouse is over the game.
    EXPECT_FALSE(TellByX11(FocusOut, NotifyGrab, NotifyPointer));
    EXPECT_FALSE(TellByX11(MotionNotify)) << "the game would never sleep";
}

} // namespace
} // namespace engine::application

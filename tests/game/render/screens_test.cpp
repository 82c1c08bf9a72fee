// What the effects cost the game's own screens.
#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include "engine/graphics/driver/painter.h"
#include "engine/graphics/resources/sprite.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "game/render/api/dynamic_effects.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/customer.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_game.h"

namespace render {
namespace {

using engine::graphics::Screen;

// Asks the driver about each id instead of keeping a count, so programs made anywhere in the
// engine are found, as long as their ids are under 1000. Needs a current GL context.
int CompiledShaders() {
    int count = 0;
    for (GLuint id = 1; id < 1000; ++id) count += glIsProgram(id);
    return count;
}

void EnterMenu(PlayedGame& game) {
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(8); // a new player is led past the menu
    SkipPresent(game);
    game.TapOn("StartGame/Play");
    game.Settle();
    game.Run(2);
}

// Looking takes part in what is seen: three more pictures are drawn before the painter is asked
// whether the latest ones were still.
bool StandsStill(PlayedGame& game) {
    for (int frame = 0; frame < 3; ++frame) EXPECT_TRUE(game.TakePicture());
    return game.World().Part<Screen>().GetPainter()->StillFrames() > 0;
}

TEST(EffectsOnScreens, ShadersAreCompiledAfterTheStartAndBeforePlay) {
    PlayedGame game({}, PlayedGame::StartUp::Watch);
    // Stops the test where nothing can be drawn, since there would be no programs to count.
    ASSERT_TRUE(game.TakePicture());
    game.World().Part<Screen>().is_drawn = true;
    game.FinishStartUp();
    // While a finger touches the screen, no shader is compiled.
    game.World().Part<engine::input::Input>().Press({540, 960});
    game.Run(0.15f);
    // Counted with the finger still down, so the programs that come after the release can be told
    // from those of the start.
    const int at_start = CompiledShaders();
    game.World().Part<engine::input::Input>().Release();
    game.Run(0.4f);
    game.World().Part<Screen>().is_drawn = false;
    const int warm = CompiledShaders();
    EXPECT_GE(warm, at_start + 4);

    EnterMenu(game);
    game.Get<IDynamicEffectsManager>()
        .PlayEffect(std::make_shared<UiParticlesFlightDynamicEffectController>("profile.coins", "MainMenu", "gifts",
                                                                               "profile.coins", "50"))
        .Detach();
    LogIn(game);
    game.Run(0.3f);
    game.TakePicture();
    for (const char* button : {"MainMenu/Play", "StartLevel/Play", "Game/Settings"}) {
        game.TapOn(button);
        game.Run(2);
        game.TakePicture();
        // Equal, not just no more: a program compiled late during play and one that was dropped
        // both fail. The button names the step after which it happened.
        EXPECT_EQ(CompiledShaders(), warm) << "after " << button;
    }
}

TEST(EffectsOnScreens, TheMapMovesOnlyWhileThePlayerIsAtIt) {
    PlayedGame game;
    EnterMenu(game);
    EXPECT_FALSE(StandsStill(game));
    // Long enough without a touch for the map to come to rest. The tap that follows must set it
    // moving again.
    game.Run(20);
    EXPECT_TRUE(StandsStill(game));
    game.Tap({20, 960});
    game.Run(1);
    EXPECT_FALSE(StandsStill(game));

    game.TapOn("MainMenu/Settings");
    game.Run(2);
    // A window above the map stops it at once, well before the 20 seconds of rest, and closing the
    // window lets it go on.
    EXPECT_TRUE(StandsStill(game));
    game.PressBack();
    game.Run(2);
    EXPECT_FALSE(StandsStill(game));

    game.TapOn("MainMenu/Play");
    game.TapOn("StartLevel/Play");
    game.Run(5);
    ASSERT_EQ(game.TopWindow(), "Game");
    // The clock on the screen changes once a second, so one of two looks may see it move.
    EXPECT_TRUE(StandsStill(game) || StandsStill(game));
}

} // namespace
} // namespace render

// The driver compiles a shader when it is first drawn in a new way. This walks through the game as on its very first
// start, when the driver remembers none, and tells the longest drawing of each stretch. Handing an atlas to
// the driver counts too.
#include <benchmark/benchmark.h>

#include "bench/game/main_menu.h"
#include "engine/application/playtest.h"
#include "engine/base/log.h"
#include "engine/graphics/screen.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/render/api/dynamic_effects.h"
#include "game/shop/api/shop_window.h"
#include "game/social/api/facebook.h"
#include "game/sudoku/api/campaign.h"
#include "game/tutorial/steps/visual_controller.h"
#include "stand_ins/people/social_network.h"
#include "tests/game/without_lessons.h"

namespace render {
namespace {

using namespace engine;

// Of this thread, on which the driver compiles. Its other threads fill the pixels.
double WorkedMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

void FirstDraws(benchmark::State& state) {
    setenv("MESA_SHADER_CACHE_DISABLE", "true", 1);
    const LogCapture quiet;
    for (auto _ : state) {
        application::Playtest game([](application::Application& program) {
            composition::Assemble(program);
            WithoutLessons(program);
            composition::Launch(program);
        });
        if (!game.TakePicture()) return state.SkipWithError("nothing can be drawn");
        game.World().Part<graphics::Screen>().is_drawn = true;

        std::string stretch = "0_start_ms";
        double begin = 0;
        Subscriptions timing;
        timing += game.World().On(scene::Phase::Layout).Subscribe([&](auto&) { begin = WorkedMilliseconds(); });
        timing += game.World().On(scene::Phase::Draw).Subscribe([&](auto&) {
            double& longest = state.counters[stretch].value;
            longest = std::max(longest, WorkedMilliseconds() - begin);
        });
        const auto tap = [&](std::string name, std::string_view path) {
            stretch = std::move(name);
            game.TapOn(path);
            game.Run(2);
        };

        game.RunUntil([&] { return game.Get<app::startup::IGameInitializer>().IsFinished(); });
        // A new player would be led past the menu.
        game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(13);
        stretch = "1_warm_up_ms";
        game.Run(2);
        tap("2_menu_ms", "StartGame/Play");
        GoBackToMainMenu(game);
        stretch = "3_flight_ms";
        game.Get<IDynamicEffectsManager>()
            .PlayEffect(std::make_shared<UiParticlesFlightDynamicEffectController>("profile.coins", "MainMenu", "gifts",
                                                                                   "profile.coins", "50"))
            .Detach();
        game.Run(2);
        stretch = "4_photo_ms";
        auto& network = game.Get<stand_ins::people::SocialNetwork>();
        network.behaviour.dialogs = stand_ins::people::Dialogs::Confirm;
        network.SetRequests({});
        game.Get<social::facebook::IFacebookWrapperManager>().Login().Detach();
        game.Run(1);
        stretch = "5_shop_ms";
        ui_framework::navigation::NavigationManager::Current().AddScenario("Shop",
                                                                           shop::ShopWindowScenarioModel{"Benchmark"});
        game.Run(2);
        GoBackToMainMenu(game);
        tap("6_wheel_ms", "MainMenu/DailySpin");
        tap("6_wheel_ms", "DailySpin/Free");
        game.Run(8); // the wheel turns, and confetti falls on the prize
        GoBackToMainMenu(game);
        tap("7_window_ms", "MainMenu/Play");
        tap("8_puzzle_ms", "StartLevel/Play");
        stretch = "9_lesson_ms";
        game.Get<tutorial::steps::TutorialGraphVisualController>()
            .AddStep(window_layer::WindowType::Game, game.Find("Game"),
                     {.blackout = true,
                      .masked_elements = {{tutorial::views::MaskElementShape::SquareRounded, "Number2"}},
                      .show_hand = true,
                      .hand_config = {.touch_element_id = "Number2"},
                      .skip_steps = true})
            .Detach();
        game.Run(2);
    }
}
BENCHMARK(FirstDraws)->Unit(benchmark::kMillisecond)->Iterations(1);

} // namespace
} // namespace render

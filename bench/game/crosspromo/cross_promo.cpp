// What the cross-promotion adds to the start, and to the opening of the settings.
#include <benchmark/benchmark.h>

#include "engine/application/playtest.h"
#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/crosspromo/manager.h"
#include "library/crosspromo/module.h"

namespace crosspromo {
namespace {

using namespace app::library_modules;

// The whole game, assembled and launched. LogCapture is the first base, so it is there before the
// launch and until after the game's end. The constructor returns only once a campaign is active.
struct Game : engine::LogCapture, engine::application::Playtest {
    Game()
        : Playtest([](engine::application::Application& program) {
              composition::Assemble(program);
              composition::Launch(program);
          }) {
        RunUntil([&] { return Get<StaticCrossPromoManager>().IsAnyActiveCampaign(); });
    }
};

// Builds the module, reads the config and sends the first request.
void StartOfCrossPromo(benchmark::State& state) {
    Game game;
    // Held for the whole case, because the builder gets no more than a raw pointer to it.
    const auto client = FindModule<server::IRlvManager>(game.Get<IMasterModuleController>());
    auto& configs = game.Get<app::server_configs::IServerConfigsManager>();
    // Keeps every module until the loop is over, so that none is destroyed within the timed part
    // or while the manager may still use it.
    std::vector<std::shared_ptr<cross_promo::ICrossPromo>> modules;
    for (auto _ : state) {
        modules.push_back(cross_promo::CrossPromoBuilder().SetRlvManager(client.get()).Build());
        game.Get<StaticCrossPromoManager>().Initialize(
            modules.back()->StaticCrossPromo,
            configs.GetConfig<StaticCrossPromoConfigModel>("static_cross_promo_config"));
    }
}
// Each iteration leaves a module behind, so their number is fixed.
BENCHMARK(StartOfCrossPromo)->Iterations(20)->Unit(benchmark::kMillisecond);

void BannersFromTheCache(benchmark::State& state) {
    Game game;
    const auto get_banners = [&] {
        for (const auto& campaign : game.Get<StaticCrossPromoManager>().ActiveCampaigns())
            campaign->GetTexture().Detach();
    };
    // The first request and the second of running after it are there to fill the cache before the
    // timing starts.
    get_banners();
    game.Run(1);
    for (auto _ : state) get_banners();
}
BENCHMARK(BannersFromTheCache)->Iterations(20)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace crosspromo

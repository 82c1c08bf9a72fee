// What the shop adds to the start, in its two halves, and what it takes to record a payment on the disk.
#include <benchmark/benchmark.h>

#include "engine/application/playtest.h"
#include "engine/base/log.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/shop/store/store_facade.h"
#include "library/server/client/manager.h"
#include "library/store_library/module.h"
#include "stand_ins/store/store.h"

namespace shop {
namespace {

using app::server_configs::IServerConfigsManager;

struct Game : engine::LogCapture, engine::application::Playtest {
    // Of a player who has paid so many times.
    explicit Game(int payments)
        : Playtest([](engine::application::Application& program) {
              composition::Assemble(program);
              composition::Launch(program);
          }) {
        RunUntil([&] { return Get<app::startup::IGameInitializer>().IsFinished(); });
        Run(5);
        Get<stand_ins::store::Store>().behaviour.asks_player = false;
        for (int payment = 0; payment < payments; ++payment) {
            Get<IStoreFacade>().StoreManager()->Get("gems_small")->PurchaseMethods().back()->InitiatePurchase({});
            Run(1.25f);
        }
    }
};

// Reads the transactions, and makes the products.
void StartOfTheLibrary(benchmark::State& state) {
    Game game(int(state.range(0)));
    const auto client = app::library_modules::FindModule<server::IRlvManager>(
        game.Get<app::library_modules::IMasterModuleController>());
    for (auto _ : state) {
        store_library::StoreServicesBuilder builder;
        builder.WithProductProvider(std::make_shared<ProductsProvider>(game.Get<IServerConfigsManager>(), "googleplay"))
            .SetServerManager(client)
            .SetPurchasing(game.Get<stand_ins::store::Store>())
            .SetPreferences(game.Get<engine::files::Preferences>());
        builder.Build()->Init();
    }
}
BENCHMARK(StartOfTheLibrary)->Arg(0)->Arg(100)->Iterations(50)->Unit(benchmark::kMillisecond);

// Reads the configs, and makes all prices twice.
void StartOfTheShop(benchmark::State& state) {
    Game game(0);
    auto& configs = game.Get<IServerConfigsManager>();
    for (auto _ : state) {
        const StoreLayoutProvider layout(configs.GetConfig<StoreLayoutModel>("store_layout_config"));
        StoreManager manager(game.Get<economy::rewards::IRewardsManager>(),
                             configs.GetConfig<StoreConfigModel>("store_config"));
        for (int time = 0; time < 2; ++time) manager.Init(game.Get<PriceKinds>().MakeFactory());
        StoreBadges(game.Get<window_layer::badges::INotificationsManager>()).Follow(manager, layout);
    }
}
BENCHMARK(StartOfTheShop)->Iterations(50)->Unit(benchmark::kMillisecond);

// The main thread waits for the disk: three times in a purchase.
void WritingTheTransactions(benchmark::State& state) {
    Game game(int(state.range(0)));
    store_library::TransactionsHolder holder(true, {});
    for (auto _ : state) holder.AddTransaction(store_library::ProductTransaction::New("paid", "gems", "receipt"));
}
BENCHMARK(WritingTheTransactions)->Arg(0)->Arg(100)->Iterations(20)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace shop

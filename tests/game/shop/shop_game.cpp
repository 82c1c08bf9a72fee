/*
 * Runs the whole game for tests of the shop and gives them short calls to buy, to finish purchases
 * and to read the outcome. A function handed to PlayedGame sets up the services with the shared
 * backend and the chosen store behaviour. Listen then turns the manager's events into lines of
 * news, which pile up until TakeNews fetches them. It subscribes to the manager of the running
 * program, so it has to follow Start.
 */
#include "tests/game/shop/shop_game.h"

#include "engine/base/text.h"
#include "engine/device/device.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/shop/store/purchase_record.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "library/ui_framework/navigation/navigation_manager.h"

namespace shop {

using game_foundation::user_data::IUserProfileDataProvider;

namespace {

// Of a type that the game does not use.
struct Counter final : window_layer::ExternalControlWindowScenario {
    Counter() : ExternalControlWindowScenario(window_layer::ScenarioType::Investor) {}
};

} // namespace

ShopGame::ShopGame(Opening opening, ShopSurroundings surroundings)
    : ShopSurroundings(std::move(surroundings)), PlayedGame([this](engine::application::Application& application) {
          // ShopSurroundings is the first base class, so backend and behaviour exist before
          // PlayedGame gets this function. Sharing the backend keeps what it holds over a Restart.
          application.services.AddShared(backend);
          application.services.Add<Counter>().As<ui_framework::navigation::BaseScenario>();
          application.services.Get<stand_ins::store::Store>().behaviour = behaviour;
      }) {
    // Comes before the wait, so that news told while the products get ready is not missed.
    Listen();
    if (opening == Opening::WaitForInApps) WaitForInApps();
}

ShopGame::~ShopGame() { engine::device::SetReachability(std::nullopt); }

void ShopGame::Restart(Opening opening) {
    Kill();
    Start();
    Listen();
    if (opening == Opening::WaitForInApps) WaitForInApps();
}

void ShopGame::WaitForInApps() {
    // A failed ASSERT leaves just this function; the test goes on with the failure on record.
    ASSERT_TRUE(RunUntil([&] { return Facade().IsInAppsReady(); }));
}

void ShopGame::Listen() {
    news_.clear();
    listening_ += Manager().PurchaseStarted.Subscribe(
        [this](const auto& product, const auto&) { news_.push_back("started " + product.Id()); });
    listening_ += Manager().PurchaseDone.Subscribe([this](const PurchaseDoneArgs& purchase) {
        news_.push_back((purchase.is_success ? "paid " : "failed ") + purchase.product.Id());
    });
}

IPriceController& ShopGame::Price(std::string_view product_id) {
    // The last purchase method counts as the main one. The product must be known and have at least
    // one method.
    return *Manager().Get(product_id)->PurchaseMethods().back();
}

void ShopGame::EnterCounter() {
    auto& navigation = ui_framework::navigation::NavigationManager::Current();
    const std::string token = Get<Counter>().ScenarioToken();
    if (!navigation.IsOnStack(token)) navigation.AddScenario(token);
}

void ShopGame::Buy(const std::string& product_id) {
    Price(product_id).InitiatePurchase({economy::rewards::RewardModificationReason::Shop, product_id, "Store"});
}

void ShopGame::FinishUncompletedPurchases() {
    auto& ungiven = Get<economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade>();
    for (const UncompletedPurchaseData& purchase : ungiven.UncompletedPurchases())
        if (purchase.method->State() == PurchaseStates::Ready) ungiven.ProcessUncompletedPurchase(purchase);
}

int ShopGame::Coins() { return Get<IUserProfileDataProvider>().Coins().Value(); }
int ShopGame::Gems() { return Get<IUserProfileDataProvider>().Gems().Value(); }

void ShopGame::Give(int coins, int gems) {
    Get<IUserProfileDataProvider>().Coins().ChangeValue(coins, {});
    Get<IUserProfileDataProvider>().Gems().ChangeValue(gems, {});
}

int ShopGame::Purchases(std::string_view product_id) {
    const auto record = Get<PurchaseRecord>().GetMemento().Get<StoreUserDataModel>("store_user_data");
    return int(std::ranges::count(record.purchased_products, product_id, &PurchasedProductModel::purchase_id));
}

std::vector<std::string> ShopGame::TakeNews() { return std::exchange(news_, {}); }

std::string ShopGame::FailureOf(std::string_view product_id) {
    std::vector<std::string> keys;
    // Each key is asked for with "_key" added. If purchase_timeout_key and server_result_key
    // answer 1, the result is "purchase_timeout server_result"; with no such answer it is empty.
    for (const std::string key :
         {"purchase_result", "purchase_timeout", "purchase_deferred", "network_result", "server_result"})
        if (Price(product_id).GetCustomNumber(key + "_key") == 1) keys.push_back(key);
    return engine::Joined(keys, " ");
}

} // namespace shop

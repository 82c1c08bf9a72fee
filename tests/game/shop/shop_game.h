// The whole game with its shop open. The test plays the shop's windows; the start window stays up, so nothing else
// finishes a purchase.
#pragma once

#include "game/shop/api/store.h"
#include "game/shop/api/store_manager.h"
#include "game/shop/api/store_names.h"
#include "stand_ins/backend/backend.h"
#include "stand_ins/store/store.h"
#include "tests/game/played_game.h"

namespace shop {

using stand_ins::store::StoreOutcome;

// What outlives the starts of the program: the backend and the platform's store.
struct ShopSurroundings {
    const std::shared_ptr<stand_ins::backend::Backend> backend = std::make_shared<stand_ins::backend::Backend>();
    // How the platform's store behaves from the next start on.
    stand_ins::store::Store::Behaviour behaviour{.asks_player = false};
};

class ShopGame : public ShopSurroundings, public PlayedGame {
public:
    enum class Opening { WaitForInApps, DoNotWait };
    explicit ShopGame(Opening opening = Opening::WaitForInApps, ShopSurroundings surroundings = {});
    ~ShopGame();
    // Kills the program, and starts it.
    void Restart(Opening opening = Opening::WaitForInApps);
    void WaitForInApps();

    IStoreFacade& Facade() { return Get<IStoreFacade>(); }
    IStoreManager& Manager() { return *Facade().StoreManager(); }
    stand_ins::store::Store& Store() { return Get<stand_ins::store::Store>(); }
    // The main price of the product.
    IPriceController& Price(std::string_view product_id);

    // Puts a scenario without a window on top, over which advertisements can be shown as over the shop's.
    void EnterCounter();
    void Buy(const std::string& product_id);
    // As the window of ungiven rewards does.
    void FinishUncompletedPurchases();

    int Coins();
    int Gems();
    void Give(int coins, int gems);
    // How often the profile lists the product as bought.
    int Purchases(std::string_view product_id);
    // What the manager has told since the last call: "started gems_small", "paid gems_small", "failed gems_small".
    std::vector<std::string> TakeNews();
    // The failure keys to which the price answers 1, without their "_key".
    std::string FailureOf(std::string_view product_id);

private:
    void Listen();

    std::vector<std::string> news_;
    engine::Subscriptions listening_;
};

} // namespace shop

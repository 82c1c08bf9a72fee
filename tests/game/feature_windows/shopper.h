// A player on his way to the main menu, and what the bus has heard meanwhile.
#pragma once

#include "game/game_foundation/custom_events/custom_events.h"
#include "stand_ins/store/store.h"
#include "tests/game/customer.h"

namespace feature_windows {

using game_foundation::custom_events::CustomEventTriggerType;
using stand_ins::store::StoreOutcome;
using window_layer::ScenarioType;

class Shopper : public testing::Test {
protected:
    Shopper();
    ~Shopper() override;

    // Nothing greets him there.
    void EnterMenu(int level_index = 3);
    void EnterShop(int level_index = 3);
    stand_ins::store::Store::Behaviour& Store() { return game.Get<stand_ins::store::Store>().behaviour; }
    int Hints();
    // The parameters of each such event, as JSON; objects among them are left out.
    std::vector<std::string> Heard(CustomEventTriggerType type) { return heard_[type]; }

    PlayedGame game;

private:
    std::map<CustomEventTriggerType, std::vector<std::string>> heard_;
    engine::Subscription listening_;
};

} // namespace feature_windows

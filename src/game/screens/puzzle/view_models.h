#pragma once

#include "game/app/api/deferred_animations.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/screens/puzzle/game_view.h"
#include "game/shop/api/store.h"
#include "game/sudoku/api/campaign.h"

namespace screens::puzzle {

// Builds the view model of the puzzle screen. It has the services that only the window needs, and the scenario does
// not.
class GameWindowViewModels {
public:
    GameWindowViewModels(game_foundation::user_data::IUserProfileDataProvider& wallet,
                         app::deferred_animations::IDeferredAnimationsManager& animations,
                         economy::rewards::IRewardDeferredStorage& deferred_rewards,
                         economy::boosters::IBoosterStorageFacade& storage,
                         economy::boosters::IBoostersUnlockModuleFacade& unlocking, shop::IStoreFacade& store,
                         GameWindowTutorialPanel& tutorial_panel)
        : wallet_(wallet),
          animations_(animations),
          deferred_rewards_(deferred_rewards),
          storage_(storage),
          unlocking_(unlocking),
          store_(store),
          tutorial_panel_(tutorial_panel) {}

    GameWindowViewModel Make(const sudoku::campaign::IGameFlowController& flow, const LevelPointer& level,
                             std::shared_ptr<LevelBoosters> boosters, HeldValue<bool> banner_is_visible) const;

private:
    game_foundation::user_data::IUserProfileDataProvider& wallet_;
    app::deferred_animations::IDeferredAnimationsManager& animations_;
    economy::rewards::IRewardDeferredStorage& deferred_rewards_;
    economy::boosters::IBoosterStorageFacade& storage_;
    economy::boosters::IBoostersUnlockModuleFacade& unlocking_;
    shop::IStoreFacade& store_;
    GameWindowTutorialPanel& tutorial_panel_;
};

} // namespace screens::puzzle

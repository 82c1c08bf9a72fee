#include "game/screens/puzzle/view_models.h"

namespace screens::puzzle {

using std::make_shared;

GameWindowViewModel GameWindowViewModels::Make(const sudoku::campaign::IGameFlowController& flow,
                                               const LevelPointer& level, std::shared_ptr<LevelBoosters> boosters,
                                               HeldValue<bool> banner_is_visible) const {
    const bool is_campaign = flow.GameModeType() == sudoku::campaign::GameModeType::Campaign;
    const bool has_store = store_.StoreManager() != nullptr;
    const auto just_level = make_shared<LevelViewModel>(level);
    const auto currency = [&](auto& item) {
        return make_shared<hud::CurrencyPanelViewModel>(item, animations_, deferred_rewards_, Fixed(has_store));
    };

    const auto head = make_shared<GameWindowHudViewModel>();
    head->currencies = make_shared<hud::HudPanelViewModel>(currency(wallet_.Coins()), currency(wallet_.Gems()));
    head->colored_cells_button = just_level;
    head->timer = make_shared<GameWindowTimerViewModel>(level);
    head->timer->timer_moves_backward = is_campaign;
    if (is_campaign) head->level_number = flow.LevelIndex() + 1;

    return {
        .tray = just_level,
        .hud = head,
        .boosters_panel = make_shared<GameWindowBoostersPanelViewModel>(storage_, unlocking_, boosters, level),
        .tutorial_panel = make_shared<GameWindowTutorialPanelViewModel>(level, tutorial_panel_),
        .placement = make_shared<PlacementViewModel>(level, std::move(banner_is_visible)),
        .moments = make_shared<LevelMomentsViewModel>(level, boosters),
        .has_store = has_store,
    };
}

} // namespace screens::puzzle

#include "tests/game/screens/all_windows/window_states.h"

#include "game/screens/api/booster_unlock.h"
#include "tests/game/screens/staged_level.h"
#include "tests/game/screens/staged_services.h"

namespace screens {
namespace {

using economy::boosters::BoosterType;
using window_layer::ScenarioType;
using Stage = std::function<void(PlayedGame&)>;

// --- steps, of which the states are made ---

Stage operator+(Stage first, Stage second) {
    return [=](PlayedGame& game) { first(game), second(game); };
}
Stage Open(ScenarioType type, window_layer::ScenarioModel model = nullptr) {
    return [=](PlayedGame& game) { game.Open(type, model); };
}
Stage AtLevel(int level_index) {
    return [=](PlayedGame& game) {
        auto& campaign = game.Get<sudoku::campaign::ICampaignGameModeFacade>();
        campaign.ResetToLevel(level_index - 1);
        campaign.CompleteCurrentLevel(680, 2, 200);
    };
}
Stage AdsReady() {
    return [](PlayedGame& game) { game.Get<StagedAds>().is_ready = true; };
}
Stage Unlock(BoosterType booster) {
    return [=](PlayedGame& game) { game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(booster); };
}
Stage NewBooster(BoosterType booster) {
    return Open(ScenarioType::BoosterUnlock, BoosterUnlockWindowScenarioModel{.booster_type = booster});
}
Stage Win(int level_index, int stars) {
    return [=](PlayedGame& game) {
        game.Open(ScenarioType::WinLevel, StagedLevel(game, level_index).Win(stars).WinModel());
        game.Run(3);
    };
}
template <class Model>
Stage OutOfTime(ScenarioType type) {
    return [=](PlayedGame& game) { game.Open(type, Model{StagedLevel(game).Fill(0.7f).RunOutOfTime().level}); };
}

} // namespace

const std::vector<WindowState>& WindowStates() {
    using enum ScenarioType;
    static const std::vector<WindowState> states{
        {"start_level", Open(StartLevel, StartLevelWindowScenarioModel{13})},
        {"start_level_with_offers",
         AtLevel(14) + AdsReady() + Unlock(BoosterType::Hint) + Open(StartLevel, StartLevelWindowScenarioModel{13})},
        {"booster_unlock_hint", NewBooster(BoosterType::Hint)},
        {"booster_unlock_magic_lamp", NewBooster(BoosterType::MagicLamp)},
        {"booster_unlock_quick_pick", NewBooster(BoosterType::QuickPick)},
        {"booster_unlock_cell_check", NewBooster(BoosterType::CellCheck)},
        {"booster_unlock_magic_eye", NewBooster(BoosterType::MagicEye)},
        {"win_first_level", Win(0, 3)},
        {"win_two_stars", AtLevel(288) + Win(287, 2)},
        {"time_expired", OutOfTime<TimerExpiredWindowScenarioModel>(TimeExpired)},
        {"time_expired_with_ad", AdsReady() + OutOfTime<TimerExpiredWindowScenarioModel>(TimeExpired)},
        {"lose", AtLevel(13) + OutOfTime<LoseLevelWindowScenarioModel>(LoseLevel)},
    };
    return states;
}

} // namespace screens

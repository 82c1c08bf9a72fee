// The window before a level of the campaign. It shows the level's number and stars. The player starts the level as it
// is, or watches an advertisement for extra time or a booster. A level that is still locked can only be looked at.
#pragma once

#include "engine/texts/localized_text.h"
#include "game/ads/api/ad_manager.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/features_activator/features.h"
#include "game/screens/api/start_level.h"
#include "game/sudoku/api/module.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "game/window_layer/views/bound_view.h"

namespace screens::start_level {

using namespace window_layer;

struct StartLevelWindowViewModel {
    int level_index = 0;
    int stars_count = 0; // the best result so far
    bool is_locked = false;
    bool button_time_enabled = false;
    bool button_booster_enabled = false;
};

class StartLevelWindowScenario final : public BaseWindowScenario {
public:
    StartLevelWindowScenario(sudoku::campaign::ICampaignGameModeFacade& campaign, sudoku::ISudokuModuleFacade& sudoku,
                             economy::boosters::IBoosterStorageFacade& boosters, ads::IAdManager& ads,
                             game_foundation::features_activator::IFeaturesActivator& features,
                             economy::boosters::IBoostersUnlockModuleFacade& unlocking)
        : BaseWindowScenario(ScenarioType::StartLevel),
          campaign_(campaign),
          sudoku_(sudoku),
          boosters_(boosters),
          ads_(ads),
          features_(features),
          unlocking_(unlocking) {}

    void Resume(const ResumeScenarioModel& model) override;

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    ScenarioResult ClosedResult() const override;

    bool CanShowAd(std::string_view ad_id) const;
    void ShowAd(std::string_view ad_id);
    void Play(int additional_time);
    // The first booster that is still locked and unlocks at this level.
    std::optional<economy::boosters::BoosterType> BoosterToUnlock() const;

    sudoku::campaign::ICampaignGameModeFacade& campaign_;
    sudoku::ISudokuModuleFacade& sudoku_;
    economy::boosters::IBoosterStorageFacade& boosters_;
    ads::IAdManager& ads_;
    game_foundation::features_activator::IFeaturesActivator& features_;
    economy::boosters::IBoostersUnlockModuleFacade& unlocking_;
    int level_index_ = 0;
};

class StartLevelWindowView final : public BaseSpecificUiElementView<StartLevelWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("params_title", &StartLevelWindowView::params_title_);
        type.Field("stars", &StartLevelWindowView::stars_);
        type.Field("locked", &StartLevelWindowView::locked_);
        type.Field("locked_text", &StartLevelWindowView::locked_text_);
        type.Field("button_play", &StartLevelWindowView::button_play_);
        type.Field("button_add_time", &StartLevelWindowView::button_add_time_);
        type.Field("button_free_cell_check", &StartLevelWindowView::button_free_cell_check_);
    }

private:
    void OnStartActive() override;

    Ref<engine::texts::LocalizedText> params_title_, locked_text_;
    std::vector<Ref<SceneObject>> stars_;
    Ref<SceneObject> locked_, button_play_, button_add_time_, button_free_cell_check_;
};

} // namespace screens::start_level

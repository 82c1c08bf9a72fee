// Presents a booster that the player has just unlocked: its picture, its name and what it does.
#pragma once

#include "engine/texts/localized_text.h"
#include "engine/ui/image.h"
#include "game/economy/api/booster_configs.h"
#include "game/screens/api/booster_unlock.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "game/window_layer/views/bound_view.h"

namespace screens::booster_unlock {

using namespace window_layer;

struct BoosterUnlockWindowViewModel {
    economy::boosters::BoosterViewDataModel booster_view_data;
    economy::boosters::BoosterLocalizationDataModel booster_localization_data;
};

class BoosterUnlockWindowScenario final : public BaseWindowScenario {
public:
    explicit BoosterUnlockWindowScenario(economy::boosters::IBoosterStorageFacade& boosters)
        : BaseWindowScenario(ScenarioType::BoosterUnlock), boosters_(boosters) {}

private:
    void InitActionsStorage() override { CompleteOnClose(WindowType::BoosterUnlock); }
    engine::Routine OnExecute() override;
    ScenarioResult ClosedResult() const override { return start_result_; }

    economy::boosters::IBoosterStorageFacade& boosters_;
    StartLevelWindowScenarioResult start_result_;
};

class BoosterUnlockWindowView final : public BaseSpecificUiElementView<BoosterUnlockWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("text_title", &BoosterUnlockWindowView::text_title_);
        type.Field("text_description", &BoosterUnlockWindowView::text_description_);
        type.Field("image_booster_icon", &BoosterUnlockWindowView::image_booster_icon_);
    }

private:
    void OnStartActive() override;
    void OnStopActive() override;
    engine::Routine LoadIcon();
    void ShowIcon(std::shared_ptr<engine::graphics::Sprite> icon);

    Ref<engine::texts::LocalizedText> text_title_, text_description_;
    Ref<engine::ui::Image> image_booster_icon_;
    // The load of the current picture. Starting another ends it, so that a slow one can't show the picture of another
    // booster.
    engine::Routine loading_;
};

} // namespace screens::booster_unlock

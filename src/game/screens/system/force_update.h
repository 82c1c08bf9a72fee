// Suggests, or demands, a newer version of the game.
#pragma once

#include "engine/texts/localized_text.h"
#include "game/app/api/force_update.h"
#include "game/window_layer/api/back_button.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "game/window_layer/views/bound_view.h"

namespace screens::system {

using namespace window_layer;

// Filled once when the window opens. The description carries a localization key, which the view
// sets as the term of its label.
struct ForceUpdateWindowViewModel {
    bool is_skippable = false;
    LocalizationTextDataModel description;
};

// Blocks the back button under its own address as the key, so AddBlocker and RemoveBlocker must
// get the same object.
class ForceUpdateWindowScenario final : public BaseWindowScenario {
public:
    ForceUpdateWindowScenario(app::force_update::IForceUpdateManager& updates, IDeviceBackButtonController& back_button)
        : BaseWindowScenario(ScenarioType::ForceUpdate), updates_(updates), back_button_(back_button) {}

    // Removes the blocker before the base class finishes. As this is a plain function that returns
    // the base's task, the removal happens at the call and not when the task is awaited.
    engine::Task<> Finish() override;

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;

    app::force_update::IForceUpdateManager& updates_;
    IDeviceBackButtonController& back_button_;
};

class ForceUpdateWindowView final : public BaseSpecificUiElementView<ForceUpdateWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("close_button", &ForceUpdateWindowView::close_button_);
        type.Field("description_label", &ForceUpdateWindowView::description_label_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

    // Hidden when the update can't be skipped, which leaves the player just the update button.
    Ref<SceneObject> close_button_;
    Ref<engine::texts::LocalizedText> description_label_;
};

} // namespace screens::system

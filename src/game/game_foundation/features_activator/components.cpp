/*
 * Reads whether an element is active and passes the answer to the virtual `ChangeState`, which
 * acts on the object or on a control.
 */
#include "game/game_foundation/features_activator/components.h"

namespace game_foundation::features_activator {

void ActivatableFeatureComponent::Initialize(IFeaturesActivator& features_activator) {
    // Holds `this` and the activator by reference, so both have to outlive the subscription that
    // copies it.
    const auto show = [this, &features_activator] {
        ChangeState(features_activator.IsFeatureElementActive(feature_name_, feature_element_name_));
    };
    show();
    // The changed feature's name is ignored: a change of any feature makes the component read its
    // own element again.
    if (follows_changes_)
        changes_ = features_activator.FeatureChanged.Subscribe([show](const std::string&) { show(); });
}

void ClickableActivatableFeatureComponent::ChangeState(bool is_active) {
    if (!control_) control_ = GetObject().Get<engine::ui::Control>();
    if (!control_) return;
    if (activate_type_ == ClickableFeatureComponentActivateType::Interactable)
        control_->SetInteractable(is_active);
    else
        control_->SetEnabled(is_active);
}

} // namespace game_foundation::features_activator

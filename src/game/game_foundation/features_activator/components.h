// Components of window templates that show whether an element of a feature is active.
#pragma once

#include "engine/ui/control.h"
#include "game/game_foundation/features_activator/features.h"

namespace game_foundation::features_activator {

// Shows or hides its whole object.
class ActivatableFeatureComponent : public engine::scene::Component, public IActivatableFeatureComponent {
public:
    void Initialize(IFeaturesActivator& features_activator) override;
    void Clear() override { changes_.End(); }

    static void Describe(auto& type) {
        type.Field("feature_name", &ActivatableFeatureComponent::feature_name_);
        type.Field("feature_element_name", &ActivatableFeatureComponent::feature_element_name_);
        type.Field("subscribe_on_feature_activator_changed", &ActivatableFeatureComponent::follows_changes_);
    }

protected:
    virtual void ChangeState(bool is_active) { GetObject().SetActive(is_active); }

private:
    std::string feature_name_, feature_element_name_;
    bool follows_changes_ = false;
    engine::Subscription changes_;
};

NAMED_ENUM(ClickableFeatureComponentActivateType, std::int32_t, Interactable, Enabled)

// Lets a button or a toggle be used, or switches the whole control on and off.
class ClickableActivatableFeatureComponent final : public ActivatableFeatureComponent {
public:
    static void Describe(auto& type) {
        type.template Base<ActivatableFeatureComponent>();
        type.Field("activate_type", &ClickableActivatableFeatureComponent::activate_type_);
        type.Field("control", &ClickableActivatableFeatureComponent::control_);
    }

private:
    void ChangeState(bool is_active) override;

    ClickableFeatureComponentActivateType activate_type_ = ClickableFeatureComponentActivateType::Interactable;
    // Without one, the control on the same object is used.
    engine::Ref<engine::ui::Control> control_;
};

// Switches another component on and off.
class EnabledFeatureComponent final : public ActivatableFeatureComponent {
public:
    static void Describe(auto& type) {
        type.template Base<ActivatableFeatureComponent>();
        type.Field("component", &EnabledFeatureComponent::component_);
    }

private:
    void ChangeState(bool is_active) override {
        if (component_) component_->SetEnabled(is_active);
    }

    engine::Ref<engine::scene::Component> component_;
};

} // namespace game_foundation::features_activator

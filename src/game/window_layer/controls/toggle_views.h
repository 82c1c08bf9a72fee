// Switches for settings that are on or off.
#pragma once

#include "engine/animation/animator.h"
#include "engine/ui/control.h"
#include "game/window_layer/held.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::controls {

struct ToggleViewModel final : IViewModelMarkup {
    using Flag = DynamicValueModel<bool>;
    ToggleViewModel(UiElementActionType action_type, std::shared_ptr<Flag> is_on)
        : action_type(action_type), is_on(std::move(is_on)) {}
    ToggleViewModel(UiElementActionType action_type, bool is_on)
        : ToggleViewModel(action_type, std::make_shared<Flag>(is_on)) {}

    const UiElementActionType action_type;
    const std::shared_ptr<Flag> is_on;
};

struct ToggleSoundViewModel final : IViewModelMarkup {
    explicit ToggleSoundViewModel(HeldValue<bool> is_lock) : is_lock(std::move(is_lock)) {}
    const HeldValue<bool> is_lock;
};

// A switch that does not change its setting by itself: its action carries the model's `std::shared_ptr<Flag>`, which
// the scenario changes. The flag "IsOn" of its animator follows.
class ToggleView final : public BaseSpecificUiElementView<ToggleViewModel> {
public:
    Ref<engine::animation::Animator> animator;
    Ref<Button> toggle_button;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("animator", &ToggleView::animator);
        type.Field("toggle_button", &ToggleView::toggle_button);
    }

private:
    void OnModelResolve() override { Show(); }
    void OnStartActive() override;
    void OnButtonsSubscribe(ButtonsPool& buttons) override;
    void Show();
};

// A switch that changes its view model itself, and then sends an action with the new `bool`. Later changes of the model
// by others are not shown.
class SimpleToggleView final : public BaseSpecificUiElementView<ToggleViewModel> {
public:
    Ref<engine::ui::Toggle> toggle_button;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("toggle_button", &SimpleToggleView::toggle_button);
    }

private:
    void OnStartActive() override;
    void Tell(bool is_on);
};

} // namespace window_layer::controls

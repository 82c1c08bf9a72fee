// Views and components that turn keys and touches into actions and events, without a button.
#pragma once

#include "engine/ui/pointer.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer::controls {

struct InputKeyHandlerViewModel final : IViewModelMarkup {};
struct MousePointerHandlerViewModel final : IViewModelMarkup {};

// Sends `KeyboardKeyUp` with the key's code when the space bar is released.
class InputKeyHandlerView final : public BaseSpecificUiElementView<InputKeyHandlerViewModel> {
public:
    void Update(float) override;
};

// Sends `PointerDown` and `PointerUp`. A finger that slides off the element counts as lifted.
class MousePointerHandlerView : public BaseSpecificUiElementView<MousePointerHandlerViewModel>,
                                public engine::ui::IPressReceiver,
                                public engine::ui::IHoverReceiver {
public:
    void OnPointerDown(const engine::ui::PointerEvent&) override { OnActionDone(UiElementActionType::PointerDown); }
    void OnPointerExit(const engine::ui::PointerEvent&) override { OnActionDone(UiElementActionType::PointerUp); }
    void OnPointerUp(const engine::ui::PointerEvent&) override { OnActionDone(UiElementActionType::PointerUp); }
};

class MousePointerHandlerComponent final : public engine::scene::Component,
                                           public engine::ui::IPressReceiver,
                                           public engine::ui::IHoverReceiver {
public:
    engine::Event<const engine::ui::PointerEvent&> PointerDown, PointerExit, PointerUp;

    void OnPointerDown(const engine::ui::PointerEvent& event) override { PointerDown.Raise(event); }
    void OnPointerExit(const engine::ui::PointerEvent& event) override { PointerExit.Raise(event); }
    void OnPointerUp(const engine::ui::PointerEvent& event) override { PointerUp.Raise(event); }
};

} // namespace window_layer::controls

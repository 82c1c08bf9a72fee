// What lies unseen over the controls of a step: the ways through its touch blocker, and stand-ins for things of the
// world.
#pragma once

#include "game/render/api/render_manager.h"
#include "game/tutorial/views/configs.h"
#include "game/tutorial/views/view_element.h"
#include "library/ui_framework/windows/registered_elements.h"

namespace tutorial::views {

using ui_framework::windows::RegisteredClickableUiElement;
using ui_framework::windows::RegisteredPointerEventHandlerUiElement;
using ui_framework::windows::RegisteredUiElement;
using ui_framework::windows::RegisteredUiElementsStorage;

struct ClickTargetViewModel {
    Ref<SceneObject> parent;
    Ref<RegisteredClickableUiElement> target_element;
};

// Hands clicks, presses and releases on to its control, and follows it.
class TutorialGraphClickTargetView final : public TutorialGraphSpecificViewElement<ClickTargetViewModel> {
public:
    void LateUpdate(float) override;
    static void Describe(auto& type) { type.Field("button", &TutorialGraphClickTargetView::button_); }

private:
    void OnInitialize() override;

    Ref<ui_framework::windows::ExtendedButton> button_;
    std::optional<RectPlace> target_place_;
};

struct PointerEventHandlerTargetViewModel {
    Ref<SceneObject> parent;
    Ref<RegisteredPointerEventHandlerUiElement> target_element;
};

// Hands every pointer event on to its control. It follows the control's position, but not its size.
class TutorialGraphPointerEventHandlerTargetView final
    : public TutorialGraphSpecificViewElement<PointerEventHandlerTargetViewModel> {
public:
    void LateUpdate(float) override;
    static void Describe(auto& type) {
        type.Field("pointer_event_handler", &TutorialGraphPointerEventHandlerTargetView::pointer_event_handler_);
    }

private:
    void OnInitialize() override;

    Ref<ui_framework::windows::PointerEventHandler> pointer_event_handler_;
};

struct TutorialGraphElementProxyViewModel {
    Ref<SceneObject> holder;
    Ref<RegisteredUiElement> parent_element;
    RegisteredUiElementsStorage* elements = nullptr;
    render::IGameRenderManager* cameras = nullptr;
    TutorialElementProxyConfig config;
    std::string window_token;
};

// An element of the window, for as long as its step is shown. It does not follow what it stands for.
class TutorialGraphElementProxyView final
    : public TutorialGraphSpecificViewElement<TutorialGraphElementProxyViewModel> {
public:
    void Clear() override;
    static void Describe(auto& type) {
        type.Field("registered_ui_element", &TutorialGraphElementProxyView::registered_ui_element_);
    }

private:
    void OnInitialize() override;

    Ref<RegisteredUiElement> registered_ui_element_;
};

} // namespace tutorial::views

// The interfaces between views and the windows manager.
#pragma once

#include "engine/base/event.h"
#include "engine/scene/scene_object.h"
#include "library/ui_framework/custom_objects/custom_object.h"

namespace engine::ui {
class Canvas;
}

namespace ui_framework::windows {

using custom_objects::CustomObjectTokenArgs;
using custom_objects::ICustomObject;
using engine::scene::SceneObject;

struct IInfrastructureHolder;
class ButtonsPool;

// Tokens of actions that every window has.
namespace window_tokens {
constexpr std::string_view initialize_window = "Initialize", unknown_window = "Unknown_Window",
                           close_window = "Close_Window", any_button_clicked = "any_button_clicked";
}

// Views use this to report what the player does.
struct ActionContainer {
    engine::Event<const CustomObjectTokenArgs&> ActionDone;
    void OnActionDone(std::string_view action_token, ICustomObject data = {}) const {
        ActionDone.Raise({std::string(action_token), std::move(data)});
    }
};

// A part of the view that changes while the window is blocked.
struct IBlockableView {
    virtual ~IBlockableView() = default;
    virtual void Block() = 0;
    virtual void Unblock() = 0;
};

// The view of a window, or of an element that was added to an open window. The operations are called in this order.
class IElementView {
public:
    virtual ~IElementView() = default;

    // Null when the object has been destroyed.
    virtual SceneObject* GetSceneObject() const = 0;
    // Null when no part of the view changes while the window is blocked.
    virtual IBlockableView* BlockableView() const = 0;
    virtual engine::Event<const CustomObjectTokenArgs&>& ActionDone() = 0;

    // Called only for windows. An element is already in its place.
    virtual void SetParent(SceneObject& canvas) = 0;
    virtual void SetViewInfrastructure(const IInfrastructureHolder& infrastructure) = 0;
    virtual void Initialize() = 0;
    // Also called whenever the safe area changes. `area` is in pixels of the screen.
    virtual void ApplySafeArea(const engine::Rectangle& area) = 0;
    // Called only for windows.
    virtual void UnsubscribeAllActions() = 0;
    virtual void Clear() = 0;
};

// Creates the views of windows and elements.
class IWindowObjectCallbacks {
public:
    virtual ~IWindowObjectCallbacks() = default;
    virtual std::shared_ptr<IElementView> OnWindowObjectCreated(SceneObject& object, engine::ui::Canvas& canvas,
                                                                const std::string& window_token) = 0;
};

// --- what a component of a view may want to know ---

struct ICanvasHolder {
    virtual ~ICanvasHolder() = default;
    virtual void SetRelatedCanvas(engine::ui::Canvas& canvas) = 0;
};
struct IActiveWindow {
    virtual ~IActiveWindow() = default;
    virtual void SetWindowToken(const std::string& window_token) = 0;
    virtual void StartActive() = 0;
    virtual void StopActive() = 0;
};
struct IButtonsSubscriber {
    virtual ~IButtonsSubscriber() = default;
    virtual void SubscribeActions(ButtonsPool& buttons, std::string_view close_action_token,
                                  const std::shared_ptr<ActionContainer>& actions) = 0;
    virtual void UnsubscribeActions(ButtonsPool& buttons) = 0;
};
struct IRegisteredView {
    virtual ~IRegisteredView() = default;
    virtual void OnElementRegistered(const std::string& id, SceneObject& element) = 0;
    virtual void OnElementUnRegistered(const std::string& id, SceneObject& element) = 0;
};

} // namespace ui_framework::windows

// Controls that can be found by name from outside their window: the tutorial points at them and lets only them be
// pressed, and rewards fly to them.
#pragma once

#include "library/ui_framework/windows/extended_controls.h"

namespace ui_framework::windows {

class RegisteredUiElement : public engine::scene::Component {
public:
    std::string id;
    static void Describe(auto& type) { type.Field("id", &RegisteredUiElement::id); }
};

// A control that other code can use like a finger. Without a target it does nothing.
class RegisteredClickableUiElement : public RegisteredUiElement {
public:
    engine::Event<RegisteredClickableUiElement&> Clicked;

    // Whether the target itself is interactable, whatever its parents say.
    bool IsInteractable() const { return Target() && Target()->IsInteractable(); }
    void SetInteractable(bool is_interactable) {
        if (Target()) Target()->SetInteractable(is_interactable);
    }
    virtual void OnTargetClick() = 0;
    virtual void OnTargetPress() {}
    virtual void OnTargetRelease() {}

    void OnDestroy() override { clicks_.End(); }

protected:
    virtual engine::ui::Control* Target() const = 0;
    engine::Subscription clicks_;
};

// A button. `OnTargetPress` and `OnTargetRelease` work only if it is an `ExtendedButton`.
class RegisteredButtonElement final : public RegisteredClickableUiElement {
public:
    void SetTarget(engine::ui::Button* target);
    void OnTargetClick() override;
    void OnTargetPress() override;
    void OnTargetRelease() override;
    void Awake() override { SetTarget(target_.Get()); }

    static void Describe(auto& type) {
        type.template Base<RegisteredUiElement>();
        type.Field("target", &RegisteredButtonElement::target_);
    }

private:
    engine::ui::Control* Target() const override { return target_.Get(); }
    engine::Ref<engine::ui::Button> target_;
};

// A toggle. `Clicked` is raised whenever its value changes.
class RegisteredToggleElement final : public RegisteredClickableUiElement {
public:
    void SetTarget(engine::ui::Toggle* target);
    // Reports the opposite value to the toggle's listeners without changing the toggle.
    void OnTargetClick() override;
    void Awake() override { SetTarget(target_.Get()); }

    static void Describe(auto& type) {
        type.template Base<RegisteredUiElement>();
        type.Field("target", &RegisteredToggleElement::target_);
    }

private:
    engine::ui::Control* Target() const override { return target_.Get(); }
    engine::Ref<engine::ui::Toggle> target_;
};

// An object that accepts touches from other code.
struct RegisteredPointerEventHandlerUiElement final : RegisteredUiElement {
    engine::Ref<PointerEventHandler> pointer_event_handler;

    static void Describe(auto& type) {
        type.template Base<RegisteredUiElement>();
        type.Field("target", &RegisteredPointerEventHandlerUiElement::pointer_event_handler);
    }
};

struct UiElementRegisteredEventArgs {
    const std::string& window_token;
    const std::string& element_id;
    engine::scene::SceneObject& element;
};

// The registered elements of each window, by window token. They stay until they are unregistered or destroyed.
class RegisteredUiElementsStorage {
    using Element = engine::Ref<RegisteredUiElement>;

public:
    // Throw `NullError` for a null element. In a list, the elements before it are registered all the same.
    void Register(const std::string& window_token, const Element& element);
    void Register(const std::string& window_token, const std::vector<Element>& elements);
    void UnRegister(const std::string& window_token, RegisteredUiElement& element);
    // Does not raise `ElementUnRegistered`.
    void UnRegister(const std::string& window_token, const std::vector<Element>& elements);
    void UnRegisterAll(const std::string& window_token) { elements_.erase(window_token); }

    // Null when no element has this id.
    RegisteredUiElement* TryGetElement(const std::string& window_token, std::string_view id) const;
    // Throws `KeyError` when no element has this id.
    RegisteredUiElement& GetElement(const std::string& window_token, std::string_view id) const;

    // Raised at every call, even if the element was registered before, or was not registered at all.
    engine::Event<const UiElementRegisteredEventArgs&> ElementRegistered, ElementUnRegistered;

private:
    std::map<std::string, std::vector<Element>> elements_;
};

} // namespace ui_framework::windows

// Controls of a window that others find by name: the tutorial points at them and lets only them be pressed, rewards fly
// to them.
#pragma once

#include "library/ui_framework/windows/extended_controls.h"

namespace ui_framework::windows {

class RegisteredUiElement : public engine::scene::Component {
public:
    std::string id;
    static void Describe(auto& type) { type.Field("id", &RegisteredUiElement::id); }
};

// One that can be used from outside as if a finger did it. Nothing happens while it has no target.
class RegisteredClickableUiElement : public RegisteredUiElement {
public:
    engine::Event<RegisteredClickableUiElement&> Clicked;

    // The target's own flag.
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

// An extended button can be pressed and released as well.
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

// Counts as clicked whenever its value changes.
class RegisteredToggleElement final : public RegisteredClickableUiElement {
public:
    void SetTarget(engine::ui::Toggle* target);
    // Tells the toggle's listeners of a change, without one.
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

// One that takes touches which were meant for something else.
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

// By the token of their window. They stay until they are unregistered or destroyed.
class RegisteredUiElementsStorage {
    using Element = engine::Ref<RegisteredUiElement>;

public:
    // Throw `NullError` for a missing element; the ones before it are registered by then.
    void Register(const std::string& window_token, const Element& element);
    void Register(const std::string& window_token, const std::vector<Element>& elements);
    void UnRegister(const std::string& window_token, RegisteredUiElement& element);
    // Without telling anybody.
    void UnRegister(const std::string& window_token, const std::vector<Element>& elements);
    void UnRegisterAll(const std::string& window_token) { elements_.erase(window_token); }

    // Null when there is none of that name.
    RegisteredUiElement* TryGetElement(const std::string& window_token, std::string_view id) const;
    // Throws `KeyError` then.
    RegisteredUiElement& GetElement(const std::string& window_token, std::string_view id) const;

    // Also for an element that was registered already, or was not.
    engine::Event<const UiElementRegisteredEventArgs&> ElementRegistered, ElementUnRegistered;

private:
    std::map<std::string, std::vector<Element>> elements_;
};

} // namespace ui_framework::windows

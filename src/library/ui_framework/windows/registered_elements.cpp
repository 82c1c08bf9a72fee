/*
 * Lets other code find a window's controls by token and id and work them from outside. A button or
 * toggle element listens to its target and passes the target's event on as `Clicked`. In the other
 * direction it raises the target's event itself, so a simulated click comes back as `Clicked` too.
 * The storage keeps a list of references for each window token, and an element can be looked up
 * only after it was registered there.
 */
#include "library/ui_framework/windows/registered_elements.h"

namespace ui_framework::windows {

using engine::ui::Button;
using engine::ui::Toggle;

void RegisteredButtonElement::SetTarget(Button* target) {
    target_ = target;
    // The new subscription replaces the old one, so a former target no longer raises `Clicked`.
    // `Awake` comes through here with the target from the data, which may be null.
    clicks_ = target ? target->onClick.Subscribe([this] { Clicked.Raise(*this); }) : engine::Subscription();
}
void RegisteredButtonElement::OnTargetClick() {
    if (target_) target_->onClick.Raise();
}
void RegisteredButtonElement::OnTargetPress() {
    // A plain `Button` has no press event, so the cast gives null and nothing happens.
    if (auto* const button = dynamic_cast<ExtendedButton*>(target_.Get())) button->onPress.Raise();
}
void RegisteredButtonElement::OnTargetRelease() {
    if (auto* const button = dynamic_cast<ExtendedButton*>(target_.Get())) button->onRelease.Raise();
}

void RegisteredToggleElement::SetTarget(Toggle* target) {
    target_ = target;
    clicks_ = target ? target->ValueChanged.Subscribe([this](bool) { Clicked.Raise(*this); }) : engine::Subscription();
}
void RegisteredToggleElement::OnTargetClick() {
    if (target_) target_->ValueChanged.Raise(!target_->IsOn());
}

void RegisteredUiElementsStorage::Register(const std::string& window_token, const Element& element) {
    if (!element) throw engine::NullError("Registered element for window type: " + window_token + " is null");
    auto& elements = elements_[window_token];
    // A second registration of the same element adds no second entry, so one removal is enough.
    if (std::ranges::find(elements, element) == elements.end()) elements.push_back(element);
    ElementRegistered.Raise({window_token, element->id, element->GetObject()});
}
void RegisteredUiElementsStorage::Register(const std::string& window_token, const std::vector<Element>& elements) {
    for (const Element& element : elements) Register(window_token, element);
}

void RegisteredUiElementsStorage::UnRegister(const std::string& window_token, RegisteredUiElement& element) {
    // The explicit vector selects the overload for lists, which does the removal.
    UnRegister(window_token, std::vector<Element>{element});
    ElementUnRegistered.Raise({window_token, element.id, element.GetObject()});
}
void RegisteredUiElementsStorage::UnRegister(const std::string& window_token, const std::vector<Element>& elements) {
    if (const auto window = elements_.find(window_token); window != elements_.end())
        std::erase_if(window->second, [&](const Element& element) {
            // References that have become null are dropped along with the listed elements.
            return !element || std::ranges::find(elements, element) != elements.end();
        });
}

RegisteredUiElement* RegisteredUiElementsStorage::TryGetElement(const std::string& window_token,
                                                                std::string_view id) const {
    const auto window = elements_.find(window_token);
    if (window == elements_.end()) return nullptr;
    // Ids are not checked for uniqueness: with two equal ids in a window, the one registered first
    // is found.
    const auto found =
        std::ranges::find_if(window->second, [&](const Element& element) { return element && element->id == id; });
    return found == window->second.end() ? nullptr : found->Get();
}
RegisteredUiElement& RegisteredUiElementsStorage::GetElement(const std::string& window_token,
                                                             std::string_view id) const {
    if (RegisteredUiElement* const element = TryGetElement(window_token, id)) return *element;
    throw engine::KeyError("Registered element data for window " + window_token + " with id " + std::string(id) +
                           " doesn't exist");
}

} // namespace ui_framework::windows

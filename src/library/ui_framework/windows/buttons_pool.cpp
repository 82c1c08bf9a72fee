/*
 * Keeps one click subscription per button under its instance id, and a click runs the shared
 * callback first.
 */
#include "library/ui_framework/windows/buttons_pool.h"

namespace ui_framework::windows {

using engine::ui::Button;

void ButtonsPool::Subscribe(const engine::Ref<Button>& button, std::function<void()> click) {
    if (!button) return;
    clicks_[button->InstanceId()] = button->onClick.Subscribe([this, button, click = std::move(click)] {
        if (any_button_) any_button_(*button);
        if (click) click();
    });
}

void ButtonsPool::Unsubscribe(const Button& button) {
    // erase returns how many entries it removed, so 0 means that the id was unknown.
    if (!clicks_.erase(button.InstanceId()))
        throw engine::KeyError("button " + button.GetObject().name + " was not subscribed");
}

} // namespace ui_framework::windows

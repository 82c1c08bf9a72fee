// The subscriptions to the buttons of one view.
#pragma once

#include "engine/ui/control.h"

namespace ui_framework::windows {

class ButtonsPool {
public:
    // `any_button` is called before the button's own action.
    explicit ButtonsPool(std::function<void(engine::ui::Button&)> any_button = {})
        : any_button_(std::move(any_button)) {}

    // Ignores a null button. A second action for the same button replaces the first one.
    void Subscribe(const engine::Ref<engine::ui::Button>& button, std::function<void()> click);
    // Throws `KeyError` for a button that was not subscribed.
    void Unsubscribe(const engine::ui::Button& button);
    void UnsubscribeAll() { clicks_.clear(); }

private:
    std::function<void(engine::ui::Button&)> any_button_;
    std::map<std::int32_t, engine::Subscription> clicks_; // by the id of the button
};

} // namespace ui_framework::windows

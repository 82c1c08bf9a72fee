// The buttons of one view.
#pragma once

#include "engine/ui/control.h"

namespace ui_framework::windows {

class ButtonsPool {
public:
    // `any_button` hears of every click first.
    explicit ButtonsPool(std::function<void(engine::ui::Button&)> any_button = {})
        : any_button_(std::move(any_button)) {}

    // A button that is missing is left out. Another action takes the place of the earlier one.
    void Subscribe(const engine::Ref<engine::ui::Button>& button, std::function<void()> click);
    // Throws `KeyError` for one that was not subscribed.
    void Unsubscribe(const engine::ui::Button& button);
    void UnsubscribeAll() { clicks_.clear(); }

private:
    std::function<void(engine::ui::Button&)> any_button_;
    std::map<std::int32_t, engine::Subscription> clicks_; // by the button's id
};

} // namespace ui_framework::windows

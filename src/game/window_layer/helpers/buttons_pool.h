// Buttons of something that is no view of a window.
#pragma once

#include "library/ui_framework/windows/buttons_pool.h"

namespace window_layer::helpers {

// As that of the framework, but a button that was never subscribed can be unsubscribed.
class ButtonsPool final : public ui_framework::windows::ButtonsPool {
public:
    using ui_framework::windows::ButtonsPool::ButtonsPool;

    void Unsubscribe(const engine::ui::Button& button) {
        try {
            ui_framework::windows::ButtonsPool::Unsubscribe(button);
        } catch (const engine::KeyError& error) {
            engine::LogWarning("helpers.ButtonsPool", error.what());
        }
    }
};

} // namespace window_layer::helpers

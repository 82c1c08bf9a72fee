// Click handlers for buttons that belong to no window's view.
#pragma once

#include "library/ui_framework/windows/buttons_pool.h"

namespace window_layer::helpers {

// Differs from the framework's pool in one thing: unsubscribing a button that was never subscribed only logs a warning.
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

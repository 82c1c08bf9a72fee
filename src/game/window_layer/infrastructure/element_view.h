// Connects the object of a window, or of an element inside one, with the window's controller: it starts and stops the
// object's view, and passes on its actions, its buttons and the back key.
#pragma once

#include "game/window_layer/api/window_infrastructure.h"

namespace window_layer {

class WindowObjectCallbacks final : public ui_framework::windows::IWindowObjectCallbacks {
public:
    explicit WindowObjectCallbacks(IWindowInfrastructure& infrastructure) : infrastructure_(infrastructure) {}

    std::shared_ptr<ui_framework::windows::IElementView> OnWindowObjectCreated(
        engine::scene::SceneObject& object, engine::ui::Canvas& canvas, const std::string& window_token) override;

private:
    IWindowInfrastructure& infrastructure_;
};

} // namespace window_layer

// Owns the `NavigationManager` and the `WindowsManager`, which two steps of the game's start create.
#pragma once

#include "engine/base/container.h"
#include "game/window_layer/api/open_windows.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "library/ui_framework/windows/windows_manager.h"

namespace window_layer {

// Every scenario of the game. Building the navigation from two with the same token fails.
struct AllScenarios {
    explicit AllScenarios(const std::vector<ui_framework::navigation::BaseScenario*>& registered) : list(registered) {}

    std::vector<ui_framework::navigation::BaseScenario*> list;
};

class WindowSystem final : public IOpenWindows {
public:
    explicit WindowSystem(engine::Container& services) : services_(services) {}

    // Two steps of the game's start. After the first there is a `NavigationManager` with every registered scenario.
    void BuildNavigation();
    // Needs the pools and the cameras. Afterwards there is a `WindowsManager`.
    void BuildWindows();

    std::string CurrentWindowToken() const override;
    const IBaseWindowScenario* CurrentScenario() const override;
    bool IsUiElementRegistered(WindowType type, std::string_view element_id) const override;

    // Null while no window is open.
    ui_framework::windows::WindowPointer CurrentWindow() const;

private:
    engine::Container& services_;
    std::unique_ptr<ui_framework::navigation::NavigationManager> navigation_;
    std::unique_ptr<ui_framework::windows::WindowsManager> windows_;
    engine::Subscriptions subscriptions_;
};

} // namespace window_layer

// Builds the windows manager. Every part has a default, with which windows open but do nothing.
//
//     services.Add<WindowsManager>([](engine::Container& services) {
//         return WindowsManagerBuilder::New()
//             .WithWindowsConfig(services.Get<IWindowsProvider>())
//             .WithInfrastructure(services.Get<WindowInfrastructure>())
//             .Build();
//     });
#pragma once

#include "library/ui_framework/windows/windows_manager.h"

namespace ui_framework::windows {

class WindowsManagerBuilder {
public:
    static WindowsManagerBuilder New() { return {}; }

    // --- these live as long as the manager ---
    WindowsManagerBuilder& WithCanvasSettings(const UiScriptableConfigProvider& config);
    WindowsManagerBuilder& WithWindowsConfig(IWindowsProvider& templates);
    WindowsManagerBuilder& WithCustomLoadStrategy(ILoadStrategy& loading);
    WindowsManagerBuilder& WithWindowObjectCallbacks(IWindowObjectCallbacks& views);
    // The camera for windows that are loaded without one.
    WindowsManagerBuilder& WithUiCamera(engine::graphics::Camera& camera);
    template <std::derived_from<BaseViewInfrastructure> T>
    WindowsManagerBuilder& WithInfrastructure(T& infrastructure) {
        manager_->infrastructure_ = std::make_unique<InfrastructureHolder<T>>(infrastructure);
        return *this;
    }

    WindowsManagerBuilder& WithEngineLogger() { return WithCustomLogger(std::make_shared<logger::EngineLogger>()); }
    WindowsManagerBuilder& WithCustomLogger(std::shared_ptr<logger::ILogger> logger);

    // The new manager replaces `WindowsManager::Current`.
    std::unique_ptr<WindowsManager> Build();

private:
    WindowsManagerBuilder();
    std::unique_ptr<WindowsManager> manager_;
};

} // namespace ui_framework::windows

/*
 * Builds the navigation and the window manager, connects them with rendering and the bindings, and
 * answers questions about what is open. BuildNavigation() has to run before BuildWindows(), which
 * subscribes to the navigation's events. The queries for the current window and scenario may come
 * earlier and then report that there is none.
 */
#include "game/window_layer/infrastructure/window_system.h"

#include "game/window_layer/infrastructure/bindings_windows_linker.h"
#include "game/window_layer/infrastructure/element_view.h"
#include "library/ui_framework/windows/registered_elements.h"
#include "library/ui_framework/windows/ui_config.h"
#include "library/ui_framework/windows/windows_manager_builder.h"

namespace window_layer {

using namespace ui_framework::navigation;
using namespace ui_framework::windows;

void WindowSystem::BuildNavigation() {
    navigation_ =
        NavigationManagerBuilder::New().WithEngineLogger().WithScenarios(services_.Get<AllScenarios>().list).Build();
}

void WindowSystem::BuildWindows() {
    auto& render = services_.Get<render::IGameRenderManager>();
    services_.Get<CanvasSafeAreaHelper>().Initialize();
    windows_ = WindowsManagerBuilder::New()
                   .WithWindowObjectCallbacks(services_.Get<WindowObjectCallbacks>())
                   .WithWindowsConfig(services_.Get<IWindowsProvider>())
                   .WithCanvasSettings(services_.Get<UiScriptableConfigProvider>())
                   .WithUiCamera(render.UiCamera())
                   .WithEngineLogger()
                   .WithCustomLoadStrategy(services_.Get<ILoadStrategy>())
                   .WithInfrastructure(services_.Get<IWindowInfrastructure>())
                   .Build();

    auto& linker = services_.Get<BindingsWindowsLinker>();
    // Done before the linker receives window callbacks, so the first window's nested views are
    // already passed on to its controller.
    linker.CreateBindingsController();
    // The subscriptions are declared after both managers in the class, so they are destroyed
    // before them.
    subscriptions_ += windows_->AddWindowCallbacks(linker);
    // One screen gives way to the next behind a still picture, which goes when the next window is bound.
    subscriptions_ += navigation_->LastScenarioCompleted.Subscribe(
        [&render](const std::function<void()>& complete) { render.DisableRendering(complete); });
    // The picture also goes when no window will follow.
    subscriptions_ += navigation_->StackEmptied.Subscribe([&render](const std::string&) { render.EnableRendering(); });
}

WindowPointer WindowSystem::CurrentWindow() const {
    // There is no manager before BuildWindows(), which callers see in the same way as no open
    // window.
    return windows_ ? windows_->GetCurrentWindowController() : nullptr;
}

std::string WindowSystem::CurrentWindowToken() const {
    // Holds the pointer in a local, so that the check and the use concern the same window.
    const WindowPointer window = CurrentWindow();
    return window ? window->WindowToken() : "";
}

const IBaseWindowScenario* WindowSystem::CurrentScenario() const {
    // Null before BuildNavigation(), without a current scenario, and also when the current one is
    // not a window scenario.
    return navigation_ ? dynamic_cast<const IBaseWindowScenario*>(navigation_->CurrentScenario()) : nullptr;
}

bool WindowSystem::IsUiElementRegistered(WindowType type, std::string_view element_id) const {
    // Elements are filed under the window's token, for which the text of the enum value serves
    // here.
    return services_.Get<RegisteredUiElementsStorage>().TryGetElement(engine::ToText(type), element_id);
}

} // namespace window_layer

/*
 * Registers the window layer's components and services, and hooks the building of navigation and
 * windows into the game's start. The services find each other through the container, while
 * components in the world, which do not get it here, find the canvas settings through a part of
 * the world.
 */
#include "game/window_layer/infrastructure/room.h"

#include "engine/assets/registration.h"
#include "game/app/api/startup.h"
#include "game/window_layer/infrastructure/back_button.h"
#include "game/window_layer/infrastructure/bindings_windows_linker.h"
#include "game/window_layer/infrastructure/canvas_components.h"
#include "game/window_layer/infrastructure/element_view.h"
#include "game/window_layer/infrastructure/ui_block_time_controller.h"
#include "game/window_layer/infrastructure/view_load_strategy.h"
#include "library/ui_framework/windows/registered_elements.h"

namespace window_layer {

using namespace ui_framework::windows;

void RegisterInfrastructureTypes(engine::TypeList& types) { types.Add<WorldCanvasScaler, RecreateRectMask>(); }

void RegisterInfrastructureServices(engine::Container& services) {
    // BuildWindows() fetches the linker by its own class, other code by its interface.
    services.Add<BindingsWindowsLinker>().As<IBindingsWindowsLinker>();
    services.Add<RegisteredUiElementsStorage>();
    services.Add<CanvasSafeAreaHelper>();
    services.Add<DeviceBackButtonLocker>();
    services.Add<DeviceBackButtonController>().As<IDeviceBackButtonController>();
    services.Add<ViewLoadStrategy>().As<ILoadStrategy>();
    services.Add<UiBlockTimeController>().As<IUiBlockTimeController>();
    services.Add<WindowInfrastructure>();
    services.Add<WindowObjectCallbacks>();
    services.Add<AllScenarios>();
    services.Add<WindowSystem>().As<IOpenWindows>();

    engine::assets::RegisterDataAssetResource<UiScriptableConfigProvider>(
        services, services.Get<engine::assets::Assets>(), "Configs/UI/UiConfig");
    services.Add<CanvasSettingsProvider>();
    // Until this is set, WorldCanvasScaler finds no settings and scales nothing. The world keeps a
    // plain pointer, so the provider has to stay alive as long as components may use it.
    services.Get<engine::scene::World>().Part<CanvasSettingsProviderContext>().context =
        &services.Get<CanvasSettingsProvider>();

    using namespace app::startup;
    AddEntry(services, Entry::NavigationSystemInit, [](WindowSystem& windows) { windows.BuildNavigation(); });
    // Needs the navigation to be built already, because BuildWindows() subscribes to its events.
    // The task lets one frame pass before it builds.
    AddEntry(services, Entry::UiSystemInitialization, [](WindowSystem& windows) -> engine::Task<> {
        co_await engine::NextFrame();
        windows.BuildWindows();
    });
}

} // namespace window_layer

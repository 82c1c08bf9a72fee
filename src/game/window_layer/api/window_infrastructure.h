// The services that every view can use. This header only names their classes; include the header of those that you
// call.
#pragma once

#include "engine/base/container.h"
#include "library/ui_framework/windows/infrastructure.h"

namespace game_foundation::custom_events {
class ICustomEventsManager;
}
namespace app::resources {
class IResourceManager;
class ITemplateFactory;
} // namespace app::resources
namespace game_foundation::commands {
class IAsyncProcessor;
}
namespace game_foundation::engine_events {
class IEngineEventRaiser;
}
namespace game_foundation::features_activator {
class IFeaturesActivator;
}
namespace render {
class IGameRenderManager;
}

namespace window_layer {

// The declaration is enough here, as the struct keeps just a reference.
class IDeviceBackButtonController;

// Does not own the services behind its references, so they have to outlive it. The references
// cannot be pointed elsewhere later, which also rules out assigning one such struct to another.
struct WindowInfrastructure final : ui_framework::windows::BaseViewInfrastructure {
    // Has to bind each plain reference below at once, so those services must be obtainable from
    // the container by then. Members are set up in the order of their declaration.
    explicit WindowInfrastructure(engine::Container& services);

    // Not a plain reference, so the constructor need not have the service itself in hand.
    engine::Later<app::resources::ITemplateFactory> template_factory;
    game_foundation::custom_events::ICustomEventsManager& custom_events_manager;
    game_foundation::commands::IAsyncProcessor& async_processor;
    engine::Later<app::resources::IResourceManager> resource_manager;
    game_foundation::engine_events::IEngineEventRaiser& engine_event_raiser;
    render::IGameRenderManager& game_render_manager;
    IDeviceBackButtonController& device_back_button_controller;
    game_foundation::features_activator::IFeaturesActivator& features_activator;
};
using IWindowInfrastructure = WindowInfrastructure;

} // namespace window_layer

/*
 * Gathers the services that window views work with into one object, so that a view needs a single
 * reference instead of the container. ElementView, for one, takes the element storage, the frame
 * event, the event bus and the back key from it.
 */
#include "game/window_layer/api/window_infrastructure.h"

#include "game/game_foundation/commands/delayed_actions.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/game_foundation/features_activator/features.h"
#include "game/render/api/render_manager.h"
#include "game/window_layer/api/back_button.h"
#include "library/ui_framework/windows/registered_elements.h"

namespace window_layer {

// The services are fetched during construction, so they have to be obtainable from the container
// by then. The template factory and the resource manager receive the container itself.
WindowInfrastructure::WindowInfrastructure(engine::Container& services)
    : BaseViewInfrastructure(services.Get<ui_framework::windows::CanvasSafeAreaHelper>(),
                             services.Get<ui_framework::windows::RegisteredUiElementsStorage>()),
      template_factory(services),
      custom_events_manager(services.Get<game_foundation::custom_events::ICustomEventsManager>()),
      async_processor(services.Get<game_foundation::commands::IAsyncProcessor>()),
      resource_manager(services),
      engine_event_raiser(services.Get<game_foundation::engine_events::IEngineEventRaiser>()),
      game_render_manager(services.Get<render::IGameRenderManager>()),
      device_back_button_controller(services.Get<IDeviceBackButtonController>()),
      features_activator(services.Get<game_foundation::features_activator::IFeaturesActivator>()) {}

} // namespace window_layer

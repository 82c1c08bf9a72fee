#include "engine/texts/texts.h"
#include "game/composition/composition.h"
#include "game/game_foundation/touches/touches.h"
#include "game/packs/api/controller.h"
#include "game/render/api/render_manager.h"
#include "game/window_layer/api/window_system.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace composition {

void Launch(engine::application::Application& application) {
    auto& services = application.services;
    services.AddShared(std::make_shared<ui_framework::pool::PoolManager>());

    services.Get<packs::loading::BundleResourcesController>().Initialize();
    services.Get<render::IRenderManager>().Initialize();
    auto& camera = services.Get<render::IGameRenderManager>().LocationCamera();
    application.world.Part<game_foundation::touches::TouchController>().SetStrategy(
        std::make_unique<game_foundation::touches::Touch2DStrategy>(camera));
    application.world.Part<engine::texts::Texts>().Load(services.Get<engine::assets::Assets>());
    window_layer::InitializeNavigationSystem(services);
    window_layer::InitializeUiSystem(services);
}

} // namespace composition

// Builds the map from its config when it is first asked for, and keeps it.
#pragma once

#include "game/sudoku/api/saga_map.h"
#include "game/sudoku/api/saga_map_data.h"

namespace engine::scene {
class World;
}
namespace render {
class IGameRenderManager;
}
namespace social::facebook {
class IFacebookWrapperManager;
}
namespace sudoku::campaign {
class ICampaignGameModeFacade;
}
namespace ui_framework::windows {
struct UiScriptableConfigProvider;
}

namespace sudoku::level_map {

class SagaMapControllerFactory {
public:
    SagaMapControllerFactory(engine::scene::World& world,
                             const ui_framework::windows::UiScriptableConfigProvider& ui_config,
                             render::IGameRenderManager& render, campaign::ICampaignGameModeFacade& campaign,
                             social::facebook::IFacebookWrapperManager& facebook)
        : world_(world), ui_config_(ui_config), render_(render), campaign_(campaign), facebook_(facebook) {}

    void Initialize(SagaMapDataProvider config) { config_ = std::move(config); }
    // Returns null and logs an error when the map can't be built. Then no part of it is left in the scene.
    engine::Task<std::shared_ptr<ISagaMapController>> Create();

private:
    std::shared_ptr<ISagaMapController> Build(const engine::scene::Template& map_template,
                                              const engine::scene::Template& slot_template);

    engine::scene::World& world_;
    const ui_framework::windows::UiScriptableConfigProvider& ui_config_;
    render::IGameRenderManager& render_;
    campaign::ICampaignGameModeFacade& campaign_;
    social::facebook::IFacebookWrapperManager& facebook_;
    SagaMapDataProvider config_;
};

class SagaMapModuleFacade final : public ISagaMapModuleFacade {
public:
    SagaMapModuleFacade(SagaMapControllerFactory& factory, render::IGameRenderManager& render)
        : factory_(factory), render_(render) {}

    void Initialize(SagaMapDataProvider config) override { factory_.Initialize(std::move(config)); }
    engine::Task<std::shared_ptr<ISagaMapController>> GetOrCreateSagaMapController() override;
    void DestroySagaMapController() override;

private:
    engine::Task<> CreateController();

    SagaMapControllerFactory& factory_;
    render::IGameRenderManager& render_;
    std::shared_ptr<ISagaMapController> controller_;
    // Calls that come while the map is being built wait for this task.
    engine::Task<> creation_;
};

} // namespace sudoku::level_map

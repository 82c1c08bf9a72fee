/*
 * Declares the loading screen and the asset that refers to its window template. The facade puts a
 * copy of the template into the world and steers it through the view found on that copy.
 */
#pragma once

#include "engine/scene/world.h"
#include "game/app/api/game_loading_screen.h"
#include "game/screens/api/loading.h"
#include "game/window_layer/api/back_button.h"
#include "library/bundles/references/references.h"

namespace app::game_loading_screen {

struct GameLoadingScreenDataProvider final : engine::Asset {
    bundles::references::SceneObjectReference window_template;
    static void Describe(auto& type) {
        type.Field("game_loading_screen_window_template_reference", &GameLoadingScreenDataProvider::window_template);
    }
};

class GameLoadingScreenModuleFacade final : public IGameLoadingScreenModuleFacade {
public:
    GameLoadingScreenModuleFacade(GameLoadingScreenDataProvider& settings,
                                  window_layer::IDeviceBackButtonController& back_button, engine::scene::World& world)
        : settings_(settings), back_button_(back_button), world_(world) {}

    engine::Task<> Initialize() override;
    engine::Task<> ShowLoadingScreen() override;
    engine::Task<> HideLoadingScreen() override;
    // Tells what was last asked for: it is true before the window has finished appearing and false
    // before it has finished hiding.
    bool IsVisible() const override { return is_visible_; }

private:
    screens::IGameLoadingWindowView& View() const;

    GameLoadingScreenDataProvider& settings_;
    window_layer::IDeviceBackButtonController& back_button_;
    engine::scene::World& world_;
    // Empty until Initialize has made the copy, and View throws as long as it is.
    engine::Ref<engine::scene::SceneObject> window_;
    bool is_visible_ = false;
};

} // namespace app::game_loading_screen

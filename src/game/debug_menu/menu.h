// The frame of the debug menu: the button that opens it, the list of its pages, and the page that is shown.
#pragma once

#include "engine/scene/component.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/debug_menu/pass.h"

namespace ui_framework::windows {
class WindowController;
}

namespace debug_menu {

// The component is disabled in its template and only enabled for testers. So a player's game never starts the engine's
// debug controls.
class MainSceneDebugMenu final : public engine::scene::Component, public IMainSceneDebugMenu, public IDebugMenuHolder {
public:
    // Enables the menu. Its sizes are computed from the screen here, and only once.
    void Initialize(const std::vector<IDebugMenu*>& pages) override;

    bool IsActive() const override { return is_active_; }
    void SetIsActive(bool is_active) override { is_active_ = is_active; }
    int FontSize() const override { return font_size_; }
    bool IsTransparentCheatButton() const override { return is_transparent_cheat_button_; }
    void SetIsTransparentCheatButton(bool is_transparent) override { is_transparent_cheat_button_ = is_transparent; }

    // The controls that were drawn in the last frame.
    const std::vector<DrawnControl>& Drawn() const { return drawn_; }

    void Awake() override;
    void OnGui() override;

    static void Describe(auto& type) {
        type.Field("background", &MainSceneDebugMenu::background_);
        type.Field("is_active", &MainSceneDebugMenu::is_active_);
        type.Field("is_transparent_cheat_button", &MainSceneDebugMenu::is_transparent_cheat_button_);
    }

private:
    void DrawOpenButton();
    void DrawPanel();
    void DrawList();
    void DrawPage();
    void ReleaseWindow();

    engine::Ref<engine::scene::SceneObject> background_;
    bool is_active_ = false, is_transparent_cheat_button_ = false;

    int font_size_ = 0;
    // In pixels from the upper left corner of the screen.
    engine::Rectangle button_place_, panel_place_;
    std::vector<IDebugMenu*> pages_;
    // The page that is shown; null while the list of pages is.
    IDebugMenu* page_ = nullptr;
    // The window that was blocked when the menu was opened, and that must be released again. A page may have opened
    // others since.
    std::weak_ptr<ui_framework::windows::WindowController> blocked_window_;
    std::vector<DrawnControl> drawn_;
};

} // namespace debug_menu

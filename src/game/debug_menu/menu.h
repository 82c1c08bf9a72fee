// The frame of the debug menu: the button that opens it, the list of its pages, and the page that is shown.
#pragma once

#include "engine/scene/component.h"
#include "game/debug_menu/api/debug_menu.h"
#include "game/debug_menu/pass.h"

namespace ui_framework::windows {
class WindowController;
}

namespace debug_menu {

// Its template has it disabled, so that the engine's debug controls never come to life for a player.
class MainSceneDebugMenu final : public engine::scene::Component, public IMainSceneDebugMenu, public IDebugMenuHolder {
public:
    // Takes its sizes from the screen, once.
    void Initialize(const std::vector<IDebugMenu*>& pages) override;

    bool IsActive() const override { return is_active_; }
    void SetIsActive(bool is_active) override { is_active_ = is_active; }
    int FontSize() const override { return font_size_; }
    bool IsTransparentCheatButton() const override { return is_transparent_cheat_button_; }
    void SetIsTransparentCheatButton(bool is_transparent) override { is_transparent_cheat_button_ = is_transparent; }

    // In the last frame.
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
    // From the upper left corner.
    engine::Rectangle button_place_, panel_place_;
    std::vector<IDebugMenu*> pages_;
    // Null while the list is shown.
    IDebugMenu* page_ = nullptr;
    // A page may bring other windows; the one to let go is the one that was blocked.
    std::weak_ptr<ui_framework::windows::WindowController> blocked_window_;
    std::vector<DrawnControl> drawn_;
};

} // namespace debug_menu

/*
 * Runs the testers' menu, whose state decides what OnGui draws. While the menu is inactive there
 * is at most the button; pressing it blocks the game's current window and activates the panel. The
 * panel shows the list until a page is chosen, and then that page until the tester goes back. The
 * next OnGui that finds the menu inactive releases the window.
 */
#include "game/debug_menu/menu.h"

#include "engine/graphics/screen.h"
#include "library/ui_framework/windows/windows_manager.h"

namespace debug_menu {

using engine::graphics::Screen;

// Leaves room for an advertising banner.
constexpr float room_below_panel = 220;

void MainSceneDebugMenu::Initialize(const std::vector<IDebugMenu*>& pages) {
    pages_.insert(pages_.end(), pages.begin(), pages.end());
    const Screen& screen = GetWorld().Part<Screen>();
    const engine::Rectangle& safe = screen.SafeArea();
    // On a screen 1080 wide the side is 108 and the font size 43. The button sits at the left edge
    // and ends at half the height.
    const float side = float(screen.Width() / 10), height = float(screen.Height());
    font_size_ = screen.Width() / 25;
    button_place_ = {0, height / 2 - side, side, side};
    panel_place_ = {safe.x, height - safe.height, safe.width, safe.height - room_below_panel};
    SetEnabled(true);
}

void MainSceneDebugMenu::Awake() {
    if (background_) background_->SetActive(false);
}

void MainSceneDebugMenu::OnGui() {
    const Pass pass(font_size_, drawn_);
    if (is_active_) return DrawPanel();
    // Also runs after a page has closed the menu with SetIsActive, so a blocked window is released
    // either way.
    ReleaseWindow();
    DrawOpenButton();
}

void MainSceneDebugMenu::DrawOpenButton() {
    const auto window = ui_framework::windows::WindowsManager::Current().GetCurrentWindowController();
    if (window && window->WindowToken() == "Undefined") return;
    const Area area("Open debug menu", button_place_, 0, 0);
    if (!DrawAreaButton(" ~ ", is_transparent_cheat_button_ ? Decoration::None : Decoration::Button)) return;
    is_active_ = true;
    blocked_window_ = window;
    if (window) window->Block(this);
}

void MainSceneDebugMenu::ReleaseWindow() {
    // Emptied at once, so a window is unblocked only once; a destroyed one gives null here.
    const auto window = std::exchange(blocked_window_, {}).lock();
    if (window && window->IsOpen()) window->Unblock(this);
}

void MainSceneDebugMenu::DrawPanel() {
    // The area fills the screen, because that also keeps every touch from the game.
    const engine::Vector2 screen = GetWorld().Part<Screen>().Size();
    const Area shade("Debug menu shade", {0, 0, screen.x, screen.y}, 0, 0.94f);
    const Area panel("Debug menu", panel_place_, float(font_size_) / 2, 0);
    if (pages_.empty()) return gui::DrawLabelField("Add some debug menes!");
    page_ ? DrawPage() : DrawList();
}

void MainSceneDebugMenu::DrawList() {
    if (gui::DrawFlexibleButton("Закрыть")) {
        is_active_ = false;
        return;
    }
    {
        const gui::Row row;
        gui::DrawLabelField("", panel_place_.width * 0.3f);
        gui::DrawLabelField("Выберите меню");
    }
    gui::Texts names;
    for (const IDebugMenu* page : pages_) names.emplace_back(page->Name());
    const gui::ScrollView view("Pages");
    const int chosen = gui::DrawSelectingGrid(-1, 2, names);
    if (chosen < 0) return;
    page_ = pages_[chosen];
    page_->Open();
}

void MainSceneDebugMenu::DrawPage() {
    {
        const gui::Row row;
        // `page_` is already null when Close runs, so the list comes next even if Close throws.
        if (gui::DrawFlexibleButton("Назад")) return std::exchange(page_, nullptr)->Close();
        gui::DrawLabelField(fmt::format("Текущее меню: {}", page_->Name()));
    }
    gui::Space(float(font_size_) / 2);
    const gui::ScrollView view(page_->Name());
    page_->Draw();
}

} // namespace debug_menu

/*
 * Shows and hides the loading window with an animation; the object is switched on before the
 * animation starts and off only after it has ended.
 */
#include "game/screens/loading/game_loading_window.h"

#include "engine/scene/scene_object.h"
#include "engine/waiting/waits.h"

namespace screens::loading {

engine::Task<> GameLoadingWindowView::Show() {
    GetObject().SetActive(true);
    co_await Animate(true, "PopupIdle");
}

engine::Task<> GameLoadingWindowView::Hide() {
    if (co_await Animate(false, "PopupInvisible")) GetObject().SetActive(false);
}

engine::Task<bool> GameLoadingWindowView::Animate(bool is_visible, std::string last_state) {
    const engine::Ref self(*this);
    // Marks the latest call: if Show takes turn 2 while Hide still waits with turn 1, Hide gets
    // false and leaves the object active.
    const int turn = ++turn_;
    const auto is_overtaken = [&] { return !self || turn_ != turn; };
    animator_->SetFlag("Visible", is_visible);
    co_await engine::Until([&] { return is_overtaken() || !animator_ || animator_->CurrentState() == last_state; });
    co_return !is_overtaken();
}

} // namespace screens::loading

/*
 * Connects an open window's view with the code that uses the window. Actions of the view go
 * through `HandleActionDone` to both events, and `DoAction` enters at the same point. Blocking is
 * decided by the set of holders and then applied to the canvas and the view. The windows manager
 * calls `Initialize` after the window is on its stack and `Clear` once when it closes; an empty
 * `view_` marks the window as closed from then on.
 */
#include "library/ui_framework/windows/window_controller.h"

#include "engine/ui/canvas.h"
#include "library/ui_framework/values/keep_for_a_frame.h"

namespace ui_framework::windows {

using core::runtime::Holder;

static void SetTouchable(const engine::Ref<engine::ui::Canvas>& canvas, bool is_touchable) {
    if (auto* const touches = canvas ? canvas->GetObject().Get<engine::ui::GraphicRaycaster>() : nullptr)
        touches->SetEnabled(is_touchable);
}

// `actions_` is initialised from `view_`, so `view_` must stay declared before it in the class.
// The view must not be null.
WindowController::WindowController(std::string window_token, WindowModel model, engine::ui::Canvas& canvas,
                                   std::shared_ptr<IElementView> view)
    : window_token_(std::move(window_token)),
      model_(std::move(model)),
      canvas_(canvas),
      view_(std::move(view)),
      actions_(AddActionDoneHandler(*view_)) {}

void WindowController::Initialize(const IInfrastructureHolder& infrastructure) {
    // A callback of `OnWindowShowed` may have closed the window.
    if (!IsOpen()) return;
    engine::Subscription safe_area = StartView(view_, infrastructure);
    // The view may close its own window while it starts. The subscription is then not stored and
    // ends with this method.
    if (IsOpen()) safe_area_ = std::move(safe_area);
}

void WindowController::Clear() {
    // `view_` is emptied first, so that anything called from here on already finds the window
    // closed. The local pointer keeps the view alive until it is stopped.
    const std::shared_ptr<IElementView> view = std::exchange(view_, nullptr);
    values::KeepForAFrame(view);
    actions_ = {};
    safe_area_ = {};
    // Forget the canvas, because the pool will give it to another window.
    SetTouchable(std::exchange(canvas_, nullptr), true);
    try {
        if (std::exchange(is_blocked_, false) && view->BlockableView()) view->BlockableView()->Unblock();
    } catch (...) {
        // The view must be stopped even if its blockable part throws.
        engine::LogCurrentException("windows.WindowController");
    }
    view->UnsubscribeAllActions();
    view->Clear();
}

// --- actions ---

engine::Subscription WindowController::AddActionDoneHandler(IElementView& view) {
    return view.ActionDone().Subscribe(this, &WindowController::HandleActionDone);
}

void WindowController::HandleActionDone(const CustomObjectTokenArgs& action) {
    // A listener may close the window and drop the last reference to it, but the second event
    // still needs this object.
    const auto kept = shared_from_this();
    ActionDone.Raise(action);
    WindowActionDone.Raise(*this, action);
}

void WindowController::DoAction(std::string_view action_token, ICustomObject data) {
    HandleActionDone({std::string(action_token), std::move(data)});
}

// --- blocking ---

void WindowController::Block(const Holder& holder) {
    holders_.AddHoldingObject(holder.IsNobody() ? Holder(this) : holder, this);
    IsBlocked();
}
void WindowController::Unblock(const Holder& holder) {
    holders_.RemoveHoldingObject(holder.IsNobody() ? Holder(this) : holder, this);
    IsBlocked();
}

// Holders can vanish without a call to `Unblock`, so the state is worked out anew each time and a
// change is applied right here: merely asking may unblock the window. On a closed window both
// values are false, and the method returns before it uses `view_`.
bool WindowController::IsBlocked() {
    const bool is_blocked = IsOpen() && holders_.IsAnyHolder(this);
    if (std::exchange(is_blocked_, is_blocked) == is_blocked) return is_blocked;
    SetTouchable(canvas_, !is_blocked);
    if (IBlockableView* const view = view_->BlockableView()) is_blocked ? view->Block() : view->Unblock();
    return is_blocked;
}

// --- views ---

engine::Subscription WindowController::StartView(std::shared_ptr<IElementView> view,
                                                 const IInfrastructureHolder& infrastructure) {
    CanvasSafeAreaHelper& safe_area = infrastructure.Infrastructure().safe_area_helper;
    // The weak pointer keeps the subscription from prolonging the view's life.
    auto changes = safe_area.Updated.Subscribe([started = std::weak_ptr(view)](const engine::Rectangle& area) {
        if (const auto view = started.lock(); view && view->GetSceneObject()) view->ApplySafeArea(area);
    });
    view->SetViewInfrastructure(infrastructure);
    view->Initialize();
    // `Updated` reports only changes, so the view needs the present area once by hand.
    view->ApplySafeArea(safe_area.SafeArea());
    return changes;
}

} // namespace ui_framework::windows

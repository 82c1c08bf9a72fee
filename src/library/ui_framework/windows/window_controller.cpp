#include "library/ui_framework/windows/window_controller.h"

#include "engine/ui/canvas.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace ui_framework::windows {

using core::runtime::Holder;

WindowController::WindowController(std::string window_token, WindowModel model, engine::ui::Canvas& canvas,
                                   std::shared_ptr<IElementView> view)
    : window_token_(std::move(window_token)),
      model_(std::move(model)),
      canvas_(canvas),
      view_(std::move(view)),
      actions_(AddActionDoneHandler(*view_)) {}

void WindowController::Initialize(const IInfrastructureHolder& infrastructure) {
    // Who heard that it was shown may have closed it.
    if (view_) safe_area_ = StartView(view_, infrastructure);
}

void WindowController::Clear() {
    holders_ = core::runtime::HolderControl();
    IsBlocked();
    view_->UnsubscribeAllActions();
    actions_.End();
    safe_area_.End();
    view_->Clear();
    if (SceneObject* const object = view_->GetSceneObject()) pool::PoolManager::Current().Destroy(*object);
    LetGo(std::exchange(view_, nullptr)).Detach();
}

// --- actions ---

engine::Subscription WindowController::AddActionDoneHandler(IElementView& view) {
    return view.ActionDone().Subscribe(this, &WindowController::HandleActionDone);
}

void WindowController::HandleActionDone(const CustomObjectTokenArgs& action) {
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

bool WindowController::IsBlocked() {
    const bool is_blocked = holders_.IsAnyHolder(this);
    if (std::exchange(is_blocked_, is_blocked) == is_blocked) return is_blocked;
    if (IBlockableView* const view = view_ ? view_->BlockableView() : nullptr)
        is_blocked ? view->Block() : view->Unblock();
    if (auto* const touches = canvas_ ? canvas_->GetObject().Get<engine::ui::GraphicRaycaster>() : nullptr)
        touches->SetEnabled(!is_blocked);
    return is_blocked;
}

// --- views ---

engine::Subscription WindowController::StartView(std::shared_ptr<IElementView> view,
                                                 const IInfrastructureHolder& infrastructure) {
    CanvasSafeAreaHelper& safe_area = infrastructure.Infrastructure().safe_area_helper;
    auto changes = safe_area.Updated.Subscribe([started = std::weak_ptr(view)](const engine::Rectangle& area) {
        if (const auto view = started.lock(); view && view->GetSceneObject()) view->ApplySafeArea(area);
    });
    view->SetViewInfrastructure(infrastructure);
    view->Initialize();
    view->ApplySafeArea(safe_area.SafeArea());
    return changes;
}

engine::Task<> WindowController::LetGo(std::shared_ptr<IElementView> view) { co_await engine::NextFrame(); }

} // namespace ui_framework::windows

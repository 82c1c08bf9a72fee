// One open window, as those who opened it know it.
#pragma once

#include "engine/waiting/task.h"
#include "library/core/runtime/holders.h"
#include "library/ui_framework/windows/infrastructure.h"
#include "library/ui_framework/windows/window_model.h"

namespace ui_framework::windows {

// Not used again once its window was closed; whoever still holds it finds it without a view and a canvas.
class WindowController final : public std::enable_shared_from_this<WindowController> {
public:
    WindowController(std::string window_token, WindowModel model, engine::ui::Canvas& canvas,
                     std::shared_ptr<IElementView> view);

    const std::string& WindowToken() const { return window_token_; }
    const WindowModel& Model() const { return model_; }
    const engine::Ref<engine::ui::Canvas>& Canvas() const { return canvas_; }
    IElementView* View() const { return view_.get(); }
    bool IsOpen() const { return view_ != nullptr; }
    // After everybody else was told.
    engine::Event<> Closed;

    // --- what the player does in it ---
    engine::Event<const CustomObjectTokenArgs&> ActionDone;
    // The same, a moment later, with the window.
    engine::Event<WindowController&, const CustomObjectTokenArgs&> WindowActionDone;
    // As if the view had told it.
    void DoAction(std::string_view action_token, ICustomObject data = {});

    // --- blocking: it takes no touches while anybody holds it ---
    // Without a holder the window holds itself. Holding twice is holding once.
    void Block(const core::runtime::Holder& holder = nullptr);
    void Unblock(const core::runtime::Holder& holder = nullptr);
    // A holder that is gone does not count.
    bool IsBlocked();

private:
    friend class WindowsManager;
    friend class NestedWindowsManager;

    void Initialize(const IInfrastructureHolder& infrastructure);
    // Stops the view; its object stays until the manager gives it back.
    void Clear();
    engine::Subscription AddActionDoneHandler(IElementView& view);
    void HandleActionDone(const CustomObjectTokenArgs& action);

    // --- for all views ---
    // Gives the view its services and starts it. It follows the safe area as long as the answer lives.
    static engine::Subscription StartView(std::shared_ptr<IElementView> view,
                                          const IInfrastructureHolder& infrastructure);

    std::string window_token_;
    WindowModel model_;
    engine::Ref<engine::ui::Canvas> canvas_;
    std::shared_ptr<IElementView> view_;
    engine::Subscription actions_, safe_area_;
    core::runtime::HolderControl holders_;
    bool is_blocked_ = false;
};

} // namespace ui_framework::windows

// An open window, as the code that opened it sees it.
#pragma once

#include "engine/waiting/task.h"
#include "library/core/runtime/holders.h"
#include "library/ui_framework/windows/infrastructure.h"
#include "library/ui_framework/windows/window_model.h"

namespace ui_framework::windows {

// A controller is not reused after its window was closed. From then on it has no view and no canvas.
class WindowController final : public std::enable_shared_from_this<WindowController> {
public:
    WindowController(std::string window_token, WindowModel model, engine::ui::Canvas& canvas,
                     std::shared_ptr<IElementView> view);

    const std::string& WindowToken() const { return window_token_; }
    const WindowModel& Model() const { return model_; }
    const engine::Ref<engine::ui::Canvas>& Canvas() const { return canvas_; }
    IElementView* View() const { return view_.get(); }
    bool IsOpen() const { return view_ != nullptr; }
    // Raised after all window callbacks have been told that the window was closed.
    engine::Event<> Closed;

    // --- what the player does in it ---
    engine::Event<const CustomObjectTokenArgs&> ActionDone;
    // Raised after `ActionDone` with the same action, together with the window.
    engine::Event<WindowController&, const CustomObjectTokenArgs&> WindowActionDone;
    // Reports an action as if it came from the view.
    void DoAction(std::string_view action_token, ICustomObject data = {});

    // --- blocking: it takes no touches while anybody holds it ---
    // Without a holder the window itself is the holder. Holding twice counts once.
    void Block(const core::runtime::Holder& holder = nullptr);
    void Unblock(const core::runtime::Holder& holder = nullptr);
    // Holders that no longer exist don't count.
    bool IsBlocked();

private:
    friend class WindowsManager;
    friend class NestedWindowsManager;

    void Initialize(const IInfrastructureHolder& infrastructure);
    // Stops the view. Its object stays until the windows manager returns it to the pool.
    void Clear();
    engine::Subscription AddActionDoneHandler(IElementView& view);
    void HandleActionDone(const CustomObjectTokenArgs& action);

    // --- for all views ---
    // Passes the services to the view and starts it. The view follows changes of the safe area as long as the returned
    // subscription lives.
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

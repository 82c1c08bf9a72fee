/*
 * Runs the life of one window object's view. Initialize() connects the view to registered
 * elements, buttons and the back key and starts it; Clear() takes all of that down again. Clicks,
 * the back key and the start itself go through Report(), which raises an action and tells the
 * event bus before and after. Since a call into the view may lead back to Clear(), is_cleared_ is
 * checked between the steps, and parts of the view are looked up when needed instead of being
 * stored.
 */
#include "game/window_layer/infrastructure/element_view.h"

#include "engine/base/guarded.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/window_layer/api/back_button.h"
#include "library/ui_framework/windows/buttons_pool.h"
#include "library/ui_framework/windows/registered_elements.h"
#include "library/ui_framework/windows/window_model.h"

namespace window_layer {
namespace {

using namespace ui_framework::windows;
using game_foundation::custom_events::CustomEventTriggerType;

// Each call into the view may close the window, and each part of the view may be missing or gone.
class ElementView final : public IElementView {
public:
    ElementView(SceneObject& object, std::string window_token, IWindowInfrastructure& infrastructure)
        : object_(object), window_token_(std::move(window_token)), infrastructure_(infrastructure) {}

    SceneObject* GetSceneObject() const override { return object_.Get(); }
    IBlockableView* BlockableView() const override { return Part<IBlockableView>(); }
    engine::Event<const CustomObjectTokenArgs&>& ActionDone() override { return actions_->ActionDone; }

    void SetParent(SceneObject& canvas) override {
        object_->name = window_token_;
        object_->SetParent(&canvas, engine::scene::Placement::KeepLocal);
        object_->SetLocalPosition({});
    }
    void SetViewInfrastructure(const IInfrastructureHolder& holder) override {
        if (object_) holder.Resolve(*object_);
    }

    void Initialize() override {
        // Once cleared, nothing may start again, since no second Clear() is sure to follow and
        // stop it.
        if (is_cleared_) return;
        ListenToElements();
        if (auto* const view = Part<IButtonsSubscriber>()) {
            // Set before the call, so that a Clear() during SubscribeActions(), or after it has
            // thrown, still unsubscribes the view's buttons.
            has_buttons_ = true;
            view->SubscribeActions(buttons_, window_tokens::close_window, actions_);
        }
        // The buttons are connected by now, but the view starts only after this report. If a
        // handler clears the view here, neither the start nor the back key follows.
        if (!is_cleared_) Report(window_tokens::initialize_window);
        if (auto* const view = Part<IActiveWindow>(); view && !is_cleared_) {
            // Set first for the same reason: if StartActive() closes the window, Clear() sees the
            // flag and calls StopActive().
            is_active_ = true;
            view->StartActive();
        }
        // An object without a WindowModelHolder is started as well, but does not listen for the
        // back key.
        if (Part<WindowModelHolder>() && !is_cleared_) WatchBackButton();
    }

    void ApplySafeArea(const engine::Rectangle& area) override {
        if (!object_ || is_cleared_) return;
        // Inactive parts are included, so that one switched on later already has its area.
        for (auto* const part : object_->FindAll<SafeAreaHelperComponent>(engine::scene::Inactive::Include))
            part->ApplySafeArea(area);
    }

    void UnsubscribeAllActions() override {
        auto* const view = Part<IButtonsSubscriber>();
        try {
            // The exchange resets the flag before the call, so the view is not asked twice when
            // Clear() runs after an earlier UnsubscribeAllActions().
            if (std::exchange(has_buttons_, false) && view) view->UnsubscribeActions(buttons_);
        } catch (...) {
            // The view must be stopped nevertheless.
            engine::LogCurrentException("window_layer.ElementView");
        }
        // Reached even when the view's own unsubscribing threw, so the pool is emptied in either
        // case.
        buttons_.UnsubscribeAll();
    }
    void Clear() override {
        // Comes first, so that an Initialize() still running further up the stack stops at its
        // next check.
        is_cleared_ = true;
        subscriptions_ = {};
        UnsubscribeAllActions();
        auto* const view = Part<IActiveWindow>();
        // StopActive() follows only if the view was started, and not again when Clear() is
        // repeated.
        if (std::exchange(is_active_, false) && view) view->StopActive();
    }

private:
    template <class T>
    T* Part() const {
        return object_ ? object_->Get<T>() : nullptr;
    }

    void ListenToElements() {
        // Builds the handler for either hook. The storage is shared, so the token picks out the
        // elements that belong to this window.
        const auto tell = [this](auto hook) {
            return [this, hook](const UiElementRegisteredEventArgs& told) {
                auto* const view = Part<IRegisteredView>();
                if (view && told.window_token == window_token_) (view->*hook)(told.element_id, told.element);
            };
        };
        RegisteredUiElementsStorage& elements = infrastructure_.registered_elements;
        subscriptions_ += elements.ElementRegistered.Subscribe(tell(&IRegisteredView::OnElementRegistered));
        subscriptions_ += elements.ElementUnRegistered.Subscribe(tell(&IRegisteredView::OnElementUnRegistered));
    }

    // Lower windows hear of the key first. Their scenarios are still paused then, so one press closes one window.
    void WatchBackButton() {
        subscriptions_ += infrastructure_.engine_event_raiser.EngineUpdate.Subscribe([this](float) {
            if (infrastructure_.device_back_button_controller.IsBackButtonPressed())
                Report(window_tokens::close_window);
        });
    }

    // Raises an action, and tells the bus of it before and after.
    void Report(std::string_view action_token, const ICustomObject& data = {}) const {
        // Both reports carry the same details, so a listener can pair the one before the action
        // with the one after it.
        const auto tell_bus = [&](CustomEventTriggerType type) {
            const engine::Dictionary details{
                {"window_token", window_token_}, {"action_token", action_token}, {"custom_data", data.Value()}};
            // A listener that fails must neither swallow the tap nor keep the window from opening.
            engine::Guarded("window_layer.ElementView",
                            [&] { infrastructure_.custom_events_manager.ThrowEvent(type, details); });
        };
        tell_bus(CustomEventTriggerType::BeforeWindowActionDone);
        actions_->OnActionDone(action_token, data);
        tell_bus(CustomEventTriggerType::AfterWindowActionDone);
    }

    const engine::Ref<SceneObject> object_;
    const std::string window_token_;
    IWindowInfrastructure& infrastructure_;
    const std::shared_ptr<ActionContainer> actions_ = std::make_shared<ActionContainer>();
    ButtonsPool buttons_{[this](engine::ui::Button& button) {
        Report(window_tokens::any_button_clicked, ICustomObject(button.GetObject().name));
    }};
    engine::Subscriptions subscriptions_;
    bool has_buttons_ = false, is_active_ = false, is_cleared_ = false;
};

} // namespace

std::shared_ptr<IElementView> WindowObjectCallbacks::OnWindowObjectCreated(SceneObject& object,
                                                                           engine::ui::Canvas& canvas,
                                                                           const std::string& window_token) {
    // The token and the canvas are handed over before the ElementView exists, so the view has both
    // by the time Initialize() starts it.
    if (auto* const view = object.Get<IActiveWindow>()) view->SetWindowToken(window_token);
    if (auto* const view = object.Get<ICanvasHolder>()) view->SetRelatedCanvas(canvas);
    return std::make_shared<ElementView>(object, window_token, infrastructure_);
}

} // namespace window_layer

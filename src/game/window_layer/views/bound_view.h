// The base of every view: of windows, and of the elements inside them that show a view model of their own.
//
//     class PriceView final : public BaseSpecificUiElementView<PriceViewModel> {
//     public:
//         static void Describe(auto& type) {
//             type.template Base<BoundView>();
//             type.Field("buy", &PriceView::buy_);
//         }
//     private:
//         void OnButtonsSubscribe(ButtonsPool&) override {
//             SendOnClick(buy_, UiElementActionType::BuyButtonClicked, ICustomObject(ViewModel().product_id));
//         }
//         Ref<Button> buy_;
//     };
//
// A view is reused for one model after another. So what a hook changes for one model, it must set for every model.
#pragma once

#include "game/game_foundation/models/holders.h"
#include "game/window_layer/api/window_infrastructure.h"
#include "game/window_layer/api/window_type.h"
#include "library/ui_framework/bindings/bindings_provider.h"
#include "library/ui_framework/windows/buttons_pool.h"
#include "library/ui_framework/windows/registered_elements.h"

namespace packs::loading {
class ICancelToken;
class UniversalCancelToken;
} // namespace packs::loading

namespace window_layer {

// Who names an action includes api/action_type.h, so that a new one rebuilds nobody else.
enum class UiElementActionType : std::int32_t;

using core::runtime::Holder;
using engine::Ref;
using engine::scene::SceneObject;
using engine::ui::Button;
using ui_framework::bindings::BindingsProvider;
using ui_framework::bindings::IViewModelMarkup;
using ui_framework::custom_objects::ICustomObject;
using ui_framework::values::DynamicValueModel;
using ui_framework::values::IDynamicValueModelReadonly;
using ui_framework::windows::ButtonsPool;
using ui_framework::windows::RegisteredUiElement;

// The part of the base that does not depend on the view model's type.
class BoundView : public engine::scene::Component,
                  public ui_framework::bindings::IBindableView,
                  public ui_framework::windows::IRegisteredView,
                  public ui_framework::windows::IBlockableView,
                  public ui_framework::windows::IInfrastructureResolver<IWindowInfrastructure>,
                  public ui_framework::windows::ICanvasHolder,
                  public ui_framework::windows::IButtonsSubscriber,
                  public ui_framework::windows::IActiveWindow {
    using ActionContainer = ui_framework::windows::ActionContainer;

public:
    // --- the window that the view belongs to; set before `OnInfrastructureResolve` ---
    const std::string& WindowToken() const { return window_token_; }
    const Ref<engine::ui::Canvas>& RelatedCanvas() const { return related_canvas_; }
    // For views that want to be known by a name. The base makes no use of it.
    virtual std::string RegisterToken() const { return ""; }

    // --- blocking: `block_object` is shown while the view has any holder ---
    void Block(const Holder& holder);
    void Unblock(const Holder& holder);
    void Block() final { Block(this); }
    void Unblock() final { Unblock(this); }
    bool IsBlocked() const { return block_holders_.IsHeld(); }

    static void Describe(auto& type) {
        type.Field("blackout_object", &BoundView::blackout_object_);
        type.Field("block_object", &BoundView::block_object_);
        type.Field("buttons_close", &BoundView::buttons_close_);
        type.Field("registered_ui_elements", &BoundView::registered_ui_elements_);
    }

    // --- called by the framework ---
    void ResolveInfrastructure(IWindowInfrastructure& infrastructure) final;
    void SetRelatedCanvas(engine::ui::Canvas& canvas) final;
    void SetWindowToken(const std::string& window_token) final { window_token_ = window_token; }
    void SubscribeActions(ButtonsPool& buttons, std::string_view close_action_token,
                          const std::shared_ptr<ActionContainer>& actions) final;
    void UnsubscribeActions(ButtonsPool& buttons) final;
    void StartActive() final;
    void StopActive() final;
    // Report on the event bus that a binding has added, or removed, an element with this tag.
    void ControllerOnAttachElement(const engine::Value& tag) final;
    void ControllerOnDetachElement(const engine::Value& tag) final;
    // The view loses its model. A window's view has had `OnStopActive` by then, an element's has not. Overrides must
    // call this one.
    void Clear() override;

protected:
    // --- hooks, in the order in which they are called; `Bind` comes after `OnModelResolve` ---
    virtual void OnModelResolve() {}
    virtual void OnInfrastructureResolve() {}
    // Handlers that are subscribed through `buttons` need no unsubscribing.
    virtual void OnButtonsSubscribe(ButtonsPool& buttons) {}
    virtual void OnStartActive() {}
    virtual void Blocked() {}
    virtual void Unblocked() {}
    void OnElementRegistered(const std::string& id, SceneObject& element) override {}
    void OnElementUnRegistered(const std::string& id, SceneObject& element) override {}
    virtual void OnButtonsUnsubscribe(ButtonsPool& buttons) {}
    virtual void OnStopActive() {}

    // --- sending actions to the window's scenario; before `OnButtonsSubscribe` they are lost ---
    void OnActionDone(UiElementActionType action, ICustomObject data = {}) const;
    void OnActionDone(std::string_view action_token, ICustomObject data = {}) const;
    // To be called in `OnButtonsSubscribe`. For a button that sends no data, put an `ActionButton` into the template
    // instead.
    void SendOnClick(const Ref<Button>& button, UiElementActionType action, ICustomObject data = {});

    // --- services and subscriptions ---
    // Throws `StateError` before `OnInfrastructureResolve`.
    IWindowInfrastructure& Infrastructure() const;
    // To pass to the loads that the view starts. `Clear` cancels it, and each model gets a new one.
    std::shared_ptr<packs::loading::ICancelToken> CancelToken();
    // Any hook may add to these. All of them end when the view stops being active or is cleared.
    engine::Subscriptions subscriptions;

    // --- elements that the tutorial and others find under the token of another window than the view's own ---
    void RegisterCustomElement(WindowType type, const Ref<RegisteredUiElement>& element);
    void UnregisterCustomElement(WindowType type, const Ref<RegisteredUiElement>& element);
    void UnregisterAllElements(const std::string& window_token);

private:
    template <class>
    friend class BaseSpecificUiElementView;

    void TakeNewModel();
    void ShowBlocker(bool is_blocked);

    Ref<SceneObject> blackout_object_, block_object_;
    std::vector<Ref<Button>> buttons_close_;
    std::vector<Ref<RegisteredUiElement>> registered_ui_elements_;

    game_foundation::models::Holders block_holders_;
    std::string window_token_;
    Ref<engine::ui::Canvas> related_canvas_;
    std::shared_ptr<ActionContainer> action_container_;
    ButtonsPool* buttons_ = nullptr; // while they are subscribed
    IWindowInfrastructure* infrastructure_ = nullptr;
    // Elements of a new window come before it has an infrastructure to report them on.
    std::vector<engine::Value> unreported_tags_;
    std::shared_ptr<packs::loading::UniversalCancelToken> cancel_token_;
};

// The view model of a window may be any struct. That of an element inside a window must derive from `IViewModelMarkup`.
template <class TViewModel>
class BaseSpecificUiElementView : public BoundView {
public:
    // Throws `NullError` when the view has no model, or was given one of another type.
    TViewModel& ViewModel() const {
        if (!view_model_) throw engine::NullError(GetType().name + " has no view model");
        return *view_model_;
    }
    // Null when the view has no model, or was given one of another type.
    const std::shared_ptr<TViewModel>& SharedViewModel() const { return view_model_; }

    void ResolveModel(const ICustomObject& model) final {
        view_model_ = model.GetValue<std::shared_ptr<TViewModel>>();
        TakeNewModel();
    }

private:
    std::shared_ptr<TViewModel> view_model_;
};

// For windows and elements that show no data.
struct EmptyUiElementViewModel final : IViewModelMarkup {
    static const std::shared_ptr<EmptyUiElementViewModel>& Empty();
};
class EmptyUiElementView : public BaseSpecificUiElementView<EmptyUiElementViewModel> {};

// Updates, when raised, every binding that was given it with `UpdateWhen`.
struct ManualModelChangeToken final : ui_framework::values::IModelChangeToken {
    void Raise() const { ModelChanged.Raise(); }
};

} // namespace window_layer

// The base of every view: of a window, and of each element in it that shows a model of its own.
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
// Views come out of a pool and show one model after another: whatever a hook changes, it sets for every model.
#pragma once

#include "game/game_foundation/models/holders.h"
#include "game/window_layer/api/action_type.h"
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

// All that does not depend on the type of the model.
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
    // --- where it is; an element knows this from `OnInfrastructureResolve` on ---
    const std::string& WindowToken() const { return window_token_; }
    const Ref<engine::ui::Canvas>& RelatedCanvas() const { return related_canvas_; }
    // A name of its own, for a view that wants one.
    virtual std::string RegisterToken() const { return ""; }

    // --- blocking: it shows its blocker while anybody holds it ---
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
    // Tell the bus of an element that has a tag.
    void ControllerOnAttachElement(const engine::Value& tag);
    void ControllerOnDetachElement(const engine::Value& tag);
    // The end of the bindings: of a window after `OnStopActive`, of an element before it. An override calls this too.
    void Clear() override;

protected:
    // --- hooks, in the order of a life; `Bind` comes after the first ---
    virtual void OnModelResolve() {}
    virtual void OnInfrastructureResolve() {}
    // What is subscribed in the pool ends by itself.
    virtual void OnButtonsSubscribe(ButtonsPool& buttons) {}
    virtual void OnStartActive() {}
    virtual void Blocked() {}
    virtual void Unblocked() {}
    void OnElementRegistered(const std::string& id, SceneObject& element) override {}
    void OnElementUnRegistered(const std::string& id, SceneObject& element) override {}
    virtual void OnButtonsUnsubscribe(ButtonsPool& buttons) {}
    virtual void OnStopActive() {}

    // --- telling the scenario; nothing is told before `OnButtonsSubscribe` ---
    void OnActionDone(UiElementActionType action, ICustomObject data = {}) const;
    void OnActionDone(std::string_view action_token, ICustomObject data = {}) const;
    // For `OnButtonsSubscribe`. A button that has no data to send needs no code: see `ActionButton`.
    void SendOnClick(const Ref<Button>& button, UiElementActionType action, ICustomObject data = {});

    // --- what it works with ---
    // Throws `StateError` before `OnInfrastructureResolve`.
    IWindowInfrastructure& Infrastructure() const;
    // For the loads that it starts: each model has its own, which `Clear` cancels.
    std::shared_ptr<packs::loading::ICancelToken> CancelToken();
    // What it listens to, from whichever hook. All of it ends when the view stops or is cleared.
    engine::Subscriptions subscriptions;

    // --- elements that others find under the name of another window ---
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
    std::shared_ptr<packs::loading::UniversalCancelToken> cancel_token_;
};

// The model of a window may be any record; that of an element derives from `IViewModelMarkup`.
template <class TViewModel>
class BaseSpecificUiElementView : public BoundView {
public:
    // Throws `NullError` when it has none, or was given one of another type.
    TViewModel& ViewModel() const {
        if (!view_model_) throw engine::NullError(GetType().name + " has no view model");
        return *view_model_;
    }
    // Null then.
    const std::shared_ptr<TViewModel>& SharedViewModel() const { return view_model_; }

    void ResolveModel(const ICustomObject& model) final {
        view_model_ = model.GetValue<std::shared_ptr<TViewModel>>();
        TakeNewModel();
    }

private:
    std::shared_ptr<TViewModel> view_model_;
};

// For what shows no data.
struct EmptyUiElementViewModel final : IViewModelMarkup {
    static const std::shared_ptr<EmptyUiElementViewModel>& Empty();
};
class EmptyUiElementView : public BaseSpecificUiElementView<EmptyUiElementViewModel> {};

// Makes the bindings that were told to `UpdateWhen` it ask again.
struct ManualModelChangeToken final : ui_framework::values::IModelChangeToken {
    void Raise() const { ModelChanged.Raise(); }
};

} // namespace window_layer

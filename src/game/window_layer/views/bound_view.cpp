/*
 * Ties a view to its window: it takes the model, the services and the buttons that the framework
 * hands over, and turns clicks into actions for the window's `ActionContainer`.
 * `ResolveInfrastructure` must run before anything that registers elements, because
 * `Infrastructure` throws until then. `SubscribeActions` must come before `StartActive`, which
 * does nothing while `buttons_` is null. Blocking is independent of both and depends on the set of
 * holders alone.
 */
#include "game/window_layer/views/bound_view.h"

#include "engine/ui/canvas.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/features_activator/features.h"
#include "game/packs/api/loading.h"
#include "game/window_layer/views/action_buttons.h"

namespace window_layer {

using engine::scene::Inactive;
using game_foundation::custom_events::CustomEventTriggerType;
using game_foundation::features_activator::IActivatableFeatureComponent;

// --- the model ---

void BoundView::TakeNewModel() {
    // The token is replaced before the hook runs, since `OnModelResolve` may already start loads
    // with `CancelToken`.
    cancel_token_ = std::make_shared<packs::loading::UniversalCancelToken>();
    OnModelResolve();
}

std::shared_ptr<packs::loading::ICancelToken> BoundView::CancelToken() {
    // A view that has had no model yet gets its token here, so `Clear` can abort those loads too.
    // Between `Clear` and the next model this returns the token that was aborted.
    if (!cancel_token_) cancel_token_ = std::make_shared<packs::loading::UniversalCancelToken>();
    return cancel_token_;
}

void BoundView::Clear() {
    subscriptions = {};
    if (cancel_token_) cancel_token_->Abort();
    for (auto* const feature : GetObject().FindAll<IActivatableFeatureComponent>(Inactive::Include)) feature->Clear();
}

const std::shared_ptr<EmptyUiElementViewModel>& EmptyUiElementViewModel::Empty() {
    // Created at the first call and then shared by every caller.
    static const auto empty = std::make_shared<EmptyUiElementViewModel>();
    return empty;
}

// --- the services ---

void BoundView::SetRelatedCanvas(engine::ui::Canvas& canvas) { related_canvas_ = canvas; }

void BoundView::ResolveInfrastructure(IWindowInfrastructure& infrastructure) {
    // Set before the waiting tags are reported, or `ControllerOnAttachElement` would only queue
    // them again.
    infrastructure_ = &infrastructure;
    for (auto* const feature : GetObject().FindAll<IActivatableFeatureComponent>(Inactive::Include))
        feature->Initialize(infrastructure.features_activator);
    // The list is emptied before the loop, so an element attached by a listener meanwhile can't
    // disturb the iteration.
    for (const engine::Value& tag : std::exchange(unreported_tags_, {})) ControllerOnAttachElement(tag);
    OnInfrastructureResolve();
}

IWindowInfrastructure& BoundView::Infrastructure() const {
    if (!infrastructure_) throw engine::StateError(GetType().name + " has no infrastructure yet");
    return *infrastructure_;
}

void BoundView::ControllerOnAttachElement(const engine::Value& tag) {
    if (!infrastructure_) return unreported_tags_.push_back(tag);
    infrastructure_->custom_events_manager.ThrowEvent(CustomEventTriggerType::ViewAttached, {{"tag", tag}});
}
void BoundView::ControllerOnDetachElement(const engine::Value& tag) {
    if (!infrastructure_) {
        // An element that goes before it was reported takes one waiting tag with it, and no event
        // is sent. With A, B, A waiting, detaching A leaves B, A.
        const auto unreported = std::ranges::find(unreported_tags_, tag);
        if (unreported != unreported_tags_.end()) unreported_tags_.erase(unreported);
        return;
    }
    infrastructure_->custom_events_manager.ThrowEvent(CustomEventTriggerType::ViewDetached, {{"tag", tag}});
}

// --- actions ---

// Leaves out the objects of other bound views further down, which have their own actions.
static void VisitOwnObjects(const SceneObject& object, const std::function<void(const SceneObject&)>& visit) {
    // The starting object is visited untested, because it carries the view itself. Only children
    // are checked, and one with a `BoundView` is skipped with all that is below it.
    visit(object);
    for (const SceneObject* const child : object.Children())
        if (!child->Get<BoundView>()) VisitOwnObjects(*child, visit);
}

void BoundView::SubscribeActions(ButtonsPool& buttons, std::string_view close_action_token,
                                 const std::shared_ptr<ActionContainer>& actions) {
    // Needed before the visit and the hook below: `SendOnClick` subscribes nothing while this is
    // null.
    buttons_ = &buttons;
    action_container_ = actions;
    // Holds a copy of the token, because the handler outlives the `string_view`.
    const auto close = [this, token = std::string(close_action_token)] { OnActionDone(token); };
    for (const Ref<Button>& button : buttons_close_) buttons.Subscribe(button, close);
    VisitOwnObjects(GetObject(), [&](const SceneObject& object) {
        if (object.Get<CloseButton>()) buttons.Subscribe(object.Get<Button>(), close);
        if (const auto* const sender = object.Get<ActionButton>()) SendOnClick(object.Get<Button>(), sender->action);
    });
    OnButtonsSubscribe(buttons);
}

void BoundView::UnsubscribeActions(ButtonsPool& buttons) {
    // Cleared first, so that `SendOnClick` adds nothing from here on and a `StartActive` still in
    // its loop stops registering.
    buttons_ = nullptr;
    buttons.UnsubscribeAll();
    OnButtonsUnsubscribe(buttons);
}

void BoundView::SendOnClick(const Ref<Button>& button, UiElementActionType action, ICustomObject data) {
    // The handler owns the data and passes on a copy, so each click sends the same value.
    if (buttons_) buttons_->Subscribe(button, [this, action, data = std::move(data)] { OnActionDone(action, data); });
}

void BoundView::OnActionDone(UiElementActionType action, ICustomObject data) const {
    OnActionDone(engine::ToText(action), std::move(data));
}
void BoundView::OnActionDone(std::string_view action_token, ICustomObject data) const {
    // A handler may close the window, so the local pointer keeps the container alive until the
    // call returns. Without a container the action is dropped.
    if (const auto actions = action_container_) actions->OnActionDone(action_token, std::move(data));
}

// --- activity, and the elements that others find meanwhile ---

void BoundView::StartActive() {
    // A listener to a new element may close the window. Elements registered after that would never be removed.
    for (const auto& element : registered_ui_elements_)
        if (buttons_) Infrastructure().registered_elements.Register(window_token_, element);
    // Tested again, because a listener in the loop may have unsubscribed the buttons.
    if (buttons_) OnStartActive();
}

void BoundView::StopActive() {
    subscriptions = {};
    for (const auto& element : registered_ui_elements_)
        if (element) Infrastructure().registered_elements.UnRegister(window_token_, *element);
    OnStopActive();
}

void BoundView::RegisterCustomElement(WindowType type, const Ref<RegisteredUiElement>& element) {
    if (type != WindowType::Undefined && element)
        Infrastructure().registered_elements.Register(engine::ToText(type), element);
}
void BoundView::UnregisterCustomElement(WindowType type, const Ref<RegisteredUiElement>& element) {
    if (type != WindowType::Undefined && element)
        Infrastructure().registered_elements.UnRegister(engine::ToText(type), *element);
}
void BoundView::UnregisterAllElements(const std::string& window_token) {
    Infrastructure().registered_elements.UnRegisterAll(window_token);
}

// --- blocking ---

void BoundView::Block(const Holder& holder) {
    // Only the first holder shows the blocker and the last one hides it. If A and B block,
    // unblocking A changes nothing, and unblocking B then calls `Unblocked`.
    const bool was_blocked = IsBlocked();
    block_holders_.Add(holder);
    if (!was_blocked) ShowBlocker(true);
}

void BoundView::Unblock(const Holder& holder) {
    if (block_holders_.Remove(holder) && !IsBlocked()) ShowBlocker(false);
}

void BoundView::ShowBlocker(bool is_blocked) {
    // The object is optional, but the hooks run without it too.
    if (block_object_) block_object_->SetActive(is_blocked);
    is_blocked ? Blocked() : Unblocked();
}

} // namespace window_layer

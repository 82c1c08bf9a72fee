#include "game/tutorial/views/targets.h"

#include "game/window_layer/placement/cameras.h"

namespace tutorial::views {

void TutorialGraphClickTargetView::OnInitialize() {
    PlaceUnder(ViewModel().parent);
    // A reused copy may remember the same place as its new target has. Forgetting it makes the
    // call below apply the place in any case, before the first frame.
    target_place_.reset();
    LateUpdate(0);

    using Target = RegisteredClickableUiElement;
    // Makes a callback from a member function. It holds the target itself and checks it at each
    // event, as the target may vanish while the button is still there.
    const auto hand_on = [target = ViewModel().target_element](void (Target::*operation)()) {
        return [=] {
            if (target) (*target.*operation)();
        };
    };
    subscriptions += button_->onClick.Subscribe(hand_on(&Target::OnTargetClick));
    subscriptions += button_->onPress.Subscribe(hand_on(&Target::OnTargetPress));
    subscriptions += button_->onRelease.Subscribe(hand_on(&Target::OnTargetRelease));
}

void TutorialGraphClickTargetView::LateUpdate(float) {
    if (!ViewModel().target_element) return;
    const RectPlace place = RectPlace::Of(RectOf(*ViewModel().target_element));
    // Stores the new place and compares it with the old one, so the rectangle is written only
    // after a change.
    if (std::exchange(target_place_, place) != place) place.ApplyTo(RectOf(*this));
}

void TutorialGraphPointerEventHandlerTargetView::OnInitialize() {
    PlaceUnder(ViewModel().parent);
    RectPlace place = RectPlace::Of(RectOf(*ViewModel().target_element));
    // The area stays upright even over a turned target.
    place.degrees = 0;
    place.ApplyTo(RectOf(*this));

    using Handler = ui_framework::windows::PointerEventHandler;
    const Ref<Handler> target = ViewModel().target_element->pointer_event_handler;
    // One subscription for each kind of event, all made by the same code through pointers to
    // members.
    for (const auto event : {&Handler::BeginDrag, &Handler::Drag, &Handler::EndDrag, &Handler::PointerEnter,
                             &Handler::PointerExit, &Handler::PointerDown, &Handler::PointerUp, &Handler::PointerClick})
        subscriptions += (*pointer_event_handler_.*event).Subscribe([target, event](const auto& pointer) {
            if (target) (*target.*event).Raise(pointer);
        });
}

void TutorialGraphPointerEventHandlerTargetView::LateUpdate(float) {
    // Only the position is followed; the size stays as it was at initialisation.
    if (const auto& target = ViewModel().target_element) MoveOver(GetObject(), target->GetObject().Position());
}

void TutorialGraphElementProxyView::OnInitialize() {
    const TutorialGraphElementProxyViewModel& model = ViewModel();
    PlaceUnder(model.holder);
    MoveOver(GetObject(), window_layer::placement::LocationToUiPosition(*model.cameras,
                                                                        model.parent_element->GetObject().Position()));
    RectOf(*this).SetSize(model.config.size);
    // The id is set before registering, so that the storage never sees the one from an earlier
    // use.
    registered_ui_element_->id = model.config.proxy_element_id;
    model.elements->Register(model.window_token, registered_ui_element_);
}

void TutorialGraphElementProxyView::Clear() {
    TutorialGraphViewElement::Clear();
    // Without a storage in the model there is nothing to take the element out of.
    if (ViewModel().elements) ViewModel().elements->UnRegister(ViewModel().window_token, *registered_ui_element_);
}

} // namespace tutorial::views

/*
 * Ends, nests and places the tutorial's pooled elements. A parent keeps a nested element together
 * with a subscription to its `ActionDone`, so a press reaches the parent's `HandleActionDone` and
 * goes no further up. `Clear` and `DestroyViewElement` call each other, which takes down the whole
 * tree below an element.
 */
#include "game/tutorial/views/view_element.h"

#include "library/ui_framework/pool/pool_manager.h"

namespace tutorial::views {

void TutorialGraphViewElement::Clear() {
    subscriptions = {};
    // The member list is emptied before the loop, so a call back into this element finds nothing
    // to destroy twice.
    for (const Nested& nested : std::exchange(nested_views_, {}))
        if (nested.view) DestroyViewElement(*nested.view);
}

void TutorialGraphViewElement::OnActionDone(UiElementActionType action, std::string data) {
    const UiActionArgs args{action, ui_framework::custom_objects::ICustomObject(std::move(data))};
    HandleActionDone(args);
    ActionDone.Raise(args);
}

void TutorialGraphViewElement::AddNestedElementView(TutorialGraphViewElement& view) {
    nested_views_.push_back({view, view.ActionDone.Subscribe(this, &TutorialGraphViewElement::HandleActionDone)});
}

void TutorialGraphViewElement::RemoveNestedElementView(TutorialGraphViewElement& view) {
    if (std::erase_if(nested_views_, [&](const Nested& nested) { return nested.view.Get() == &view; }) > 0)
        DestroyViewElement(view);
}

void TutorialGraphViewElement::PlaceUnder(const Ref<SceneObject>& parent) {
    GetObject().SetParent(parent.Get(), engine::scene::Placement::KeepLocal);
    // Undoes the scale that a pooled element may bring from its last use.
    GetObject().SetLocalScale({1, 1, 1});
    RectOf(*this).SetAnchoredPosition({});
}

void DestroyViewElement(TutorialGraphViewElement& element) {
    element.Clear();
    // A part of another element's template is cleared but not given back.
    if (element.AutoReturnToPool()) ui_framework::pool::PoolManager::Current().Destroy(element.GetObject());
}

// With the object at z 2, the point (3, 4, 9) moves it to (3, 4, 2).
void MoveOver(SceneObject& object, engine::Vector3 point) { object.SetPosition({point.XY(), object.Position().z}); }

RectPlace RectPlace::Of(const RectTransform& rectangle) {
    const SceneObject& object = rectangle.GetObject();
    return {object.Position(), rectangle.Size(), rectangle.Pivot(), object.WorldRotation().ZDegrees()};
}

void RectPlace::ApplyTo(RectTransform& rectangle) const {
    rectangle.SetPivot(pivot);
    rectangle.SetSize(size);
    MoveOver(rectangle.GetObject(), position);
    rectangle.GetObject().SetLocalRotation(engine::Rotation::Degrees(degrees));
}

} // namespace tutorial::views

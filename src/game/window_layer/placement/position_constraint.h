// Keeps one element at a distance from another, wherever that goes and however large it gets.
#pragma once

#include "engine/base/event.h"
#include "engine/ui/rect_transform.h"

namespace window_layer::placement {

// Watches the element that is followed. Its events tell by how much something has changed.
class UiPositionTarget final : public engine::scene::Component {
public:
    engine::Event<engine::Vector2> PositionChanged, LocalPositionChanged, SizeChanged;

    engine::Vector2 Position() const { return GetObject().Position().XY(); }
    engine::Vector2 LocalPosition() const { return GetObject().LocalPosition().XY(); }
    engine::Vector2 Size() const { return GetObject().Get<engine::ui::RectTransform>()->Size(); }

    void LateUpdate(float) override;

private:
    engine::Vector3 old_position_, old_local_position_, old_size_;
};

// Its own anchors say which point of the source it holds on to.
class UiPositionConstraint final : public engine::scene::Component {
public:
    bool is_activated = false;
    engine::Ref<engine::ui::RectTransform> source;
    // Set when the offset was saved.
    bool lock_offset = false;
    engine::Vector2 offset;

    // From now on it keeps the distance that it has. Throws `StateError` without a source.
    void SaveOffsetAndActivate();
    void CalculateOffset();
    void UpdatePosition();
    engine::Vector2 GetTargetAnchorPosition() { return AnchorAround(Target().Position()); }
    engine::Vector2 GetTargetAnchorLocalPosition() { return AnchorAround(Target().LocalPosition()); }

    // The source's watcher, which is added and listened to when it is first needed.
    UiPositionTarget& Target();
    void UpdateTarget();
    void ClearTarget();

    void LateUpdate(float) override;
    void OnDestroy() override { ClearTarget(); }

    static void Describe(auto& type) {
        type.Field("is_activated", &UiPositionConstraint::is_activated);
        type.Field("source", &UiPositionConstraint::source);
        type.Field("lock_offset", &UiPositionConstraint::lock_offset);
        type.Field("offset", &UiPositionConstraint::offset);
        type.Operation("SaveOffsetAndActivate", &UiPositionConstraint::SaveOffsetAndActivate);
    }

private:
    engine::Vector2 AnchorAround(engine::Vector2 position);

    engine::Ref<UiPositionTarget> target_;
    engine::Subscriptions changes_;
    engine::Vector3 old_offset_;
};

} // namespace window_layer::placement

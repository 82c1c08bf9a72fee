// Keeps a UI element at a fixed offset from another one, the source, when that moves or changes its size.
#pragma once

#include "engine/base/event.h"
#include "engine/ui/rect_transform.h"

namespace window_layer::placement {

// Watches the source. Its events carry the change: new value minus old value.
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

// Goes on the element that follows. The element's own anchors choose the point of the source to which it keeps the
// offset.
class UiPositionConstraint final : public engine::scene::Component {
public:
    bool is_activated = false;
    engine::Ref<engine::ui::RectTransform> source;
    // Set by `SaveOffsetAndActivate`. Nothing reads it.
    bool lock_offset = false;
    engine::Vector2 offset;

    // Keeps the present distance from now on. Throws `StateError` without a source.
    void SaveOffsetAndActivate();
    void CalculateOffset();
    void UpdatePosition();
    engine::Vector2 GetTargetAnchorPosition() { return AnchorAround(Target().Position()); }
    engine::Vector2 GetTargetAnchorLocalPosition() { return AnchorAround(Target().LocalPosition()); }

    // The watcher on the source. The first call adds it there and subscribes to it.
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

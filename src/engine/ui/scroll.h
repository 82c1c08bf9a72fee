// Lists that are longer than the screen.
#pragma once

#include "engine/ui/pointer.h"
#include "engine/ui/rect_transform.h"

namespace engine::ui {

// Moves its content, which is seen through the content's parent: give that a RectMask, and this object a graphic that
// takes rays.
class ScrollRect final : public scene::Component, public IDragReceiver {
public:
    Ref<RectTransform> content;
    bool is_horizontal = false, is_vertical = true;
    // Can be pulled beyond its ends, and comes back.
    bool is_elastic = true;
    // The part of its speed that is left after a second of gliding.
    float glide = 0.135f;

    // 0 is the left or lower end, 1 the right or upper one.
    Vector2 Position() const;
    void SetPosition(Vector2 position);

    void OnDragPossible(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void LateUpdate(float seconds) override;
    void OnDisable() override;

    static void Describe(auto& type) {
        type.Field("content", &ScrollRect::content);
        type.Field("is_horizontal", &ScrollRect::is_horizontal);
        type.Field("is_vertical", &ScrollRect::is_vertical);
        type.Field("is_elastic", &ScrollRect::is_elastic);
        type.Field("glide", &ScrollRect::glide);
    }

private:
    const RectTransform* View() const;
    // The content as its parent sees it.
    Rectangle Seen() const;
    // The way back to where the content belongs; nothing when it is there.
    Vector2 WayBack() const;
    void Move(Vector2 way);

    Vector2 speed_;
    bool is_dragged_ = false;
    Vector2 grip_; // from the finger to the corner of the content
    Vector2 last_; // that corner a frame ago
};

} // namespace engine::ui

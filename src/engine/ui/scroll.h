// Lists that are longer than the screen.
#pragma once

#include "engine/ui/pointer.h"
#include "engine/ui/rect_transform.h"

namespace engine::ui {

// Scrolls `content` within the rectangle of the content's parent. That needs a `RectMask`, and this object a graphic
// that can be touched.
class ScrollRect final : public scene::Component, public IDragReceiver, public IWheelReceiver {
public:
    Ref<RectTransform> content;
    bool is_horizontal = false, is_vertical = true;
    // Whether the content can be pulled beyond its ends, from where it returns.
    bool is_elastic = true;
    // The fraction of the speed that is left one second after the finger has let go.
    float glide = 0.135f;

    // How far the content is scrolled: 0 is its left or lower end, 1 the right or upper one.
    Vector2 Position() const;
    void SetPosition(Vector2 position);

    void OnDragPossible(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnWheel(const PointerEvent& event) override;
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
    // The content's rectangle in the space of its parent.
    Rectangle Seen() const;
    // The way from a place beyond the ends back to where the content belongs; else zero.
    Vector2 WayBack() const;
    // Without the part along which it does not scroll.
    Vector2 Allowed(Vector2 way) const;
    void Move(Vector2 way);
    void Halt() { speed_ = wheel_way_ = {}; }

    Vector2 speed_;
    Vector2 wheel_way_; // what is left of the way that the mouse's wheel has asked for
    bool is_dragged_ = false;
    Vector2 grip_; // from the finger to the corner of the content
    Vector2 last_; // that corner a frame ago
};

} // namespace engine::ui

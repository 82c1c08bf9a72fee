#pragma once

#include "engine/ui/layout.h"

namespace shader_effects {

// Puts its children evenly on the largest circle that keeps them inside: the first to the right, then against the
// clock.
class UIRadialLayout final : public engine::scene::Component,
                             public engine::ui::ILayoutElement,
                             public engine::ui::ILayoutController,
                             public engine::ui::IRectListener {
public:
    int layout_priority = 0;

    // The radius at which the largest child touches the edge along this axis.
    float GetRadius(engine::ui::Axis axis) const;

    engine::ui::LayoutWish Wish(engine::ui::Axis) const override { return {2 * Radius(), 2 * Radius(), 2 * Radius()}; }
    int LayoutPriority() const override { return layout_priority; }
    void Arrange(engine::ui::Axis axis) override;

    void OnEnable() override { MarkChanged(); }
    void OnDisable() override { engine::ui::Layout::MarkParent(GetObject()); }
    void OnChildrenChanged() override { MarkChanged(); }
    void OnRectChanged() override { MarkChanged(); }

    static void Describe(auto& type) { type.Field("layout_priority", &UIRadialLayout::layout_priority); }

private:
    void MarkChanged() { engine::ui::Layout::Mark(GetObject()); }
    engine::Vector2 Size() const { return GetObject().GetOrAdd<engine::ui::RectTransform>().Size(); }
    float Radius() const { return std::min(Size().x, Size().y) / 2; }

    engine::Vector2 largest_child_;
};

} // namespace shader_effects

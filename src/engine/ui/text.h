// Letters on a canvas.
#pragma once

#include "engine/graphics/resources/text.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

namespace engine::ui {

// Text on a canvas. Code that changes the style calls `MarkAllChanged()` afterwards, except for `color`.
class Text : public Graphic, public graphics::TextStyle, public ILayoutElement {
public:
    using Graphic::color;

    const std::string& Content() const { return text_; }
    void SetText(const std::string& text);

    const graphics::Texture* MainTexture() const override { return font ? font->Picture().get() : nullptr; }
    void Measure(Axis axis) override;
    LayoutWish Wish(Axis axis) const override { return {-1, wishes_[std::size_t(axis)], -1}; }

    static void Describe(auto& type) {
        type.template Base<Graphic>();
        type.template Base<TextStyle>();
        type.Field("text", &Text::text_);
        type.Operation("SetText", &Text::SetText);
    }

protected:
    void FillMesh(graphics::Mesh& mesh) override;
    std::shared_ptr<const graphics::Material> RenderingMaterial() override;
    // Tinting the whole mesh would change the colour of the outline, too.
    bool IsColorInMesh() const override { return true; }

private:
    std::string text_;
    float wishes_[2] = {-1, -1};
};

} // namespace engine::ui

// Letters on a canvas.
#pragma once

#include "engine/graphics/resources/text.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

namespace engine::ui {

// After a change of its style by code, `MarkAllChanged()`. Its colour is noticed without.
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
    // An outline has a colour of its own.
    bool IsColorInMesh() const override { return true; }

private:
    std::string text_;
    float wishes_[2] = {-1, -1};
};

} // namespace engine::ui

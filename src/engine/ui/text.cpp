#include "engine/ui/text.h"

namespace engine::ui {

void Text::SetText(const std::string& text) {
    if (text == text_) return;
    text_ = text;
    MarkMeshChanged();
    MarkLayoutChanged();
}

LayoutWish Text::Wish(Axis axis) const {
    if (!font) return {};
    if (axis == Axis::Horizontal) return {-1, graphics::MeasureText(text_, *this).size.x, -1};
    return {-1, graphics::MeasureText(text_, *this, Rect().Size().x).size.y, -1};
}

void Text::FillMesh(graphics::Mesh& mesh) {
    if (!font) return;
    TextStyle::color = Graphic::color;
    graphics::LayOutText(text_, *this, Rect().Rect(), mesh);
}

std::shared_ptr<const graphics::Material> Text::RenderingMaterial() {
    if (Material()) return Material();
    return {std::shared_ptr<void>(), &graphics::LetterMaterial()};
}

} // namespace engine::ui

/*
 * Measures text for the layout and turns it into a mesh, both through `graphics` functions that
 * get this object as the style. Without a font neither does anything.
 */
#include "engine/ui/text.h"

namespace engine::ui {

void Text::SetText(const std::string& text) {
    if (text == text_) return;
    text_ = text;
    MarkMeshChanged();
    MarkLayoutChanged();
}

void Text::Measure(Axis axis) {
    if (!font) return;
    const bool is_across = axis == Axis::Horizontal;
    // The height depends on the width, so the width must be settled before the vertical axis is
    // measured.
    const Vector2 size = is_across ? graphics::MeasureText(text_, *this).size
                                   : graphics::MeasureText(text_, *this, Rect().Size().x).size;
    wishes_[std::size_t(axis)] = is_across ? size.x : size.y;
}

void Text::FillMesh(graphics::Mesh& mesh) {
    if (!font) return;
    TextStyle::color = Graphic::color;
    graphics::LayOutText(text_, *this, Rect().Rect(), mesh);
}

std::shared_ptr<const graphics::Material> Text::RenderingMaterial() {
    if (Material()) return Material();
    // The pointer has an empty owner: it neither keeps the material alive nor frees it.
    return {std::shared_ptr<void>(), &graphics::LetterMaterial()};
}

} // namespace engine::ui

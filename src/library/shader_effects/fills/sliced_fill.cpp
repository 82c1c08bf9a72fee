/*
 * Draws a bar as three quads side by side: the sprite's left border, its middle and its right
 * border. The setters mark the mesh as changed only when a value really differs, and `FillMesh`
 * then lays the quads out anew from the current rectangle.
 */
#include "library/shader_effects/fills/sliced_fill.h"

#include "library/shader_effects/shared/helpers.h"

namespace shader_effects {

void UIFillAmountSliced::SetSprite(SpritePointer sprite) {
    if (std::exchange(sprite_, sprite) != sprite) MarkMeshChanged();
}

void UIFillAmountSliced::SetFillAmount(float amount) {
    amount = Clamped(amount, 0, 1);
    if (std::abs(amount - fill_amount_) < 0.001f) return;
    fill_amount_ = amount;
    MarkMeshChanged();
}

void UIFillAmountSliced::SetCurrentDirection(Direction direction) {
    if (std::exchange(direction_, direction) != direction) MarkMeshChanged();
}

void UIFillAmountSliced::SetNativeSize() {
    Rect().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    if (sprite_) Rect().SetSizeDelta({Rect().SizeDelta().x, sprite_->Cut().place.height});
}

void UIFillAmountSliced::FillMesh(Mesh& mesh) {
    if (!sprite_) return;
    const Rectangle bar = Rect().Rect(), outer = sprite_->OuterUv(), inner = sprite_->InnerUv();
    const engine::graphics::SpriteCut& cut = sprite_->Cut();
    const float scale = bar.height / cut.place.height, length = fill_amount_ * bar.width;
    std::array along{0.f, cut.borders.left * scale, length - cut.borders.right * scale, length};
    // A bar shorter than both borders has no middle, so the borders meet halfway between their
    // crossed ends. With borders of 20 each, a scale of 1 and a length of 30, the ends 20 and 10
    // both become 15.
    if (along[1] > along[2]) along[1] = along[2] = std::clamp((along[1] + along[2]) / 2, 0.f, std::max(length, 0.f));
    const std::array u{outer.x, inner.x, inner.Right(), outer.Right()};

    const auto x = [&](std::size_t i) {
        // Backward measures from the right edge, so the quads get negative widths and the sprite
        // is mirrored.
        return direction_ == Direction::Forward ? bar.x + along[i] : bar.Right() - along[i];
    };
    for (std::size_t i = 0; i < 3; ++i)
        mesh.AddQuad({x(i), bar.y, x(i + 1) - x(i), bar.height}, {u[i], outer.y, u[i + 1] - u[i], outer.height});
    mesh.colors.assign(mesh.positions.size(), ToBytes(color));
}

} // namespace shader_effects

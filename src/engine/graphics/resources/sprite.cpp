/*
 * Makes the rectangle of a sprite and lays out resized ones as a grid of nine cells. Pixels of the
 * cut become units through `pixels_per_unit`, and texture coordinates through the size of the
 * texture. The constructor builds `shape` once; later changes to it belong to that sprite and its
 * copies.
 */
#include "engine/graphics/resources/sprite.h"

namespace engine::graphics {

namespace {

SpriteCut Whole(const Texture& texture) {
    const Vector2 size{float(texture.Width()), float(texture.Height())};
    return {.place = {0, 0, size.x, size.y}, .pivot = size / 2};
}

Rectangle Divided(const Rectangle& r, float width, float height) {
    return {r.x / width, r.y / height, r.width / width, r.height / height};
}

} // namespace

Sprite::Sprite(std::shared_ptr<Texture> texture, const SpriteCut& cut, std::string name)
    : texture_(std::move(texture)), cut_(cut) {
    this->name = std::move(name);
    // A place 100 wide with its pivot at 50 and 100 pixels per unit reaches from -0.5 to 0.5.
    const Vector2 corner = -cut_.pivot / cut_.pixels_per_unit, size = Size();
    shape.AddQuad({corner.x, corner.y, size.x, size.y}, OuterUv());
}

// The texture is not moved here, since the other arguments read it in the same call.
Sprite::Sprite(std::shared_ptr<Texture> texture) : Sprite(texture, Whole(*texture), texture->name) {}

// Nothing is drawn with a dead texture, whatever was made from the sprite before.
void Sprite::Empty() {
    static const auto dead = [] {
        auto texture = std::make_shared<Texture>(Image{1, 1});
        texture->Kill();
        return texture;
    }();
    shape.Clear();
    texture_ = dead;
}

std::shared_ptr<Sprite> Sprite::Copy() const {
    auto copy = std::make_shared<Sprite>(texture_, cut_, name);
    // Replaces the plain rectangle from the constructor, so channels that were added since are
    // kept.
    copy->shape = shape;
    return copy;
}

Rectangle Sprite::OuterUv() const { return Divided(cut_.place, texture_->Width(), texture_->Height()); }

Rectangle Sprite::InnerUv() const {
    const auto& [place, pivot, borders, unit] = cut_;
    return Divided({place.x + borders.left, place.y + borders.bottom, place.width - borders.left - borders.right,
                    place.height - borders.bottom - borders.top},
                   texture_->Width(), texture_->Height());
}

void AddSliced(Mesh& mesh, const Sprite& sprite, const Rectangle& place, float unit, Centre centre) {
    const Borders& borders = sprite.Cut().borders;
    const Rectangle outer = sprite.OuterUv(), inner = sprite.InnerUv();
    if (borders.IsNone()) return mesh.AddQuad(place, outer);

    // From texture pixels to lengths in the mesh: at 100 pixels per unit, a border of 20 becomes
    // 0.2.
    const float scale = unit / sprite.Cut().pixels_per_unit;
    const float across = (borders.left + borders.right) * scale, up = (borders.bottom + borders.top) * scale;
    // Borders of 0.3 on both sides of a place 0.3 wide are halved, and meet in the middle.
    const float shrink_x = across > place.width ? scale * place.width / across : scale;
    const float shrink_y = up > place.height ? scale * place.height / up : scale;
    const std::array x{place.x, place.x + borders.left * shrink_x, place.Right() - borders.right * shrink_x,
                       place.Right()};
    const std::array y{place.y, place.y + borders.bottom * shrink_y, place.Top() - borders.top * shrink_y, place.Top()};
    const std::array u{outer.x, inner.x, inner.Right(), outer.Right()};
    const std::array v{outer.y, inner.y, inner.Top(), outer.Top()};

    // The cells share 16 corners, numbered row by row from the lower left.
    const auto first = std::uint32_t(mesh.positions.size());
    for (int row = 0; row < 4; ++row)
        for (int column = 0; column < 4; ++column) {
            mesh.positions.push_back({x[column], y[row]});
            mesh.uv[0].push_back({u[column], v[row]});
        }
    for (std::uint32_t row = 0; row < 3; ++row)
        for (std::uint32_t column = 0; column < 3; ++column) {
            const bool is_centre = row == 1 && column == 1;
            // Cells without an area are left out, such as those of a border that is 0.
            if ((is_centre && centre == Centre::Empty) || x[column] >= x[column + 1] || y[row] >= y[row + 1]) continue;
            const std::uint32_t corner = first + row * 4 + column;
            // The corner above is 4 further on. The triangles turn the same way as in `AddQuad`.
            mesh.indices.insert(mesh.indices.end(), {corner, corner + 4, corner + 5, corner, corner + 5, corner + 1});
        }
}

} // namespace engine::graphics

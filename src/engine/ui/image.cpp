/*
 * Builds the meshes of sprites and textures on a canvas. The setters store a value and mark what
 * depends on it; FillMesh later fits the rectangle to the sprite and hands it to the helper for
 * the image's type. The helpers work in parts from 0 to 1, which Picture maps to places and
 * texture coordinates alike.
 */
#include "engine/ui/image.h"

#include "engine/ui/canvas.h"

namespace engine::ui {

namespace {

// A part of a sprite's rectangle, both from 0 to 1.
struct Picture {
    Rectangle place, uv;

    Vector2 PlaceOf(Vector2 part) const { return place.Corner() + place.Size() * part; }
    Vector2 UvOf(Vector2 part) const { return uv.Corner() + uv.Size() * part; }
    // Cuts the place and the texture by the same part, so the picture is cropped and not squeezed.
    // A part of {0.5, 0, 0.5, 1} is the right half of both.
    void AddPart(graphics::Mesh& mesh, const Rectangle& part) const {
        const Vector2 corner = PlaceOf(part.Corner()), uv_corner = UvOf(part.Corner());
        const Vector2 size = place.Size() * part.Size(), uv_size = uv.Size() * part.Size();
        mesh.AddQuad({corner.x, corner.y, size.x, size.y}, {uv_corner.x, uv_corner.y, uv_size.x, uv_size.y});
    }
};

// A fan around the middle that begins at the top.
void AddPie(graphics::Mesh& mesh, const Picture& picture, float amount, FillWay way) {
    // The sign mirrors the fan from left to right, so the same corners serve both ways round.
    const float side = way == FillWay::Clockwise ? 0.5f : -0.5f;
    const auto add = [&](float x, float y) {
        const Vector2 part{0.5f + x * side, 0.5f + y * 0.5f};
        mesh.positions.push_back(picture.PlaceOf(part));
        mesh.uv[0].push_back(picture.UvOf(part));
    };
    const auto middle = std::uint32_t(mesh.positions.size());
    add(0, 0);
    add(0, 1);
    constexpr Vector2 corners[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
    // The corners lie at 1/8, 3/8, 5/8 and 7/8 of the turn, and only those already passed are
    // added. An amount of 0.5 passes two and ends at the middle of the bottom edge, which makes
    // three triangles.
    for (int i = 0; i < 4 && amount > 0.125f + 0.25f * float(i); ++i) add(corners[i].x, corners[i].y);
    const float angle = amount * 6.2831855f, x = std::sin(angle), y = std::cos(angle);
    // Dividing by the longer side pushes the point from the circle out to the edge of the square.
    // At 1/16 of a turn, (0.38, 0.92) becomes (0.41, 1).
    const float reach = std::max(std::abs(x), std::abs(y));
    add(x / reach, y / reach);
    for (std::uint32_t i = middle + 1; i + 1 < mesh.positions.size(); ++i)
        mesh.indices.insert(mesh.indices.end(), {middle, i, i + 1});
}

void AddFilled(graphics::Mesh& mesh, const Picture& picture, float amount, FillWay way) {
    if (amount <= 0) return;
    switch (way) {
        case FillWay::FromLeft:
            return picture.AddPart(mesh, {0, 0, amount, 1});
        case FillWay::FromRight:
            return picture.AddPart(mesh, {1 - amount, 0, amount, 1});
        case FillWay::FromBottom:
            return picture.AddPart(mesh, {0, 0, 1, amount});
        case FillWay::FromTop:
            return picture.AddPart(mesh, {0, 1 - amount, 1, amount});
        default:
            return AddPie(mesh, picture, amount, way);
    }
}

void AddTiles(graphics::Mesh& mesh, const Picture& picture, Vector2 tile) {
    // A tile that is too small would fill the memory with quads.
    const Vector2 size{std::max(tile.x, 4.f), std::max(tile.y, 4.f)};
    for (float y = 0; y < picture.place.height; y += size.y)
        for (float x = 0; x < picture.place.width; x += size.x) {
            const Picture one{{picture.place.x + x, picture.place.y + y, size.x, size.y}, picture.uv};
            // The last column and row are cut to what is left. A width of 250 with tiles of 100
            // gives two whole tiles and one half.
            one.AddPart(mesh, {0, 0, std::min(1.f, (picture.place.width - x) / size.x),
                               std::min(1.f, (picture.place.height - y) / size.y)});
        }
}

} // namespace

void Image::SetSprite(std::shared_ptr<graphics::Sprite> sprite) {
    if (sprite == sprite_) return;
    sprite_ = std::move(sprite);
    MarkAllChanged();
}
// Leaves the layout unmarked, because Wish and NativeSize look only at the image's own sprite. The
// material is marked because RenderingMaterial depends on whether there is a sprite to show.
void Image::SetStateSprite(std::shared_ptr<graphics::Sprite> sprite) {
    if (sprite == state_sprite_) return;
    state_sprite_ = std::move(sprite);
    MarkMeshChanged();
    MarkMaterialChanged();
}
void Image::SetType(ImageType type) {
    type_ = type;
    MarkMeshChanged();
}
void Image::SetFillAmount(float amount) {
    fill_amount_ = std::clamp(amount, 0.f, 1.f);
    MarkMeshChanged();
}
void Image::SetFillWay(FillWay way) {
    fill_way_ = way;
    MarkMeshChanged();
}
void Image::SetKeepsAspect(bool keeps_aspect) {
    keeps_aspect_ = keeps_aspect;
    MarkMeshChanged();
}

Vector2 Image::NativeSize() const { return sprite_ ? sprite_->Size() * PixelsPerUnit(GetObject()) : Rect().Size(); }

LayoutWish Image::Wish(Axis axis) const {
    if (!sprite_ || type_ == ImageType::Sliced || type_ == ImageType::Tiled) return {};
    // Only the preferred size is wished for; Layout::WishOf passes over negative values.
    return {-1, axis == Axis::Horizontal ? NativeSize().x : NativeSize().y, -1};
}

void Image::FillMesh(graphics::Mesh& mesh) {
    Rectangle place = Rect().Rect();
    const graphics::Sprite* const sprite = Shown();
    // Without a sprite the whole rectangle is filled, whatever the type, fill amount or aspect
    // setting.
    if (!sprite) return mesh.AddQuad(place, {0, 0, 1, 1});
    const Vector2 native = sprite->Size() * PixelsPerUnit(GetObject());
    if (keeps_aspect_ && native.x > 0 && native.y > 0) {
        // The smaller scale lets the whole picture fit. A native size of 50 by 50 in a place of
        // 200 by 100 is scaled by 2, to 100 by 100 in the centre.
        const Vector2 size = native * std::min(place.width / native.x, place.height / native.y);
        const Vector2 corner = place.Centre() - size / 2;
        place = {corner.x, corner.y, size.x, size.y};
    }
    switch (type_) {
        case ImageType::Simple:
            return mesh.AddQuad(place, sprite->OuterUv());
        case ImageType::Sliced:
            return graphics::AddSliced(mesh, *sprite, place, PixelsPerUnit(GetObject()));
        case ImageType::Tiled:
            return AddTiles(mesh, {place, sprite->OuterUv()}, native);
        case ImageType::Filled:
            return AddFilled(mesh, {place, sprite->OuterUv()}, fill_amount_, fill_way_);
    }
}

std::shared_ptr<const graphics::Material> Image::RenderingMaterial() {
    if (Shown() || Material()) return Material();
    // Large plain areas, such as the shade behind a window, are much quicker without a picture.
    return graphics::Material::Plain();
}

// The part is stored in the mesh as texture coordinates, so it needs a new mesh. A new texture
// doesn't, as Draw asks for it each time.
void RawImage::SetPart(Rectangle part) {
    part_ = part;
    MarkMeshChanged();
}
void RawImage::FillMesh(graphics::Mesh& mesh) { mesh.AddQuad(Rect().Rect(), part_); }

} // namespace engine::ui

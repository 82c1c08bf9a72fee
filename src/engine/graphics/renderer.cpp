/*
 * Registers renderers and masks with the world's stage while they are enabled, and turns each
 * renderer into an item of the draw list. Item fills in what all of them share, then each Draw
 * sets its own texture, tint, matrix or mask. Resized sprites and texts keep their mesh between
 * calls, so Bounds and Draw can both ask for it without building it twice. Items hold bare
 * pointers to these meshes and materials, which must not go away before the frame is drawn.
 */
#include "engine/graphics/renderer.h"

namespace engine::graphics {

namespace {

// The box around a box that was moved.
std::pair<Vector3, Vector3> Moved(const std::pair<Vector3, Vector3>& box, const Matrix& placement) {
    // All eight corners are moved, since after a rotation any of them may be the outermost. The
    // bits of the number choose x, y and z: corner 5 has the high x, the low y and the high z.
    Mesh corners;
    for (int corner = 0; corner < 8; ++corner)
        corners.positions.push_back(placement * Vector3{corner & 1 ? box.second.x : box.first.x,
                                                        corner & 2 ? box.second.y : box.first.y,
                                                        corner & 4 ? box.second.z : box.first.z});
    return corners.Bounds();
}

} // namespace

// --- Renderer ---

void Renderer::OnEnable() { GetWorld().Part<Stage>().renderers_.push_back(this); }

void Renderer::OnDisable() {
    std::erase(GetWorld().Part<Stage>().renderers_, this);
    // The flag is cleared before the listeners run, and those of a renderer that was not visible
    // hear nothing.
    if (std::exchange(was_visible_, false)) VisibilityChanged.RaiseToEach(false);
}

void Renderer::SetSharedMaterial(std::shared_ptr<Material> material) { material_ = std::move(material); }

Material& Renderer::OwnMaterial() {
    // The count is 0 without a material and above 1 when anyone else holds it; both need a new
    // one. Once it is held here alone, further calls return the same material.
    if (material_.use_count() != 1) {
        const Material* original = material_ ? material_.get() : UsualMaterial();
        material_ = original ? original->Copy() : std::make_shared<Material>();
    }
    return *material_;
}

bool Renderer::IsVisible() const {
    if (!IsActiveAndEnabled()) return false;
    const auto [low, high] = Bounds();
    return std::ranges::any_of(GetWorld().Part<Stage>().Cameras(), [&](const Camera* camera) {
        if (!camera->Shows(GetObject().Layer())) return false;
        // The viewport runs from 0 to 1. A camera may swap the order of the corners, hence min and
        // max: a box from -0.2 to 0.1 is seen, one from 1.1 to 1.3 is not.
        const Vector3 a = camera->WorldToViewport(low), b = camera->WorldToViewport(high);
        return std::max(a.x, b.x) > 0 && std::min(a.x, b.x) < 1 && std::max(a.y, b.y) > 0 && std::min(a.y, b.y) < 1;
    });
}

DrawItem Renderer::Item(const Mesh& mesh, float distance) const {
    return {.mesh = &mesh,
            .matrix = GetObject().ToWorld(),
            .material = material_ ? material_.get() : UsualMaterial(),
            .values = values.IsEmpty() ? nullptr : &values,
            .order = {sorting_layer, sorting_order, distance}};
}

// --- SpriteRenderer ---

const Mesh& SpriteRenderer::Shape() const {
    // Needs a sprite; Bounds and Draw check for it before they call.
    if (size == Vector2{}) return sprite->shape;
    if (resized_sprite_ != sprite->InstanceId() || resized_to_ != size) {
        resized_sprite_ = sprite->InstanceId(), resized_to_ = size;
        const SpriteCut& cut = sprite->Cut();
        // The pivot as a part of the cut, so that it stays on the object's origin at any size:
        // pivot 16 of 64 is 0.25, and a width of 4 then reaches from -1 to 3.
        const Vector2 pivot{cut.pivot.x / cut.place.width, cut.pivot.y / cut.place.height};
        resized_.Clear();
        AddSliced(resized_, *sprite, {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}, 1,
                  is_hollow ? Centre::Empty : Centre::Filled);
    }
    return resized_;
}

std::pair<Vector3, Vector3> SpriteRenderer::Bounds() const {
    // Without a sprite the box shrinks to the object's own position.
    return Moved(sprite ? Shape().Bounds() : std::pair<Vector3, Vector3>(), GetObject().ToWorld());
}

void SpriteRenderer::Draw(DrawList& list, float distance) {
    if (!sprite) return;
    DrawItem item = Item(Shape(), distance);
    // Multiplied from the right, so the picture is mirrored about its pivot before the object's
    // matrix places it.
    if (flip_x || flip_y)
        item.matrix = item.matrix * Matrix::Placed({}, {}, {flip_x ? -1.f : 1.f, flip_y ? -1.f : 1.f, 1});
    item.texture = sprite->Picture().get();
    item.tint = color;
    if (mask_interaction != MaskInteraction::None) {
        item.mask = &GetWorld().Part<Stage>().SpriteMasks();
        item.side = mask_interaction == MaskInteraction::VisibleInside ? MaskSide::Inside : MaskSide::Outside;
    }
    list.Add(item);
}

void SpriteMask::OnEnable() { GetWorld().Part<Stage>().sprite_masks_.push_back(this); }
void SpriteMask::OnDisable() { std::erase(GetWorld().Part<Stage>().sprite_masks_, this); }

// --- MeshRenderer ---

std::pair<Vector3, Vector3> MeshRenderer::Bounds() const {
    return Moved(mesh ? mesh->Bounds() : std::pair<Vector3, Vector3>(), GetObject().ToWorld());
}

void MeshRenderer::Draw(DrawList& list, float distance) {
    if (!mesh) return;
    DrawItem item = Item(*mesh, distance);
    // No texture is set here, so the material's is used.
    item.tint = color;
    list.Add(item);
}

// --- TextRenderer ---

const Mesh& TextRenderer::Shape() const {
    const TextStyle& style = *this;
    // The fields are public and can change without notice, so copies of them are compared instead.
    // Laying out text happens only after a difference.
    if (shown_text_ != text || shown_area_ != area || shown_style_ != style) {
        shown_text_ = text, shown_area_ = area, shown_style_ = style;
        LayOutText(text, style, {-area.x / 2, -area.y / 2, area.x, area.y}, shape_);
    }
    return shape_;
}

// The scale acts before the object's matrix: an area 100 wide becomes one unit, then grows with
// the object.
Matrix TextRenderer::ToWorld() const { return GetObject().ToWorld() * Matrix::Placed({}, {}, {0.01f, 0.01f, 1}); }

std::pair<Vector3, Vector3> TextRenderer::Bounds() const { return Moved(Shape().Bounds(), ToWorld()); }

void TextRenderer::Draw(DrawList& list, float distance) {
    const Mesh& shape = Shape();
    // Leaves before the font is read, which is only needed when there are letters.
    if (shape.IsEmpty()) return;
    DrawItem item = Item(shape, distance);
    item.texture = font->Picture().get();
    item.matrix = ToWorld();
    list.Add(item);
}

} // namespace engine::graphics

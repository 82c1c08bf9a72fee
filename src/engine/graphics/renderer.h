// What cameras see: sprites, shapes, text, and masks over them.
#pragma once

#include "engine/graphics/camera.h"
#include "engine/graphics/resources/sprite.h"
#include "engine/graphics/resources/text.h"

namespace engine::graphics {

// Renderers draw by sorting layer and order, then from far to near, then in the order of the scene's tree.
class Renderer : public scene::Component {
public:
    int sorting_layer = 0;
    int sorting_order = 0;
    Values values; // over those of the material, for this renderer alone

    // A material that other renderers may use as well. Without one the renderer draws in the usual way of its class.
    const std::shared_ptr<Material>& SharedMaterial() const { return material_; }
    void SetSharedMaterial(std::shared_ptr<Material> material);
    // A material for this renderer alone, which may be changed. It is a copy if others use the present one, too.
    Material& OwnMaterial();

    // The lowest and the highest corner of the box, in the world, around everything that the renderer draws.
    virtual std::pair<Vector3, Vector3> Bounds() const = 0;
    // Whether a camera shows any part of the renderer.
    bool IsVisible() const;
    Event<bool> VisibilityChanged;

    // `distance` is that from the camera.
    virtual void Draw(DrawList& list, float distance) = 0;

    void OnEnable() override;
    void OnDisable() override;

    static void Describe(auto& type) {
        type.Field("sorting_layer", &Renderer::sorting_layer);
        type.Field("sorting_order", &Renderer::sorting_order);
        type.Field("material", &Renderer::material_);
    }

protected:
    // The material for a renderer that was given none. Null is that of plain pictures.
    virtual const Material* UsualMaterial() const { return nullptr; }
    // An item for the draw list, with everything filled in that all renderers have.
    DrawItem Item(const Mesh& mesh, float distance) const;

private:
    friend class Stage;
    std::shared_ptr<Material> material_;
    bool was_visible_ = false;
};

NAMED_ENUM(MaskInteraction, int, None, VisibleInside, VisibleOutside)

class SpriteRenderer final : public Renderer {
public:
    std::shared_ptr<Sprite> sprite;
    Color color;
    bool flip_x = false, flip_y = false;
    // In units of the world; zero is the sprite's own size. The borders of the sprite are not stretched.
    Vector2 size;
    // Draws only the borders: the empty middle of a picture frame would cost much time and show nothing.
    bool is_hollow = false;
    MaskInteraction mask_interaction = MaskInteraction::None;

    std::pair<Vector3, Vector3> Bounds() const override;
    void Draw(DrawList& list, float distance) override;

    static void Describe(auto& type) {
        type.template Base<Renderer>();
        type.Field("sprite", &SpriteRenderer::sprite);
        type.Field("color", &SpriteRenderer::color);
        type.Field("flip_x", &SpriteRenderer::flip_x);
        type.Field("flip_y", &SpriteRenderer::flip_y);
        type.Field("size", &SpriteRenderer::size);
        type.Field("is_hollow", &SpriteRenderer::is_hollow);
        type.Field("mask_interaction", &SpriteRenderer::mask_interaction);
    }

private:
    const Mesh& Shape() const;
    // The mesh of a resized sprite, and the sprite and size for which it was made.
    mutable Mesh resized_;
    mutable std::int32_t resized_sprite_ = 0;
    mutable Vector2 resized_to_;
};

// Where any of these masks is, sprites with `VisibleInside` are seen, and sprites with `VisibleOutside` are not.
class SpriteMask final : public scene::Component {
public:
    std::shared_ptr<Sprite> sprite;

    void OnEnable() override;
    void OnDisable() override;

    static void Describe(auto& type) { type.Field("sprite", &SpriteMask::sprite); }
};

class MeshRenderer final : public Renderer {
public:
    std::shared_ptr<Mesh> mesh;
    Color color;

    std::pair<Vector3, Vector3> Bounds() const override;
    void Draw(DrawList& list, float distance) override;

    static void Describe(auto& type) {
        type.template Base<Renderer>();
        type.Field("color", &MeshRenderer::color);
    }
};

// Text in the world, centred on its object. Its lengths are hundredths of a world unit, so that it can share styles
// with texts on canvases.
class TextRenderer final : public Renderer, public TextStyle {
public:
    std::string text;
    Vector2 area{100, 100};

    std::pair<Vector3, Vector3> Bounds() const override;
    void Draw(DrawList& list, float distance) override;

    static void Describe(auto& type) {
        type.template Base<Renderer>();
        type.template Base<TextStyle>();
        type.Field("color", &TextRenderer::color);
        type.Field("text", &TextRenderer::text);
        type.Field("area", &TextRenderer::area);
    }

protected:
    const Material* UsualMaterial() const override { return &LetterMaterial(); }

private:
    Matrix ToWorld() const;
    const Mesh& Shape() const;
    mutable Mesh shape_;
    // What the shape was made from.
    mutable std::string shown_text_;
    mutable TextStyle shown_style_;
    mutable Vector2 shown_area_;
};

} // namespace engine::graphics

// Pictures on a canvas.
#pragma once

#include "engine/graphics/resources/sprite.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

namespace engine::ui {

NAMED_ENUM(ImageType, int,
           Simple, // stretched over the rectangle
           Sliced, // its borders keep their width
           Tiled,  // repeated
           Filled) // a part of it
// Where a filled image begins. `Clockwise` and `CounterClockwise` begin at the top.
NAMED_ENUM(FillWay, int, FromLeft, FromRight, FromBottom, FromTop, Clockwise, CounterClockwise)

// A sprite on a canvas. Without a sprite it is a plain rectangle.
class Image : public Graphic, public ILayoutElement {
public:
    const std::shared_ptr<graphics::Sprite>& Sprite() const { return sprite_; }
    void SetSprite(std::shared_ptr<graphics::Sprite> sprite);
    // The sprite that a control shows for one of its states. Null returns to the image's own.
    void SetStateSprite(std::shared_ptr<graphics::Sprite> sprite);
    void SetType(ImageType type);
    // How much of a `Filled` image is shown, from 0 to 1.
    float FillAmount() const { return fill_amount_; }
    void SetFillAmount(float amount);
    void SetFillWay(FillWay way);
    void SetKeepsAspect(bool keeps_aspect);

    // The size at which a pixel of the picture is a canvas unit.
    Vector2 NativeSize() const;
    void SetNativeSize() { Rect().SetSize(NativeSize()); }

    const graphics::Texture* MainTexture() const override { return Shown() ? Shown()->Picture().get() : nullptr; }
    LayoutWish Wish(Axis axis) const override;

    static void Describe(auto& type) {
        type.template Base<Graphic>();
        type.Field("sprite", &Image::sprite_);
        type.Field("type", &Image::type_);
        type.Field("fill_amount", &Image::fill_amount_);
        type.Field("fill_way", &Image::fill_way_);
        type.Field("keeps_aspect", &Image::keeps_aspect_);
        type.Operation("SetFillAmount", &Image::SetFillAmount);
    }

protected:
    void FillMesh(graphics::Mesh& mesh) override;
    std::shared_ptr<const graphics::Material> RenderingMaterial() override;

private:
    const graphics::Sprite* Shown() const { return state_sprite_ ? state_sprite_.get() : sprite_.get(); }

    std::shared_ptr<graphics::Sprite> sprite_, state_sprite_;
    ImageType type_ = ImageType::Simple;
    float fill_amount_ = 1;
    FillWay fill_way_ = FillWay::Clockwise;
    bool keeps_aspect_ = false;
};

// A texture, or a part of one, on a canvas.
class RawImage : public Graphic {
public:
    const std::shared_ptr<graphics::Texture>& Texture() const { return texture_; }
    void SetTexture(std::shared_ptr<graphics::Texture> texture) { texture_ = std::move(texture); }
    void SetPart(Rectangle part);

    const graphics::Texture* MainTexture() const override { return texture_.get(); }

    static void Describe(auto& type) {
        type.template Base<Graphic>();
        type.Field("texture", &RawImage::texture_);
        type.Field("part", &RawImage::part_);
    }

protected:
    void FillMesh(graphics::Mesh& mesh) override;

private:
    std::shared_ptr<graphics::Texture> texture_;
    Rectangle part_{0, 0, 1, 1};
};

} // namespace engine::ui

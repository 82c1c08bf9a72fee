// A bar that grows sideways and keeps the left and right borders of its sprite: round ends stay round.
#pragma once

#include "engine/ui/graphic.h"
#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

NAMED_ENUM(Direction, int, Forward, Backward)

class UIFillAmountSliced final : public engine::ui::Graphic {
public:
    const SpritePointer& Sprite() const { return sprite_; }
    void SetSprite(SpritePointer sprite);
    // From 0 to 1. Changes of less than 0.001 are ignored.
    float FillAmount() const { return fill_amount_; }
    void SetFillAmount(float amount);
    Direction CurrentDirection() const { return direction_; }
    void SetCurrentDirection(Direction direction);
    // Makes the bar as high as its sprite.
    void SetNativeSize();

    const Texture* MainTexture() const override { return sprite_ ? sprite_->Picture().get() : nullptr; }

    static void Describe(auto& type) {
        type.template Base<Graphic>();
        type.Field("sprite", &UIFillAmountSliced::sprite_);
        type.Field("fill_amount", &UIFillAmountSliced::fill_amount_);
        type.Field("direction", &UIFillAmountSliced::direction_);
        type.Operation("SetFillAmount", &UIFillAmountSliced::SetFillAmount);
    }

private:
    void FillMesh(Mesh& mesh) override;
    bool IsColorInMesh() const override { return true; }

    SpritePointer sprite_;
    float fill_amount_ = 0;
    Direction direction_ = Direction::Forward;
};

} // namespace shader_effects

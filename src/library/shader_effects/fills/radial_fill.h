// An arc around the graphic's pivot, drawn as a thick line with round ends. It ends straight up and grows against the
// clock.
#pragma once

#include "engine/ui/graphic.h"
#include "library/shader_effects/shared/materials.h"

namespace shader_effects {

NAMED_ENUM(ShaderType, int, AlphaBlend, Additive)

// Its texture lies with its width across the line, from outside in, and with its height around the circle. A setting
// that is out of range is brought into it, with a warning.
class UIFillAmountRadial final : public engine::ui::Graphic {
public:
    // The number of straight pieces in a whole circle, from 30 to 200.
    int SectorsCount() const { return sectors_count_; }
    void SetSectorsCount(int count);
    float Angle() const { return angle_; }
    void SetAngle(float degrees);
    // The width of the line, in hundredths of the radius.
    float LinePercentage() const { return line_percentage_; }
    void SetLinePercentage(float percent);
    // The length of the round ends: at 1 they are half circles.
    float StretchingCoefficient() const { return stretching_coefficient_; }
    void SetStretchingCoefficient(float coefficient);

    const Texture* MainTexture() const override { return (texture_ ? texture_->Picture() : Texture::White()).get(); }

    void OnEnable() override;

    static void Describe(auto& type) {
        type.template Base<Graphic>();
        type.Field("texture", &UIFillAmountRadial::texture_);
        type.Field("shader_type", &UIFillAmountRadial::shader_type_);
        type.Field("sectors_count", &UIFillAmountRadial::sectors_count_);
        type.Field("angle", &UIFillAmountRadial::angle_);
        type.Field("line_percentage", &UIFillAmountRadial::line_percentage_);
        type.Field("stretching_coefficient", &UIFillAmountRadial::stretching_coefficient_);
        type.Operation("SetAngle", &UIFillAmountRadial::SetAngle);
    }

private:
    void FillMesh(Mesh& mesh) override;
    bool IsColorInMesh() const override { return true; }

    SpritePointer texture_;
    ShaderType shader_type_ = ShaderType::Additive;
    int sectors_count_ = 80;
    float angle_ = 360, line_percentage_ = 50, stretching_coefficient_ = 1;
    SharedMaterial shared_;
};

} // namespace shader_effects

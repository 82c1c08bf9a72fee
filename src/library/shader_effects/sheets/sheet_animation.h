// Plays a picture that is a grid of frames, row by row from the top left. The shader chooses the frame, so it costs
// nothing while it runs.
#pragma once

#include "engine/ui/graphic.h"
#include "library/shader_effects/shared/materials.h"

namespace shader_effects {

NAMED_ENUM(PlayMode, int, Automatic, Manual)

class SheetPlayback {
public:
    SpritePointer texture;
    PlayMode play_mode = PlayMode::Automatic;
    int frame = 0; // the frame that is shown in the mode Manual

    int CountX() const { return count_x_; }
    void SetCountX(int count) { Change(count_x_, count); }
    int CountY() const { return count_y_; }
    void SetCountY(int count) { Change(count_y_, count); }
    // In rounds per twenty seconds. After a change the animation goes on from the present frame.
    float Speed() const { return speed_; }
    void SetSpeed(float speed) { Change(speed_, speed); }
    bool Additive() const { return additive_; }
    void SetAdditive(bool is_additive) { Change(additive_, is_additive); }

    static void Describe(auto& type) {
        type.Field("texture", &SheetPlayback::texture);
        type.Field("count_x", &SheetPlayback::count_x_);
        type.Field("count_y", &SheetPlayback::count_y_);
        type.Field("additive", &SheetPlayback::additive_);
        type.Field("play_mode", &SheetPlayback::play_mode);
        type.Field("frame", &SheetPlayback::frame);
        type.Field("speed", &SheetPlayback::speed_);
    }

protected:
    explicit SheetPlayback(int count_x) : count_x_(count_x) {}
    virtual ~SheetPlayback() = default;
    virtual void OnSettingChanged() = 0;
    MaterialPointer UpdateMaterial(const Component& owner, const std::string& shader);

private:
    template <class T>
    void Change(T& setting, T value) {
        setting = value;
        OnSettingChanged();
    }

    int count_x_, count_y_ = 4;
    float speed_ = 12;
    bool additive_ = false;
    // At the last update: the shader's clock, the part of the round that was played, and the speed since.
    float start_time_ = 0, start_phase_ = 0, running_speed_ = 0;
    SharedMaterial shared_;
};

// For the sprite renderer on the same object. Fields that code sets take effect at the next `OnEnable` or animation.
class SpriteSheetAnimation final : public Component, public SheetPlayback {
public:
    SpriteSheetAnimation() : SheetPlayback(4) {}
    int pixel_per_unit = 100;

    // Gives the renderer a sprite of one frame's size, which it keeps from then on.
    void UpdateSpriteRenderer();

    void OnEnable() override;
    void OnAnimated() override;

    static void Describe(auto& type) {
        type.template Base<SheetPlayback>();
        type.Field("pixel_per_unit", &SpriteSheetAnimation::pixel_per_unit);
    }

private:
    void OnSettingChanged() override { UpdateSpriteRenderer(); }
    SpritePointer sprite_;
};

class UISpriteSheetAnimation final : public engine::ui::Graphic, public SheetPlayback {
public:
    UISpriteSheetAnimation() : SheetPlayback(8) {}

    // Makes the image as large as one frame.
    void SetNativeSize();
    const Texture* MainTexture() const override { return (texture ? texture->Picture() : Texture::White()).get(); }

    void OnEnable() override;
    void OnAnimated() override;

    static void Describe(auto& type) {
        type.template Base<Graphic>();
        type.template Base<SheetPlayback>();
    }

private:
    void OnSettingChanged() override;
    void FillMesh(Mesh& mesh) override { mesh.AddQuad(Rect().Rect(), {0, 0, 1, 1}); }
};

} // namespace shader_effects

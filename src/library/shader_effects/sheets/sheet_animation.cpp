/*
 * Turns the settings of a sheet of frames into shader values, for a sprite in the world or a
 * graphic on a canvas. Both use the same playback, which keeps the time, phase and speed of its
 * last update, and differ in where they put the material.
 */
#include "library/shader_effects/sheets/sheet_animation.h"

#include "library/shader_effects/shared/helpers.h"
#include "library/shader_effects/shared/shaders.h"

namespace shader_effects {

MaterialPointer SheetPlayback::UpdateMaterial(const Component& owner, const std::string& shader) {
    constexpr float blend_one = 1, blend_one_minus_alpha = 10;
    // The time since the last update counts at the speed that held until now, so a new speed
    // causes no jump. At speed 2, a phase of 0.5 becomes 1.1 after 0.3 units, which are six
    // seconds, and is kept as 0.1.
    const float now = owner.GetWorld().Time() / 20, phase = (now - start_time_) * running_speed_ + start_phase_;
    start_time_ = now, start_phase_ = phase - std::floor(phase), running_speed_ = speed_;
    const std::int64_t frames = std::int64_t(count_x_) * count_y_;

    MaterialInfo& info = shared_.info;
    info.shader = FindShader(owner, shader);
    info.SetMainTexture(PlacedPicture(texture));
    info.SetFloat("_Speed", speed_);
    info.SetFloat("_StartTime", start_time_);
    info.SetFloat("_PrevAnimTime", start_phase_);
    info.SetFloat("_CountX", float(count_x_));
    info.SetFloat("_CountY", float(count_y_));
    info.SetFloat("_PlayMode", float(play_mode));
    // Frame 9 of a 4 x 2 sheet becomes 1. The test for zero avoids a division by zero.
    info.SetFloat("_LinePos", std::abs(float(frames == 0 ? frame : frame % frames)));
    info.SetFloat("_BlendDest", additive_ ? blend_one : blend_one_minus_alpha);
    return shared_.Update();
}

// --- in the world ---

void SpriteSheetAnimation::UpdateSpriteRenderer() {
    // The sprite is made once and then kept. Counts of zero or less would give no usable cell
    // size.
    if (!texture || sprite_ || CountX() <= 0 || CountY() <= 0) return;
    const Rectangle& sheet = texture->Cut().place;
    const Vector2 size{sheet.width / float(CountX()), sheet.height / float(CountY())};
    const engine::graphics::SpriteCut cut{
        .place = {sheet.x, sheet.y, size.x, size.y}, .pivot = size / 2, .pixels_per_unit = float(pixel_per_unit)};
    sprite_ = std::make_shared<Sprite>(texture->Picture(), cut, "SpriteSheet");
    // The sprite has the size of one cell, but its coordinates span 0 to 1 instead of its place in
    // the atlas.
    sprite_->shape.uv[0] = Corners({0, 0, 1, 1});
    GetObject().GetOrAdd<SpriteRenderer>().sprite = sprite_;
}

void SpriteSheetAnimation::OnEnable() {
    UpdateSpriteRenderer();
    OnAnimated();
}

void SpriteSheetAnimation::OnAnimated() {
    GetObject().GetOrAdd<SpriteRenderer>().SetSharedMaterial(UpdateMaterial(*this, ShaderNames::SpriteAnimationSheet));
}

// --- on a canvas ---

void UISpriteSheetAnimation::SetNativeSize() {
    const Vector2 sheet = texture ? texture->Cut().place.Size() : Vector2{1, 1};
    // Whole pixels only: 100 wide in 3 columns gives 33.
    const auto divided = [](float length, int count) { return count == 0 ? 0.f : float(int(length) / count); };
    Rect().SetSizeDelta({divided(sheet.x, CountX()), divided(sheet.y, CountY())});
}

void UISpriteSheetAnimation::OnEnable() {
    Graphic::OnEnable();
    OnSettingChanged();
}

void UISpriteSheetAnimation::OnAnimated() {
    Graphic::OnAnimated();
    OnSettingChanged();
}

void UISpriteSheetAnimation::OnSettingChanged() { SetMaterial(UpdateMaterial(*this, ShaderNames::UiAnimationSheet)); }

} // namespace shader_effects

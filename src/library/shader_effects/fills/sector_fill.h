// A ring of equal sectors with gaps between them, around the graphic's pivot. It shows whole sectors, or a part of the
// turn.
#pragma once

#include "engine/ui/graphic.h"
#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

NAMED_ENUM(FillAmountType, int, Sector, Radial)
NAMED_ENUM(SpinningMode, int, CW, CCW)

// Places on the ring are parts of a turn. Its sprite is laid along each sector, bottom inward.
class SectorFillAmount final : public engine::ui::Graphic {
public:
    static constexpr int MinSectors = 0, MaxSectors = 100;

    const SpritePointer& Sprite() const { return sprite_; }
    void SetSprite(SpritePointer sprite) { Change(sprite_, std::move(sprite)); }
    bool HasBorder() const { return sprite_ && !sprite_->Cut().borders.IsNone(); }
    // The sprite's left and right borders keep their shape at the ends of a sector.
    bool EnableCap() const { return enable_cap_; }
    void SetEnableCap(bool is_on) { Change(enable_cap_, is_on); }

    // --- how much of the ring is filled ---
    FillAmountType FillAmount() const { return fill_amount_; }
    void SetFillAmount(FillAmountType type) { Change(fill_amount_, type); }
    // The number of filled sectors. At 0 nothing is drawn, whatever `FillAmount` says.
    int SectorsFillAmount() const { return sectors_fill_amount_; }
    void SetSectorsFillAmount(int sectors);
    float RadialFillAmount() const { return radial_fill_amount_; }
    void SetRadialFillAmount(float part);

    // --- the shape of the ring; values out of range are clamped ---
    int SectorsCount() const { return sectors_count_; }
    void SetSectorsCount(int count) { Change(sectors_count_, std::clamp(count, MinSectors, MaxSectors)); }
    float Offset() const { return offset_; }
    void SetOffset(float part);
    // A gap that would leave nothing of a sector is narrowed when the ring is next drawn.
    float SpaceBetweenSectors() const { return space_between_sectors_; }
    void SetSpaceBetweenSectors(float part);
    float InnerRadiusPercent() const { return inner_radius_percent_; }
    void SetInnerRadiusPercent(float part);
    SpinningMode CurrentSpinningMode() const { return spinning_mode_; }
    void SetCurrentSpinningMode(SpinningMode mode) { Change(spinning_mode_, mode); }
    // The number of straight pieces around the ring, and of bands from its outer edge to the inner one.
    int Subdivided() const { return subdivided_; }
    void SetSubdivided(int points) { Change(subdivided_, std::clamp(points, 0, 150)); }
    int ParallelSubdivided() const { return parallel_subdivided_; }
    void SetParallelSubdivided(int bands) { Change(parallel_subdivided_, std::clamp(bands, 1, 20)); }

    // --- a colour for each sector, in place of the graphic's ---
    bool EnableSpecificColors() const { return enable_specific_colors_; }
    void SetEnableSpecificColors(bool is_on) { Change(enable_specific_colors_, is_on); }
    // Becomes visible with the next change of the ring. Throws `ArgumentError` for a negative index.
    void SetSpecificColor(Color sector_color, int sector_index);
    Color GetSpecificColor(int sector_index) const;

    const Texture* MainTexture() const override { return sprite_ ? sprite_->Picture().get() : nullptr; }

    static void Describe(auto& type) {
        type.template Base<Graphic>();
        type.Field("sprite", &SectorFillAmount::sprite_);
        type.Field("fill_amount", &SectorFillAmount::fill_amount_);
        type.Field("sectors_fill_amount", &SectorFillAmount::sectors_fill_amount_);
        type.Field("radial_fill_amount", &SectorFillAmount::radial_fill_amount_);
        type.Field("sectors_count", &SectorFillAmount::sectors_count_);
        type.Field("offset", &SectorFillAmount::offset_);
        type.Field("subdivided", &SectorFillAmount::subdivided_);
        type.Field("parallel_subdivided", &SectorFillAmount::parallel_subdivided_);
        type.Field("space_between_sectors", &SectorFillAmount::space_between_sectors_);
        type.Field("inner_radius_percent", &SectorFillAmount::inner_radius_percent_);
        type.Field("spinning_mode", &SectorFillAmount::spinning_mode_);
        type.Field("enable_specific_colors", &SectorFillAmount::enable_specific_colors_);
        type.Field("sector_colors", &SectorFillAmount::sector_colors_);
        type.Field("enable_cap", &SectorFillAmount::enable_cap_);
        type.Operation("SetRadialFillAmount", &SectorFillAmount::SetRadialFillAmount);
    }

private:
    struct RadialPoint {
        float position, u;
    };

    template <class T>
    void Change(T& setting, T value) {
        if (std::exchange(setting, value) != value) MarkMeshChanged();
    }
    void FillMesh(Mesh& mesh) override;
    bool IsColorInMesh() const override { return true; }
    float Radius() const;
    void FindPoints(float start, float end);
    void AddPiece(Mesh& mesh, RadialPoint from, RadialPoint to, Color32 piece_color) const;

    SpritePointer sprite_;
    FillAmountType fill_amount_ = FillAmountType::Sector;
    int sectors_fill_amount_ = 4;
    float radial_fill_amount_ = 1;
    int sectors_count_ = 4;
    float offset_ = 0;
    int subdivided_ = 50, parallel_subdivided_ = 1;
    float space_between_sectors_ = 0.2f, inner_radius_percent_ = 0.1f;
    SpinningMode spinning_mode_ = SpinningMode::CW;
    bool enable_specific_colors_ = false;
    std::vector<Color> sector_colors_;
    bool enable_cap_ = true;

    std::vector<RadialPoint> points_; // of the sector that is being made
};

} // namespace shader_effects

/*
 * Builds a ring, or a disc when the inner radius is zero, out of separate sectors that are filled
 * up to a given amount. Positions along the circle are parts of a whole turn. `FillMesh` goes
 * through the sectors, `FindPoints` writes the places where one sector must be cut into `points_`,
 * and `AddPiece` turns two neighbouring points into quads. `points_` is overwritten for each
 * sector, so its pieces must be added before the next one is begun.
 */
#include "library/shader_effects/fills/sector_fill.h"

#include "library/shader_effects/shared/helpers.h"

namespace shader_effects {

void SectorFillAmount::SetSectorsFillAmount(int sectors) {
    sectors = std::clamp(sectors, MinSectors, MaxSectors);
    // `Change` is called only in the mode that takes its filled length from this value. In the
    // other mode the number is just stored for a later switch.
    if (fill_amount_ == FillAmountType::Sector) Change(sectors_fill_amount_, sectors);
    sectors_fill_amount_ = sectors;
}

void SectorFillAmount::SetRadialFillAmount(float part) {
    if (fill_amount_ == FillAmountType::Radial) Change(radial_fill_amount_, part);
    radial_fill_amount_ = part;
}

void SectorFillAmount::SetOffset(float part) { Change(offset_, Clamped(part, 0, 0.25f)); }
void SectorFillAmount::SetSpaceBetweenSectors(float part) { Change(space_between_sectors_, Clamped(part, 0, 0.25f)); }
void SectorFillAmount::SetInnerRadiusPercent(float part) { Change(inner_radius_percent_, Clamped(part, 0, 1)); }

void SectorFillAmount::SetSpecificColor(Color sector_color, int sector_index) {
    if (sector_index < 0) throw engine::ArgumentError("sectorIndex is out of range");
    // Index 4 on an empty list makes five entries. The added ones below the index hold a default
    // colour, which `FillMesh` takes as the sector's own.
    if (std::ssize(sector_colors_) <= sector_index) sector_colors_.resize(sector_index + 1);
    sector_colors_[sector_index] = sector_color;
}

Color SectorFillAmount::GetSpecificColor(int sector_index) const {
    // The cast turns a negative index into a huge one, so it gives the transparent colour as well.
    return std::size_t(sector_index) < sector_colors_.size() ? sector_colors_[sector_index] : Color{0, 0, 0, 0};
}

float SectorFillAmount::Radius() const { return std::min(Rect().Size().x, Rect().Size().y) / 2; }

// Sector by sector, so that no piece can reach over a gap, however narrow.
void SectorFillAmount::FillMesh(Mesh& mesh) {
    if (!sprite_ || sectors_count_ <= 0 || sectors_fill_amount_ == 0 || Radius() <= 0) return;
    const float share = 1.f / float(sectors_count_);
    // Keeps a sliver of each sector visible. With 10 sectors the share is 0.1, and a space of 0.2
    // becomes 0.099. The field itself is changed.
    if (space_between_sectors_ >= share) space_between_sectors_ = Clamped(share - 0.001f, 0, 0.25f);

    // Counted in sectors. With 10 sectors a radial amount of 0.55 gives 5.5, so six sectors are
    // visited and `FindPoints` cuts the last one short.
    const float filled =
        fill_amount_ == FillAmountType::Radial ? radial_fill_amount_ / share : float(sectors_fill_amount_);
    for (int sector = 0; sector < sectors_count_ && float(sector) < filled; ++sector) {
        const bool has_own_color = enable_specific_colors_ && sector < std::ssize(sector_colors_);
        const Color sector_color = has_own_color ? sector_colors_[sector] : color;
        if (sector_color.a <= 0) continue;
        const float start = share * float(sector);
        // The space is taken from the end of the sector.
        FindPoints(start, start + (share - space_between_sectors_));
        for (std::size_t i = 1; i < points_.size(); ++i)
            AddPiece(mesh, points_[i - 1], points_[i], ToBytes(sector_color));
    }
}

void SectorFillAmount::FindPoints(float start, float end) {
    // Without a cap the first two marks coincide, as do the last two, and the inner part of the
    // sprite stretches over the whole sector.
    const Rectangle outer = sprite_->OuterUv(), inner = sprite_->InnerUv();
    // Where the sprite starts, where its left border ends, where its right border begins, and where the sprite ends.
    std::array<RadialPoint, 4> marks{{{start, inner.x}, {start, inner.x}, {end, inner.Right()}, {end, inner.Right()}}};
    if (enable_cap_ && HasBorder()) {
        const engine::graphics::SpriteCut& cut = sprite_->Cut();
        // The length of the circle midway between the two edges, for an outer radius of 1. The
        // sprite's height spans the ring's width, which gives the size of a pixel. With an inner
        // radius of 0.5 and 100 pixels of height, a pixel is 0.005 long and takes 0.005 / 4.71, or
        // about 0.00106 of a turn.
        const float middle_line = (1 + inner_radius_percent_) * std::numbers::pi_v<float>;
        const float turns_a_pixel = (1 - inner_radius_percent_) / cut.place.height / middle_line;
        marks[0].u = outer.x, marks[3].u = outer.Right();
        marks[1].position += cut.borders.left * turns_a_pixel;
        marks[2].position -= cut.borders.right * turns_a_pixel;
        // Borders too wide for the sector would cross, so they meet in its middle.
        if (marks[1].position > marks[2].position) marks[1].position = marks[2].position = (start + end) / 2;
    }

    const float stop = fill_amount_ == FillAmountType::Radial ? std::min(radial_fill_amount_, end) : end;
    points_.assign(1, marks[0]);
    for (std::size_t i = 1; i < marks.size(); ++i) {
        const RadialPoint from = marks[i - 1], to = marks[i];
        const auto add_between = [&](float position) {
            // Both ends are left out, as the marks themselves supply those points.
            if (position <= from.position || position >= to.position) return;
            points_.push_back(
                {position, std::lerp(from.u, to.u, (position - from.position) / (to.position - from.position))});
        };
        // Bends lie at fixed places on the circle, whatever the sector. With 4 subdivisions, a
        // sector from 0.2 to 0.3 gets one at 0.25.
        for (int bend = 0; bend < subdivided_; ++bend)
            if (const float position = 1.f / float(subdivided_) * float(bend); position < stop) add_between(position);
        // The fill ends inside this span. The last point gets the `u` that belongs to its place,
        // so the picture is cut off and not squeezed.
        if (stop < to.position) return add_between(stop);
        points_.push_back(to);
    }
}

void SectorFillAmount::AddPiece(Mesh& mesh, RadialPoint from, RadialPoint to, Color32 piece_color) const {
    // Marks that coincide would give quads without area.
    if (from.position == to.position) return;
    const Rectangle picture = sprite_->OuterUv();
    const float radius = Radius(), band_width = 1.f / float(parallel_subdivided_);
    const auto add_corner = [&](RadialPoint point, float outward) {
        // An offset of 0.25 turns the whole figure by 90 degrees, in the direction of the spinning
        // mode.
        const float angle = (point.position + offset_) * 360;
        mesh.positions.push_back(OnCircle(radius * std::lerp(inner_radius_percent_, 1.f, outward),
                                          spinning_mode_ == SpinningMode::CW ? angle : 360 - angle));
        mesh.uv[0].push_back({point.u, picture.y + picture.height * outward});
        mesh.colors.push_back(piece_color);
    };
    // Bands go from the outer edge inwards: with two of them, from 1 to 0.5 and from 0.5 to 0,
    // where 0 is the inner radius. Each quad has four vertices of its own, so no colour runs into
    // the next sector.
    for (int band = 0; band < parallel_subdivided_; ++band) {
        const float outer = 1 - float(band) * band_width, inner = 1 - float(band + 1) * band_width;
        const auto first = std::uint32_t(mesh.positions.size());
        add_corner(from, inner), add_corner(from, outer), add_corner(to, outer), add_corner(to, inner);
        mesh.indices.insert(mesh.indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    }
}

} // namespace shader_effects

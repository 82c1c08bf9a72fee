/*
 * Builds the wheel as one mesh of coloured triangles. Each sector is a fan around the centre, and
 * the lines between sectors are added last, to lie on top. Prizes and sectors take their angles
 * from the same Direction, which keeps them aligned. The count of sectors must be set above zero
 * before a prize is placed, as the angle is divided by it; with zero the mesh stays empty.
 */
#include "game/screens/wheel/face.h"

#include <numbers>

namespace screens::wheel {

using engine::Color;
using engine::Vector2;
using engine::graphics::Mesh;

static void AddWedge(Mesh& mesh, Vector2 from, Vector2 to, Color color) {
    for (const Vector2 corner : {Vector2{}, from, to}) {
        mesh.indices.push_back(std::uint32_t(mesh.positions.size()));
        mesh.positions.push_back(corner);
        mesh.colors.push_back(color);
    }
}

// The sides of a spoke fade out, or they would be jagged.
static void AddSpoke(Mesh& mesh, Vector2 end, Color color) {
    constexpr float solid = 2, faded = 3.6f; // from its middle
    const Color clear{color.r, color.g, color.b, 0};
    // A unit vector at right angles to the spoke: an end at (0, 100) gives (1, 0). The end must
    // not be at the centre, or this divides by zero.
    const Vector2 across = Vector2{end.y, -end.x} / end.Length();
    const auto first = std::uint32_t(mesh.positions.size());
    for (const auto& [side, shade] : {std::pair(-faded, clear), {-solid, color}, {solid, color}, {faded, clear}}) {
        mesh.positions.insert(mesh.positions.end(), {across * side, across * side + end});
        mesh.colors.insert(mesh.colors.end(), 2, shade);
    }
    // The eight points form a strip of six triangles: two fade in, two are solid, two fade out.
    // Starting at first leaves the earlier shapes alone.
    for (std::uint32_t i = first; i + 2 < mesh.positions.size(); ++i)
        mesh.indices.insert(mesh.indices.end(), {i, i + 1, i + 2});
}

void WheelFace::SetSectorsCount(int count) {
    sectors_count_ = count;
    MarkMeshChanged();
}

Vector2 WheelFace::Direction(float sector) const {
    // Sine for x and cosine for y put sector 0 at the top and go clockwise: sector 2 of 8 points
    // right.
    const float angle = 2 * std::numbers::pi_v<float> * sector / float(sectors_count_);
    return {std::sin(angle), std::cos(angle)};
}

void WheelFace::PutOnSector(engine::scene::SceneObject& child, int sector) const {
    constexpr float most_sectors_at_full_size = 8;
    // Up to 8 sectors give full size, at 0.623 of the radius. With 12 the scale is 0.667 and the
    // place moves out to about 0.72.
    const float scale = std::min(1.f, most_sectors_at_full_size / float(sectors_count_));
    // A small prize moves outward, where its sector is wider.
    child.SetLocalPosition(Direction(float(sector)) * Radius() * std::lerp(0.92f, 0.623f, scale));
    child.SetLocalRotation(engine::Rotation::Degrees(-360.f * float(sector) / float(sectors_count_)));
    child.SetLocalScale({scale, scale, 1});
}

void WheelFace::FillMesh(Mesh& mesh) {
    constexpr int least_corners = 32;
    for (int sector = 0; sector < sectors_count_; ++sector) {
        // With two other colours, sectors 1 to 4 take them as 0, 1, 0, 1. The check for an empty
        // list also avoids a remainder by zero.
        const Color shade =
            sector == 0 || other_colors_.empty() ? first_color_ : other_colors_[(sector - 1) % other_colors_.size()];
        // Rounded up, so the rim has at least 32 corners: 12 sectors get 3 wedges each, 36 in all.
        // Beyond 32 sectors each still gets one.
        const int wedges = (least_corners + sectors_count_ - 1) / sectors_count_;
        const auto corner = [&](int wedge) {
            return Direction(float(sector) - 0.5f + float(wedge) / float(wedges)) * Radius();
        };
        for (int wedge = 0; wedge < wedges; ++wedge) AddWedge(mesh, corner(wedge), corner(wedge + 1), shade);
    }
    for (int sector = 0; sector < sectors_count_; ++sector)
        AddSpoke(mesh, Direction(float(sector) + 0.5f) * Radius(), line_color_);
}

std::shared_ptr<const engine::graphics::Material> WheelFace::RenderingMaterial() {
    return engine::graphics::Material::Plain();
}

} // namespace screens::wheel

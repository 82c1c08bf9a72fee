/*
 * Builds the mesh of a thick arc with two round ends, and picks the material that draws it. The
 * setters limit a value, warn if it was out of range and mark the graphic as changed; the mesh is
 * then built from the fields, which are limited once more there. `AddLine` and `AddEnd` append to
 * the same mesh, and the colours come last, when all vertices are known.
 */
#include "library/shader_effects/fills/radial_fill.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "library/shader_effects/shared/helpers.h"
#include "library/shader_effects/shared/shaders.h"

namespace shader_effects {

namespace {

void Warn(std::string_view setting, std::string_view range, std::string_view now, std::string_view more = "") {
    engine::LogWarning("shader_effects.UIFillAmountRadial",
                       fmt::format("{0} must be {1}.You tried to set non-permitted value. {0} is {2} now.{3}", setting,
                                   range, now, more));
}

template <class T>
T Limited(T value, T low, T high, std::string_view setting, std::string_view range) {
    // Compared after the limits are applied, so a value inside the range raises no warning.
    const T kept = T(Clamped(float(value), float(low), float(high)));
    if (kept != value) Warn(setting, range, engine::ToText(int(kept)));
    return kept;
}

// Adds the arc from `start` to 360 degrees. Its first step is the short one, so that the others stand still while the
// arc grows.
void AddLine(Mesh& mesh, float outer_radius, float inner_radius, float start, float step) {
    // From 100 degrees in steps of 4.5, 260 / 4.5 is rounded up to 58 steps. The angles are 100,
    // 103.5, 108 and so on up to 360, so only the first step is shorter. A start of 360 gives one
    // pair of vertices and no triangles.
    const int steps = int(std::ceil((360 - start) / step));
    for (int left = steps; left >= 0; --left) {
        const float angle = left == steps ? start : 360 - float(left) * step;
        // Even vertices lie on the outer edge and odd ones on the inner edge; the indices below
        // rely on this order.
        mesh.positions.insert(mesh.positions.end(), {OnCircle(outer_radius, angle), OnCircle(inner_radius, angle)});
        mesh.uv[0].insert(mesh.uv[0].end(), {{0, angle / 360}, {1, angle / 360}});
    }
    for (std::uint32_t i = 0; int(i) < 2 * steps; i += 2)
        mesh.indices.insert(mesh.indices.end(), {i, i + 2, i + 1, i + 1, i + 2, i + 3});
}

// Adds a round end: half an ellipse around a point in the middle of the line. A negative length bulges
// counterclockwise.
void AddEnd(Mesh& mesh, float angle, float middle_radius, float half_width, float length) {
    constexpr std::uint32_t steps = 30;
    // `forward` is `outward` turned a quarter clockwise, the way in which the angles grow.
    const Vector2 outward = OnCircle(1, angle), forward{outward.y, -outward.x};
    const auto centre = std::uint32_t(mesh.positions.size());
    mesh.positions.push_back(outward * middle_radius);
    mesh.uv[0].push_back({0.5f, angle / 360});
    // The rim runs from the outer edge of the line over the bulge to the inner edge, with 31
    // points for 30 triangles.
    for (std::uint32_t step = 0; step <= steps; ++step) {
        const Vector2 rim = OnCircle(1, float(step) * 180 / steps);
        mesh.positions.push_back(forward * (length * rim.x) + outward * (middle_radius + half_width * rim.y));
        mesh.uv[0].push_back({1, angle / 360});
    }
    // A negative length mirrors the rim, so the last two corners of each triangle are swapped to
    // keep the same winding. `signbit` also counts -0 as negative, which is what the end at the
    // start of the arc gets when its length is zero.
    const bool backward = std::signbit(length);
    for (std::uint32_t rim = centre + 1; rim <= centre + steps; ++rim)
        mesh.indices.insert(mesh.indices.end(), {centre, backward ? rim + 1 : rim, backward ? rim : rim + 1});
}

} // namespace

void UIFillAmountRadial::SetSectorsCount(int count) {
    sectors_count_ = Limited(count, 30, 200, "Sectors count", "more than 30 and less then 200");
    MarkAllChanged();
}

void UIFillAmountRadial::SetAngle(float degrees) {
    angle_ = Limited(degrees, 0.f, 360.f, "Angle", "more or equals to 0 and less or equals to 360");
    MarkAllChanged();
}

void UIFillAmountRadial::SetLinePercentage(float percent) {
    line_percentage_ = Limited(percent, 1.f, 100.f, "Line percentage", "more or equals to 1 and less or equals to 100");
    MarkAllChanged();
}

void UIFillAmountRadial::SetStretchingCoefficient(float coefficient) {
    constexpr std::string_view setting = "Stretching coefficient";
    if (coefficient < 0) Warn(setting, "more or equals to 0 and less or equals to 3", "0");
    if (coefficient > 2.5f)
        Warn(setting, "more or equals to 0 and less or equals to 2,5", "2,5", " Default value is 1.");
    stretching_coefficient_ = Clamped(coefficient, 0, 2.5f);
    MarkAllChanged();
}

void UIFillAmountRadial::OnEnable() {
    Graphic::OnEnable();
    const bool is_additive = shader_type_ == ShaderType::Additive;
    // The shader type is read only here, so a new type takes effect when the graphic is next
    // enabled.
    shared_.info.shader = FindShader(*this, is_additive ? ShaderNames::UiAdditive : ShaderNames::UiAddBlend);
    shared_.info.SetMainTexture(PlacedPicture(texture_));
    if (!is_additive) shared_.info.SetFloat("_Factor", -1);
    SetMaterial(shared_.Update());
}

void UIFillAmountRadial::FillMesh(Mesh& mesh) {
    // With a radius of 100 and a line of 50 percent, `half_width` is 25 and `middle` is 75, so the
    // line covers the radii from 50 to 100.
    const float radius = std::min(Rect().Size().x, Rect().Size().y) / 2;
    if (radius <= 0) return;
    // Content and animations write the fields without the setters' limits.
    const float half_width = radius * Clamped(line_percentage_, 1, 100) / 200, middle = radius - half_width;
    const float start = 360 - Clamped(angle_, 0, 360);
    AddLine(mesh, radius, radius - 2 * half_width, start, 360 / float(std::clamp(sectors_count_, 30, 200)));

    // The round ends flatten where they would overlap.
    const float end_degrees = std::asin(std::min(half_width / middle, 1.f)) / engine::radians_a_degree;
    // `end_degrees` is the angle that a half circle end takes up as seen from the pivot: for 25 /
    // 75 about 19.5 degrees. An opening of half that angle halves the ends, and a full circle has
    // ends of no length. The line is at least 1 percent wide, so the divisor is above zero.
    const float end_length = half_width * stretching_coefficient_ * Clamped(start / end_degrees, 0, 1);
    // The first end bulges back from the start of the arc, the second one forward from 360
    // degrees.
    AddEnd(mesh, start, middle, half_width, -end_length);
    AddEnd(mesh, 360, middle, half_width, end_length);
    mesh.colors.assign(mesh.positions.size(), ToBytes(color));
}

} // namespace shader_effects

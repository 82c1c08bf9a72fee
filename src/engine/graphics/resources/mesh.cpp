/*
 * Builds and joins lists of triangles. New vertices go to the end of each channel, and their
 * indices are shifted by the number of positions that were there before. `Add` keeps the channels
 * equally long, while `AddQuad` writes only positions and the first uv.
 */
#include "engine/graphics/resources/mesh.h"

namespace engine::graphics {

namespace {

// Adding a half rounds to the nearest: 0.5 becomes 128.
std::uint8_t Byte(float part) { return std::uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); }

// If 4 vertices without colours get 2 with them, `to` first receives 4 times `missing`, then the 2
// colours.
template <class T>
void Append(std::vector<T>& to, size_t before, const std::vector<T>& from, size_t count, const T& missing) {
    if (to.empty() && from.empty()) return;
    to.resize(before, missing);
    if (from.empty()) to.resize(before + count, missing);
    to.insert(to.end(), from.begin(), from.end());
}

} // namespace

Color32::Color32(Color c) : r(Byte(c.r)), g(Byte(c.g)), b(Byte(c.b)), a(Byte(c.a)) {}

void Mesh::Clear() {
    positions.clear();
    colors.clear();
    for (auto& set : uv) set.clear();
    normals.clear();
    tangents.clear();
    indices.clear();
}

// A caller that uses other channels has to add four values to each itself.
void Mesh::AddQuad(const Rectangle& place, const Rectangle& picture) {
    const auto first = std::uint32_t(positions.size());
    positions.insert(
        positions.end(),
        {{place.x, place.y}, {place.x, place.Top()}, {place.Right(), place.Top()}, {place.Right(), place.y}});
    uv[0].insert(uv[0].end(), {{picture.x, picture.y},
                               {picture.x, picture.Top()},
                               {picture.Right(), picture.Top()},
                               {picture.Right(), picture.y}});
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Mesh::Add(const Mesh& other, const Matrix& placement) {
    // Both counts are taken before the positions grow, as they place everything that follows.
    const size_t before = positions.size(), count = other.positions.size();
    for (const Vector3& position : other.positions) positions.push_back(placement * position);
    Append(colors, before, other.colors, count, Color32{});
    for (size_t set = 0; set < uv.size(); ++set) Append(uv[set], before, other.uv[set], count, Vector2{});
    Append(normals, before, other.normals, count, Vector3{});
    Append(tangents, before, other.tangents, count, Vector4{});
    for (std::uint32_t index : other.indices) indices.push_back(index + std::uint32_t(before));
}

std::pair<Vector3, Vector3> Mesh::Bounds() const {
    if (positions.empty()) return {};
    // Starting from a real position keeps the origin out of a box that lies elsewhere.
    Vector3 low = positions[0], high = low;
    for (const Vector3& p : positions) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
    }
    return {low, high};
}

} // namespace engine::graphics

// Shapes made of triangles.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/base/geometry.h"

namespace engine::graphics {

struct Color32 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    constexpr Color32() = default;
    constexpr Color32(std::uint8_t r, std::uint8_t g, std::uint8_t b, std::uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    Color32(Color);
    constexpr bool operator==(const Color32&) const = default;
};

// One array a channel. All but the positions may be empty; one that is not has a value for every position.
struct Mesh {
    std::vector<Vector3> positions;
    std::vector<Color32> colors;            // not multiplied by alpha; empty: white
    std::array<std::vector<Vector2>, 5> uv; // 0: the place in the picture; 1 to 4: whatever the shader wants
    std::vector<Vector3> normals;           // for shaders that want more
    std::vector<Vector4> tangents;
    std::vector<std::uint32_t> indices; // three a triangle

    bool IsEmpty() const { return indices.empty(); }
    void Clear(); // keeps the memory
    void AddQuad(const Rectangle& place, const Rectangle& picture);
    // Appends another mesh, moved by the matrix. Channels that only one of both has are filled with their defaults.
    void Add(const Mesh& other, const Matrix& placement);
    // The box around the positions, as its lowest and highest corner.
    std::pair<Vector3, Vector3> Bounds() const;
};

} // namespace engine::graphics

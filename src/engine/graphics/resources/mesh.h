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

// Triangles, with an array for each channel of their vertices. An array is either empty or has a value for every
// position.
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
    // Appends another mesh, transformed by the matrix. Where only one of the two has a channel, the other's vertices
    // get its default.
    void Add(const Mesh& other, const Matrix& placement);
    // The lowest and the highest corner of the box around all positions.
    std::pair<Vector3, Vector3> Bounds() const;
};

} // namespace engine::graphics

// Vectors, rectangles, rotations, matrices and colours. x points right, y up, z away from the camera.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string_view>

namespace engine {

struct Vector2 {
    float x = 0, y = 0;

    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    // Multiplies component by component, as a scale does; this is no dot product.
    friend constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
    friend constexpr Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
    friend constexpr Vector2 operator/(Vector2 a, float f) { return {a.x / f, a.y / f}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    constexpr Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vector2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Not explicit, so a Vector2 can stand where a Vector3 is wanted, with z at 0.
    constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    constexpr Vector2 XY() const { return {x, y}; }

    friend constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vector3 operator*(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend constexpr Vector3 operator*(Vector3 a, float f) { return {a.x * f, a.y * f, a.z * f}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    constexpr bool operator==(const Vector3&) const = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;
    constexpr bool operator==(const Vector4&) const = default;
};

// `t` is not limited: 0 gives `a`, 1 gives `b` up to rounding, and 1.5 goes half the distance past
// `b`. Any type with +, - and a product with a float will do, such as vectors, colours and plain
// floats.
template <class V>
constexpr V Lerp(V a, V b, float t) {
    return a + (b - a) * t;
}

// An upright rectangle. `x` and `y` are its lower left corner.
struct Rectangle {
    // A negative width or height is kept as given, and such a rectangle contains no point.
    float x = 0, y = 0, width = 0, height = 0;

    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vector2 Corner() const { return {x, y}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Centre() const { return {x + width / 2, y + height / 2}; }
    // The left and bottom edges belong to the rectangle, the right and top ones do not. With x 0
    // and width 10, 0 is inside and 10 is not, so neighbours do not both claim their shared edge.
    constexpr bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Top(); }
    // Rectangles that only touch do not overlap, but one of no size strictly inside another does.
    constexpr bool Overlaps(const Rectangle& o) const {
        return x < o.Right() && o.x < Right() && y < o.Top() && o.y < Top();
    }
    // An empty rectangle still counts with its corner: {0, 0, 0, 0} joined with {10, 10, 5, 5}
    // gives {0, 0, 15, 15}.
    constexpr Rectangle Joined(const Rectangle& o) const {
        const float left = std::min(x, o.x), bottom = std::min(y, o.y);
        return {left, bottom, std::max(Right(), o.Right()) - left, std::max(Top(), o.Top()) - bottom};
    }
    // Without common ground the size stops at 0 instead of going negative: {0, 0, 10, 10} and {20,
    // 0, 5, 5} give {20, 0, 0, 5}.
    constexpr Rectangle Common(const Rectangle& o) const {
        const float left = std::max(x, o.x), bottom = std::max(y, o.y);
        return {left, bottom, std::max(0.f, std::min(Right(), o.Right()) - left),
                std::max(0.f, std::min(Top(), o.Top()) - bottom)};
    }
    constexpr bool operator==(const Rectangle&) const = default;
};

constexpr float radians_a_degree = 0.01745329252f;

// A rotation as a unit quaternion.
struct Rotation {
    float x = 0, y = 0, z = 0, w = 1;

    // Positive angles turn counter-clockwise as the player sees it.
    static Rotation Degrees(float around_z) {
        // A quaternion holds half the angle: 90 degrees make z and w both about 0.707.
        const float half = around_z * (radians_a_degree / 2);
        return {0, 0, std::sin(half), std::cos(half)};
    }
    static Rotation Around(Vector3 axis, float degrees) {
        // Dividing by the length lets the axis have any length. The lower bound keeps a zero axis
        // from dividing 0 by 0; x, y and z are then 0, which turns nothing.
        const float half = degrees * (radians_a_degree / 2), s = std::sin(half) / std::max(axis.Length(), 1e-12f);
        return {axis.x * s, axis.y * s, axis.z * s, std::cos(half)};
    }
    // How far the rotation turns around the z axis, from -180 to 180 degrees.
    float ZDegrees() const { return std::atan2(2 * (w * z + x * y), 1 - 2 * (y * y + z * z)) * 57.29578f; }

    // Turns by `b` first and then by `a`, so the order of the factors matters.
    friend constexpr Rotation operator*(Rotation a, Rotation b) {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
                a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    // Flipping the axis undoes the turn only while the quaternion has length 1.
    constexpr Rotation Inverse() const { return {-x, -y, -z, w}; }
    // An exact test. `w` is left out because 1 and -1 both mean no turn.
    constexpr bool IsNone() const { return x == 0 && y == 0 && z == 0; }
    // Computes t = 2 (q x v) and then v + w t + q x t, which saves building a matrix but needs a
    // unit quaternion. A quarter turn around z takes (1, 0, 0) to t = (0, 1.414, 0) and so to (0,
    // 1, 0).
    constexpr Vector3 operator*(Vector3 v) const {
        const Vector3 q{x, y, z};
        const Vector3 t{2 * (q.y * v.z - q.z * v.y), 2 * (q.z * v.x - q.x * v.z), 2 * (q.x * v.y - q.y * v.x)};
        return {v.x + w * t.x + q.y * t.z - q.z * t.y, v.y + w * t.y + q.z * t.x - q.x * t.z,
                v.z + w * t.z + q.x * t.y - q.y * t.x};
    }
    // Compares components, so a quaternion and its negative differ here although they turn alike.
    constexpr bool operator==(const Rotation&) const = default;
};

// Interpolates between two rotations, the shorter way round.
inline Rotation Blend(Rotation a, Rotation b, float t) {
    // A quaternion and its negative are the same rotation. A negative dot product means that `b`
    // is on the far side, and flipping it gives the shorter way.
    const float sign = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w < 0 ? -1.f : 1.f;
    const Rotation r{a.x + (sign * b.x - a.x) * t, a.y + (sign * b.y - a.y) * t, a.z + (sign * b.z - a.z) * t,
                     a.w + (sign * b.w - a.w) * t};
    // A straight mix cuts the corner and comes out too short: halfway between 0 and 90 degrees its
    // length is about 0.92. It must be brought back to 1, as the other methods rely on that.
    const float length = std::sqrt(r.x * r.x + r.y * r.y + r.z * r.z + r.w * r.w);
    return length > 0 ? Rotation{r.x / length, r.y / length, r.z / length, r.w / length} : a;
}

// A 4 x 4 matrix, column-major as the graphics driver wants it. Points are column vectors.
struct Matrix {
    // The element at a row and column is m[column * 4 + row], so the translation is in m[12] to
    // m[14].
    std::array<float, 16> m{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    // Scales first, then rotates, then moves.
    static Matrix Placed(Vector3 position, Rotation r, Vector3 scale) {
        Matrix out;
        // Without a rotation the columns are just the scaled axes, so three rotations are saved.
        if (r.IsNone()) {
            out.m = {scale.x, 0, 0, 0, 0, scale.y, 0, 0, 0, 0, scale.z, 0, position.x, position.y, position.z, 1};
            return out;
        }
        // Each column is where the matrix takes one scaled axis.
        const Vector3 a = r * Vector3{scale.x, 0, 0}, b = r * Vector3{0, scale.y, 0}, c = r * Vector3{0, 0, scale.z};
        out.m = {a.x, a.y, a.z, 0, b.x, b.y, b.z, 0, c.x, c.y, c.z, 0, position.x, position.y, position.z, 1};
        return out;
    }
    // Maps the box to -1 to 1 on each axis, with near at -1 and far at 1. With left 0 and right
    // 800, x = 200 becomes 2 * 200 / 800 - 1 = -0.5. Opposite sides must differ, or this divides
    // by zero.
    static Matrix Orthographic(float left, float right, float bottom, float top, float near, float far) {
        Matrix out;
        out.m = {2 / (right - left),
                 0,
                 0,
                 0,
                 0,
                 2 / (top - bottom),
                 0,
                 0,
                 0,
                 0,
                 2 / (far - near),
                 0,
                 -(right + left) / (right - left),
                 -(top + bottom) / (top - bottom),
                 -(far + near) / (far - near),
                 1};
        return out;
    }

    // The product applies `b` first and then `a`, so an outer placement goes on the left.
    friend Matrix operator*(const Matrix& a, const Matrix& b) {
        Matrix out;
        for (int column = 0; column < 4; ++column)
            for (int row = 0; row < 4; ++row) {
                float sum = 0;
                for (int i = 0; i < 4; ++i) sum += a.m[i * 4 + row] * b.m[column * 4 + i];
                out.m[column * 4 + row] = sum;
            }
        return out;
    }
    // Treats `p` as a point, so the translation counts; a direction would be moved too. The bottom
    // row is not read, and there is no division by w.
    Vector3 operator*(Vector3 p) const {
        return {m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12], m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13],
                m[2] * p.x + m[6] * p.y + m[10] * p.z + m[14]};
    }
    // The inverse, for a matrix without perspective. The identity when the matrix has no inverse.
    Matrix Inverse() const;
    // Whether nothing can be seen of what the matrix places, because it is scaled to zero.
    constexpr bool IsFlat() const { return m[0] * m[5] == m[1] * m[4]; }
    bool operator==(const Matrix&) const = default;
};

inline Matrix Matrix::Inverse() const {
    // The letters run row by row, a b c, d e f, g h i, while the array runs column by column.
    const float a = m[0], b = m[4], c = m[8], d = m[1], e = m[5], f = m[9], g = m[2], h = m[6];
    // A picture that was given a scale for x and y alone has 0 for z, and still needs an inverse.
    const float i = c == 0 && f == 0 && m[10] == 0 ? 1 : m[10];
    const float determinant = a * (e * i - f * h) - b * (d * i - f * g) + c * (d * h - e * g);
    Matrix out;
    // Only an exact 0 is caught here; a tiny determinant still gives an inverse, with very large
    // elements.
    if (determinant == 0) return out;
    const float s = 1 / determinant;
    // The cofactors, transposed and divided by the determinant. Each group of four is one column
    // of the result.
    out.m = {(e * i - f * h) * s,
             (f * g - d * i) * s,
             (d * h - e * g) * s,
             0,
             (c * h - b * i) * s,
             (a * i - c * g) * s,
             (b * g - a * h) * s,
             0,
             (b * f - c * e) * s,
             (c * d - a * f) * s,
             (a * e - b * d) * s,
             0,
             0,
             0,
             0,
             1};
    // The translation in `out` is still 0 here, so this applies only the inverted 3 x 3 part to
    // the old translation. It has to happen before the next line fills it in. With scale 2 and
    // translation 6 the inverse moves by -3.
    const Vector3 moved = out * Vector3{m[12], m[13], m[14]};
    out.m[12] = -moved.x, out.m[13] = -moved.y, out.m[14] = -moved.z;
    return out;
}

// A colour. Its components go from 0 to 1 and are not multiplied by alpha.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    // 0xRRGGBB.
    static constexpr Color Hex(std::uint32_t rgb) {
        // 0xFF8000 gives 1, 128 / 255 and 0. Bits above the lowest 24 are ignored.
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
    }
    // "#RRGGBB" or "#RRGGBBAA"; none for anything else.
    static std::optional<Color> Parse(std::string_view text);
    // Replaces alpha; the old value has no part in the result.
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    friend constexpr Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
    // Scales alpha along with the rest.
    friend constexpr Color operator*(Color c, float f) { return {c.r * f, c.g * f, c.b * f, c.a * f}; }
    friend constexpr Color operator+(Color x, Color y) { return {x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a}; }
    // Not limited to 0 to 1: `Lerp` needs the negative differences.
    friend constexpr Color operator-(Color x, Color y) { return {x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a}; }
    constexpr bool operator==(const Color&) const = default;
};

} // namespace engine

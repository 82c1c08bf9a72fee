/*
 * Converts between the numbers that effects hold and the forms that meshes, atlases and shaders
 * take, and draws random numbers. Only the draws keep state: they share one generator, so each
 * changes what the next yields.
 */
#include "library/shader_effects/shared/helpers.h"

#include <random>

namespace shader_effects {

namespace {

std::mt19937& Dice() {
    // The default seed makes equal calls in equal order give equal numbers in every run.
    static std::mt19937 dice;
    return dice;
}

} // namespace

Color32 ToBytes(Color color) {
    const auto byte = [](float part) { return std::uint8_t(std::nearbyint(Clamped(part, 0, 1) * 255)); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

Vector2 OnCircle(float radius, float degrees) {
    const float angle = degrees * engine::radians_a_degree;
    return {radius * std::sin(angle), radius * std::cos(angle)};
}

PlacedTexture PlacedPicture(const SpritePointer& picture) {
    if (!picture) return {Texture::White()};
    const Rectangle part = picture->OuterUv();
    return {picture->Picture(), part.Corner(), part.Size()};
}

std::vector<Vector2> Corners(const Rectangle& rectangle) {
    const float left = rectangle.x, bottom = rectangle.y, right = rectangle.Right(), top = rectangle.Top();
    return {{left, bottom}, {left, top}, {right, top}, {right, bottom}};
}

Vector4 Utilites::GetSpriteBoundOnAtlas(const Sprite& sprite) {
    // The limits start reversed, so the first vertex sets both. With u from 0.25 to 0.5 the result
    // is 0.25 and a width of 0.25.
    Vector2 low{1, 1}, high;
    for (const Vector2 place : sprite.shape.uv[0]) {
        low = {std::min(low.x, place.x), std::min(low.y, place.y)};
        high = {std::max(high.x, place.x), std::max(high.y, place.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

float Utilites::RandomBetween(float low, float high) {
    return std::lerp(low, high, float(Dice()()) / float(std::mt19937::max()));
}

int Utilites::RandomBelow(int low, int high) {
    return high <= low ? low : std::uniform_int_distribution(low, high - 1)(Dice());
}

float FloatPacker::ToFloat(float x, float y, float z, float w) {
    // Fractions are cut off: 0.5 becomes 31. Four times six bits are 24, which a float holds
    // exactly.
    const auto bits = [](float part) { return int(Clamped(part, 0, 1) * 63); };
    return float(bits(x) | bits(y) << 6 | bits(z) << 12 | bits(w) << 18);
}

} // namespace shader_effects

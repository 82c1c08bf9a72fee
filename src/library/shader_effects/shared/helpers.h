// Small sums that several effects share.
#pragma once

#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

// Halves go to the even byte.
Color32 ToBytes(Color color);
// What is no number becomes the upper limit.
inline float Clamped(float value, float low, float high) { return value < low ? low : value <= high ? value : high; }
// Clockwise from straight up.
Vector2 OnCircle(float radius, float degrees);
// Pictures lie in atlases: a shader finds one by its texture's `_placement`. None is plain white.
PlacedTexture PlacedPicture(const SpritePointer& picture);
// Bottom left, top left, top right, bottom right, as the corners of a quad go.
std::vector<Vector2> Corners(const Rectangle& rectangle);

// On the object and below it, but not below what is switched off. Unlike `FindAll` it works while the tree wakes up,
// when children are not active yet.
template <class T>
std::vector<T*> FindSwitchedOn(const SceneObject& object) {
    if (!object.IsActiveSelf()) return {};
    std::vector<T*> all = object.GetAll<T>();
    for (const SceneObject* const child : object.Children())
        std::ranges::copy(FindSwitchedOn<T>(*child), std::back_inserter(all));
    return all;
}

namespace Utilites {

// The least u and v, then the width and the height.
Vector4 GetSpriteBoundOnAtlas(const Sprite& sprite);

float RandomBetween(float low, float high);
// `high` itself never comes, unless it is no greater than `low`; then that is the answer.
int RandomBelow(int low, int high);

// The index of one, in proportion to their `Weight()`. There must be some.
template <class Item>
std::size_t Random(const std::vector<Item>& items) {
    float total = 0, sum = 0;
    for (const Item& item : items) total += item.Weight();
    const float drawn = RandomBetween(0, total);
    for (std::size_t index = 0; index < items.size(); ++index)
        if ((sum += items[index].Weight()) >= drawn) return index;
    return 0;
}

} // namespace Utilites

// Four parts from 0 to 1 in one number, six bits each. Unpack it where corners are placed: between them it is spoilt.
namespace FloatPacker {
float ToFloat(float x, float y, float z, float w);
inline float ToFloat(Color color) { return ToFloat(color.r, color.g, color.b, color.a); }
} // namespace FloatPacker

} // namespace shader_effects

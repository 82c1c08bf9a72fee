// Small calculations that several effects share.
#pragma once

#include "library/shader_effects/shared/vocabulary.h"

namespace shader_effects {

// Colours in bytes. A channel halfway between two bytes is rounded to the even one.
Color32 ToBytes(Color color);
// Like `std::clamp`, but NaN becomes the upper limit.
inline float Clamped(float value, float low, float high) { return value < low ? low : value <= high ? value : high; }
// A point on a circle around the origin. Degrees count clockwise from the top.
Vector2 OnCircle(float radius, float degrees);
// Pictures lie in atlases: a shader finds one by its texture's `_placement`. None is plain white.
PlacedTexture PlacedPicture(const SpritePointer& picture);
// The corners of a rectangle in the order of a quad: bottom left, top left, top right, bottom right.
std::vector<Vector2> Corners(const Rectangle& rectangle);

// The components on the object and below it, except below inactive objects. Unlike `FindAll` this works while the tree
// wakes up, when children are not active yet.
template <class T>
std::vector<T*> FindSwitchedOn(const SceneObject& object) {
    if (!object.IsActiveSelf()) return {};
    std::vector<T*> all = object.GetAll<T>();
    for (const SceneObject* const child : object.Children())
        std::ranges::copy(FindSwitchedOn<T>(*child), std::back_inserter(all));
    return all;
}

namespace Utilites {

// The part of the atlas that a sprite covers: least u, least v, width, height.
Vector4 GetSpriteBoundOnAtlas(const Sprite& sprite);

float RandomBetween(float low, float high);
// A random number from `low` up to, but not including, `high`. Answers `low` when `high` is not greater.
int RandomBelow(int low, int high);

// The index of a random item, chosen in proportion to its `Weight()`. The list must not be empty.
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

// Packs four numbers from 0 to 1 into one float, with six bits each. Unpack them in the vertex shader: interpolation
// between vertices would garble them.
namespace FloatPacker {
float ToFloat(float x, float y, float z, float w);
inline float ToFloat(Color color) { return ToFloat(color.r, color.g, color.b, color.a); }
} // namespace FloatPacker

} // namespace shader_effects

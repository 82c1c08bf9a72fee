// Pictures cut out of a texture.
#pragma once

#include "engine/graphics/resources/mesh.h"
#include "engine/graphics/resources/texture.h"

namespace engine::graphics {

struct Borders {
    float left = 0, bottom = 0, right = 0, top = 0;
    constexpr bool operator==(const Borders&) const = default;
    constexpr bool IsNone() const { return *this == Borders{}; }
};

// Which part of a texture is the sprite. Lengths are pixels of the texture, from its lower left corner.
struct SpriteCut {
    Rectangle place;
    Vector2 pivot;   // from the place's corner
    Borders borders; // what a resized sprite does not stretch
    float pixels_per_unit = 100;
};

class Sprite final : public Asset {
public:
    Sprite(std::shared_ptr<Texture> texture, const SpriteCut& cut, std::string name = {});
    // Takes the whole texture, with the pivot in its middle.
    explicit Sprite(std::shared_ptr<Texture> texture);

    const std::shared_ptr<Texture>& Picture() const { return texture_; }
    const SpriteCut& Cut() const { return cut_; }
    Vector2 Size() const { return cut_.place.Size() / cut_.pixels_per_unit; } // in units
    // Texture coordinates, from 0 to 1, of the whole sprite and of the part within its borders.
    Rectangle OuterUv() const;
    Rectangle InnerUv() const;

    // The mesh of the sprite: a rectangle, with the pivot at the origin. Effects copy the sprite and write more
    // channels into the mesh of the copy.
    Mesh shape;
    std::shared_ptr<Sprite> Copy() const;

protected:
    void Empty() override;

private:
    std::shared_ptr<Texture> texture_;
    SpriteCut cut_;
};

enum class Centre { Filled, Empty };
// Adds a resized sprite to the mesh. Its corners keep their size, its edges are stretched in one direction and its
// middle in both. `unit` is the scale of the borders, which shrink when `place` is too small for them.
void AddSliced(Mesh& mesh, const Sprite& sprite, const Rectangle& place, float unit = 1,
               Centre centre = Centre::Filled);

} // namespace engine::graphics

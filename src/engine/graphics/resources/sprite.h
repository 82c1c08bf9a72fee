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

// Everything is in pixels of the texture, whose origin is its lower left corner.
struct SpriteCut {
    Rectangle place;
    Vector2 pivot;   // from the place's corner
    Borders borders; // what a resized sprite does not stretch
    float pixels_per_unit = 100;
};

class Sprite final : public Asset {
public:
    Sprite(std::shared_ptr<Texture> texture, const SpriteCut& cut, std::string name = {});
    // The whole texture, held in its middle.
    explicit Sprite(std::shared_ptr<Texture> texture);

    const std::shared_ptr<Texture>& Picture() const { return texture_; }
    const SpriteCut& Cut() const { return cut_; }
    Vector2 Size() const { return cut_.place.Size() / cut_.pixels_per_unit; } // in units
    // Where the sprite, and what lies between its borders, is in the texture, from 0 to 1.
    Rectangle OuterUv() const;
    Rectangle InnerUv() const;

    // A quad around the pivot. An effect copies the sprite and writes more channels into the copy's shape.
    Mesh shape;
    std::shared_ptr<Sprite> Copy() const;

protected:
    void Empty() override;

private:
    std::shared_ptr<Texture> texture_;
    SpriteCut cut_;
};

enum class Centre { Filled, Empty };
// Adds the sprite at another size: corners keep theirs, edges stretch one way, the middle both ways. `unit` is the
// number of the place's units that a border of one sprite unit becomes. Borders shrink where the place is too small.
void AddSliced(Mesh& mesh, const Sprite& sprite, const Rectangle& place, float unit = 1,
               Centre centre = Centre::Filled);

} // namespace engine::graphics

// What is to be drawn, and in which order.
//
// Whoever has something to show fills in an item and adds it to the list that it is handed, every frame anew:
//
//     list.Add({.mesh = &sprite->shape, .matrix = placement, .texture = sprite->Picture().get(), .tint = color});
//
// The list draws by order, then in the order of adding. Items that look alike are drawn at once where nothing between
// them overlaps, so there is no need to sort by picture. What an item points at must live until the frame is drawn.
#pragma once

#include <climits>

#include "engine/graphics/resources/material.h"
#include "engine/graphics/resources/mesh.h"

namespace engine::graphics {

// The number of a sorting layer; higher numbers lie over lower ones. -1, with a line in the log, when there is none of
// this name.
int SortingLayerByName(std::string_view name);

struct DrawOrder {
    int layer = 0; // the sorting layer
    int order = 0;
    float distance = 0; // from the camera: what is farther away comes first
    constexpr bool operator==(const DrawOrder&) const = default;
};

// Shows items only inside its shapes, or only outside of them. A shape is where its texture is at least half opaque.
struct Mask {
    struct Shape {
        const Mesh* mesh = nullptr;
        Matrix matrix;
        const Texture* texture = nullptr;
    };
    std::vector<Shape> shapes;
    const Mask* within = nullptr; // a mask around this one
};
enum class MaskSide { Inside, Outside };

struct DrawItem {
    const Mesh* mesh = nullptr;
    Matrix matrix;                    // from the mesh to the world
    const Texture* texture = nullptr; // the shader's "_MainTex"; none: the material's
    Color tint;
    const Material* material = nullptr; // none: plain pictures
    const Values* values = nullptr;     // for this item alone
    const Mask* mask = nullptr;
    MaskSide side = MaskSide::Inside; // a material with "_StencilComp" 6 turns it round
    std::optional<Rectangle> clip;    // in the world, upright
    DrawOrder order;
    int first_index = 0, index_count = INT_MAX; // a part of the mesh
};

class DrawList {
public:
    void Add(const DrawItem& item) {
        if (item.mesh) items_.push_back(item);
    }
    void Clear() { items_.clear(); }
    bool IsEmpty() const { return items_.empty(); }
    const std::vector<DrawItem>& Items() const { return items_; }

private:
    std::vector<DrawItem> items_;
};

} // namespace engine::graphics

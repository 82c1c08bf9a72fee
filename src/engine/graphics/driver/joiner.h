// Turns a list of items into few draw calls: an item joins an earlier call of the same look, if nothing that was drawn
// in between overlaps the item.
#pragma once

#include "engine/graphics/resources/draw_list.h"

namespace engine::graphics {

// A rectangle of the target, in pixels, outside of which nothing is drawn.
struct Scissor {
    int x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Scissor&) const = default;
};

struct Look {
    const Material* material = nullptr;
    const Texture* texture = nullptr;
    const Values* values = nullptr;
    const Mask* mask = nullptr;
    MaskSide side = MaskSide::Inside;
    std::optional<Scissor> clip;
    unsigned channels = 0; // a bit for each that the vertices have beside position, colour and picture
    bool operator==(const Look&) const = default;
};

enum class Stencil { Off, Clear, Mark, MarkWithin, ShowInside, ShowOutside };

struct Draw {
    Look look;
    Stencil stencil = Stencil::Off;
    int stencil_value = 0;
    size_t vertices = 0; // where they begin
    size_t indices = 0, index_count = 0;
};

// What the GPU gets. Each vertex consists of its channels, one after the other.
struct Geometry {
    std::vector<std::uint32_t> vertices, indices;
    bool operator==(const Geometry&) const = default;
};

constexpr int first_extra_channel = 3;
// The size of each channel in words of four bytes: position, colour, uv 0 to 4, normal, tangent. A colour is four
// bytes, all others are floats.
constexpr std::array<int, 9> channel_words{3, 1, 2, 2, 2, 2, 2, 3, 4};
int WordsPerVertex(unsigned channels);

class Joiner {
public:
    // The draw calls in their order, valid until the next `Join`. Their vertices are added to `geometry`.
    const std::vector<Draw>& Join(const DrawList& list, const Matrix& to_screen, int width, int height,
                                  Geometry& geometry);

private:
    struct Piece { // an item that is in sight
        const DrawItem* item;
        std::uint32_t low, high; // the vertices that it uses
        size_t world;            // its first position
        int next;                // in the same group
    };
    struct Group {
        Look look;
        int first, last;
    };
    struct Covered {
        Rectangle place;
        int group, next;
    };

    void Sort(const std::vector<DrawItem>& items);
    void Place(const DrawItem& item, const Matrix& to_screen);
    int FindGroup(const Look& look, const Rectangle& place);
    void Cover(const Rectangle& place, int group);
    void Write(const Group& group);
    void WriteVertices(const Mesh& mesh, std::uint32_t low, std::uint32_t high, const Vector3* world, Color tint,
                       unsigned channels);
    int WriteMask(const Mask& mask);

    int width_ = 0, height_ = 0;
    std::vector<std::uint32_t> order_;
    std::vector<Vector3> world_;
    std::vector<Piece> pieces_;
    std::vector<Group> groups_;
    // The rectangles that the groups cover so far, to find overlaps quickly: a list for each field of a grid over the
    // screen, and one for large rectangles.
    static constexpr int grid_size = 16;
    std::array<int, grid_size * grid_size + 1> covered_in_;
    std::vector<Covered> covered_;

    std::vector<Draw> draws_;
    Geometry* geometry_ = nullptr;
    const Mask* marked_ = nullptr;
    int marked_value_ = 0, last_value_ = 0;
};

} // namespace engine::graphics

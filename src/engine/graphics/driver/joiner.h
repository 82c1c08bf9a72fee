// Turns a list into few draws: an item joins an earlier draw that looks the same when nothing between them overlaps it.
#pragma once

#include "engine/graphics/resources/draw_list.h"

namespace engine::graphics {

// In pixels of the target.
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

// What the card gets. Vertices hold the channels that they have, one after the other.
struct Geometry {
    std::vector<std::uint32_t> vertices, indices;
    bool operator==(const Geometry&) const = default;
};

constexpr int first_extra_channel = 3;
// Position, colour, uv 0 to 4, normal, tangent. A colour is four bytes, all else are floats.
constexpr std::array<int, 9> channel_words{3, 1, 2, 2, 2, 2, 2, 3, 4};
int WordsPerVertex(unsigned channels);

class Joiner {
public:
    // The draws in their order, until the next call. Their shapes are added to `geometry`.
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
    // What the groups cover so far: a list for each field of a grid over the screen, and one for large things.
    static constexpr int grid_size = 16;
    std::array<int, grid_size * grid_size + 1> covered_in_;
    std::vector<Covered> covered_;

    std::vector<Draw> draws_;
    Geometry* geometry_ = nullptr;
    const Mask* marked_ = nullptr;
    int marked_value_ = 0, last_value_ = 0;
};

} // namespace engine::graphics

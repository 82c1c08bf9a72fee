#include "engine/graphics/driver/joiner.h"

#include <bit>

namespace engine::graphics {

namespace {

// From -1 to 1 both ways, as the screen shows it. What reaches behind the eye may be anywhere.
Rectangle OnScreen(const Matrix& to_screen, Vector3 low, Vector3 high) {
    const auto& m = to_screen.m;
    float left = 1e30f, bottom = 1e30f, right = -1e30f, top = -1e30f;
    for (int corner = 0; corner < (low.z == high.z ? 4 : 8); ++corner) {
        const Vector3 p{corner & 1 ? high.x : low.x, corner & 2 ? high.y : low.y, corner & 4 ? high.z : low.z};
        const float w = m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15];
        if (w <= 1e-6f) return {-1, -1, 2, 2};
        const Vector3 s = to_screen * p;
        left = std::min(left, s.x / w), right = std::max(right, s.x / w);
        bottom = std::min(bottom, s.y / w), top = std::max(top, s.y / w);
    }
    return {left, bottom, right - left, top - bottom};
}

bool IsInside(const Rectangle& inner, const Rectangle& outer) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() && inner.Top() <= outer.Top();
}

Scissor ToPixels(const Rectangle& r, int width, int height) {
    const auto pixel = [](float place, int size) {
        return int(std::lround((std::clamp(place, -1.f, 1.f) + 1) / 2 * float(size)));
    };
    const int x = pixel(r.x, width), y = pixel(r.y, height);
    return {x, y, pixel(r.Right(), width) - x, pixel(r.Top(), height) - y};
}

unsigned ExtraChannels(const Mesh& mesh) {
    unsigned channels = 0;
    for (unsigned set = 1; set < mesh.uv.size(); ++set) channels |= unsigned(!mesh.uv[set].empty()) << (set + 2);
    return channels | unsigned(!mesh.normals.empty()) << 7 | unsigned(!mesh.tangents.empty()) << 8;
}

bool WantsOtherSide(const Material& material) {
    static const ValueName comparison("_StencilComp");
    constexpr float not_equal = 6;
    return material.values.Get<float>(comparison) == not_equal;
}

// Such as an area that is only there to be tapped. Other shaders may paint whatever the tint is.
bool IsInvisible(const DrawItem& item) {
    return item.tint.a <= 0 && (!item.material || item.material->shader == Shader::Solid());
}

std::uint32_t Packed(Color c) {
    const auto byte = [](float part) { return std::uint32_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
    return byte(c.r * c.a) | byte(c.g * c.a) << 8 | byte(c.b * c.a) << 16 | byte(c.a) << 24;
}

} // namespace

int WordsPerVertex(unsigned channels) {
    int words = channel_words[0] + channel_words[1] + channel_words[2];
    for (size_t channel = first_extra_channel; channel < channel_words.size(); ++channel)
        if (channels >> channel & 1) words += channel_words[channel];
    return words;
}

const std::vector<Draw>& Joiner::Join(const DrawList& list, const Matrix& to_screen, int width, int height,
                                      Geometry& geometry) {
    geometry_ = &geometry;
    width_ = width, height_ = height;
    world_.clear();
    pieces_.clear();
    groups_.clear();
    covered_.clear();
    covered_in_.fill(-1);
    draws_.clear();
    marked_ = nullptr;
    last_value_ = 0;

    Sort(list.Items());
    for (std::uint32_t index : order_) Place(list.Items()[index], to_screen);
    for (const Group& group : groups_) Write(group);
    return draws_;
}

void Joiner::Sort(const std::vector<DrawItem>& items) {
    order_.resize(items.size());
    std::iota(order_.begin(), order_.end(), 0);
    const auto before = [&](std::uint32_t a, std::uint32_t b) {
        const DrawOrder &x = items[a].order, &y = items[b].order;
        if (x.layer != y.layer) return x.layer < y.layer;
        if (x.order != y.order) return x.order < y.order;
        if (x.distance != y.distance) return x.distance > y.distance;
        return a < b;
    };
    if (!std::is_sorted(order_.begin(), order_.end(), before)) std::sort(order_.begin(), order_.end(), before);
}

void Joiner::Place(const DrawItem& item, const Matrix& to_screen) {
    const Mesh& mesh = *item.mesh;
    const int available = int(mesh.indices.size());
    const int first = std::min(item.first_index, available), count = std::min(item.index_count, available - first);
    if (count <= 0 || IsInvisible(item) || (item.texture && item.texture->IsDead())) return;

    Piece piece{&item, 0, std::uint32_t(mesh.positions.size()), world_.size(), -1};
    if (count < available) {
        const auto [low, high] = std::minmax_element(&mesh.indices[first], &mesh.indices[first] + count);
        piece.low = *low, piece.high = *high + 1;
    }
    Vector3 low{1e30f, 1e30f, 1e30f}, high = -low;
    for (std::uint32_t i = piece.low; i < piece.high; ++i) {
        const Vector3 p = item.matrix * mesh.positions[i];
        low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
        world_.push_back(p);
    }

    const Rectangle screen{-1, -1, 2, 2}, place = OnScreen(to_screen, low, high);
    Look look{item.material, item.texture, item.values, item.mask, item.side, {}, ExtraChannels(mesh)};
    if (item.mask && item.material && WantsOtherSide(*item.material))
        look.side = item.side == MaskSide::Inside ? MaskSide::Outside : MaskSide::Inside;
    bool visible = place.Overlaps(screen);
    if (item.clip && visible) {
        const Rectangle& c = *item.clip;
        const Rectangle clip = OnScreen(to_screen, {c.x, c.y, low.z}, {c.Right(), c.Top(), low.z});
        if (!IsInside(place, clip)) look.clip = ToPixels(clip, width_, height_);
        visible = place.Overlaps(clip) && (!look.clip || (look.clip->width > 0 && look.clip->height > 0));
    }
    if (!visible) {
        world_.resize(piece.world);
        return;
    }

    const int group = FindGroup(look, place), index = int(pieces_.size());
    if (groups_[group].first < 0)
        groups_[group].first = index;
    else
        pieces_[groups_[group].last].next = index;
    groups_[group].last = index;
    pieces_.push_back(piece);
    Cover(place, group);
}

// An item must come after, or together with, everything that it overlaps.
int Joiner::FindGroup(const Look& look, const Rectangle& place) {
    int earliest = 0;
    const auto look_through = [&](int field) {
        for (int i = covered_in_[field]; i >= 0; i = covered_[i].next)
            if (covered_[i].group > earliest && covered_[i].place.Overlaps(place)) earliest = covered_[i].group;
    };
    const Scissor fields = ToPixels(place, grid_size - 1, grid_size - 1);
    for (int y = fields.y; y <= fields.y + fields.height; ++y)
        for (int x = fields.x; x <= fields.x + fields.width; ++x) look_through(y * grid_size + x);
    look_through(grid_size * grid_size);

    for (int group = int(groups_.size()) - 1; group >= earliest; --group)
        if (groups_[group].look == look) return group;
    groups_.push_back({look, -1, -1});
    return int(groups_.size()) - 1;
}

void Joiner::Cover(const Rectangle& place, int group) {
    const auto note = [&](int field) {
        covered_.push_back({place, group, covered_in_[field]});
        covered_in_[field] = int(covered_.size()) - 1;
    };
    const Scissor fields = ToPixels(place, grid_size - 1, grid_size - 1);
    if (fields.width * fields.height > grid_size) return note(grid_size * grid_size);
    for (int y = fields.y; y <= fields.y + fields.height; ++y)
        for (int x = fields.x; x <= fields.x + fields.width; ++x) note(y * grid_size + x);
}

void Joiner::Write(const Group& group) {
    auto& [vertices, indices] = *geometry_;
    Draw draw{.look = group.look};
    if (const Mask* mask = group.look.mask) {
        if (marked_ != mask) {
            if (last_value_ == 0 || last_value_ > 200) {
                draws_.push_back({.stencil = Stencil::Clear});
                last_value_ = 0;
            }
            marked_value_ = WriteMask(*mask);
            marked_ = mask;
        }
        draw.stencil = group.look.side == MaskSide::Inside ? Stencil::ShowInside : Stencil::ShowOutside;
        draw.stencil_value = marked_value_;
        // Beside a mask within another one is what only the outer one has marked.
        if (mask->within && group.look.side == MaskSide::Outside) {
            draw.stencil = Stencil::ShowInside;
            draw.stencil_value = marked_value_ - 1;
        }
    }
    draw.vertices = vertices.size();
    draw.indices = indices.size();
    const auto words = size_t(WordsPerVertex(group.look.channels));
    for (int i = group.first; i >= 0; i = pieces_[i].next) {
        const Piece& piece = pieces_[i];
        const DrawItem& item = *piece.item;
        const auto before = std::uint32_t((vertices.size() - draw.vertices) / words);
        WriteVertices(*item.mesh, piece.low, piece.high, &world_[piece.world], item.tint, group.look.channels);
        const auto& all = item.mesh->indices;
        const size_t first = item.first_index, count = std::min<size_t>(item.index_count, all.size() - first);
        for (size_t k = first; k < first + count; ++k) indices.push_back(all[k] - piece.low + before);
    }
    draw.index_count = indices.size() - draw.indices;
    draws_.push_back(draw);
}

void Joiner::WriteVertices(const Mesh& mesh, std::uint32_t low, std::uint32_t high, const Vector3* world, Color tint,
                           unsigned channels) {
    const std::uint32_t plain = Packed(tint);
    std::vector<std::uint32_t>& vertices = geometry_->vertices;
    size_t at = vertices.size();
    vertices.resize(at + (high - low) * size_t(WordsPerVertex(channels)));
    const auto put = [&](float value) { vertices[at++] = std::bit_cast<std::uint32_t>(value); };
    for (std::uint32_t i = low; i < high; ++i) {
        const Vector3& p = world[i - low];
        put(p.x), put(p.y), put(p.z);
        if (mesh.colors.empty()) {
            vertices[at++] = plain;
        } else {
            const Color32 c = mesh.colors[i];
            vertices[at++] = Packed(tint * Color{c.r / 255.f, c.g / 255.f, c.b / 255.f, c.a / 255.f});
        }
        const Vector2 uv = mesh.uv[0].empty() ? Vector2{} : mesh.uv[0][i];
        put(uv.x), put(uv.y);
        if (!channels) continue;
        for (size_t set = 1; set < mesh.uv.size(); ++set)
            if (!mesh.uv[set].empty()) put(mesh.uv[set][i].x), put(mesh.uv[set][i].y);
        if (!mesh.normals.empty()) put(mesh.normals[i].x), put(mesh.normals[i].y), put(mesh.normals[i].z);
        if (!mesh.tangents.empty()) {
            const Vector4& t = mesh.tangents[i];
            put(t.x), put(t.y), put(t.z), put(t.w);
        }
    }
}

// Every mask marks its place with a value of its own; one within another adds one to the outer one's.
int Joiner::WriteMask(const Mask& mask) {
    auto& [vertices, indices] = *geometry_;
    const int outer = mask.within ? WriteMask(*mask.within) : 0;
    const int value = mask.within ? outer + 1 : last_value_ + 1;
    last_value_ = value;
    for (const Mask::Shape& shape : mask.shapes) {
        if (!shape.mesh || shape.mesh->IsEmpty() || (shape.texture && shape.texture->IsDead())) continue;
        Draw draw{.look = {.texture = shape.texture}, .stencil = mask.within ? Stencil::MarkWithin : Stencil::Mark};
        draw.stencil_value = mask.within ? outer : value;
        draw.vertices = vertices.size();
        draw.indices = indices.size();
        draw.index_count = shape.mesh->indices.size();
        const size_t world = world_.size(), count = shape.mesh->positions.size();
        for (const Vector3& p : shape.mesh->positions) world_.push_back(shape.matrix * p);
        WriteVertices(*shape.mesh, 0, std::uint32_t(count), &world_[world], {}, 0);
        world_.resize(world);
        indices.insert(indices.end(), shape.mesh->indices.begin(), shape.mesh->indices.end());
        draws_.push_back(draw);
    }
    return value;
}

} // namespace engine::graphics

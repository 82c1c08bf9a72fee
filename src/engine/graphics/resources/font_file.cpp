/*
 * Writes a baked font as plain bytes and reads it back. The bytes carry no names or types, so
 * WriteFont and ReadFont must go through the same fields in the same order. The reader does not
 * stop at the first shortage: it notes it in `whole`, gives zeros and empty lists from there on,
 * and ReadFont decides at the end.
 */
#include "engine/graphics/resources/font_file.h"

namespace engine::graphics {

// Numbers are written as little-endian machines keep them; every machine that we run on does.
static_assert(std::endian::native == std::endian::little);

namespace {

// The lowest byte comes first, so the letters stand in reading order at the start.
constexpr std::uint32_t file_mark = 0x31465347; // "GSF1"

class Writer {
public:
    template <class T>
        requires std::is_trivially_copyable_v<T>
    void Put(const T& value) {
        Put(std::span(&value, 1));
    }
    template <class T>
    void Put(std::span<const T> values) {
        const auto* from = reinterpret_cast<const std::uint8_t*>(values.data());
        bytes.insert(bytes.end(), from, from + values.size_bytes());
    }
    // The number in front counts elements, not bytes.
    template <class T>
    void PutList(const std::vector<T>& values) {
        Put(std::uint32_t(values.size()));
        Put(std::span(values));
    }
    std::vector<std::uint8_t> bytes;
};

class Reader {
public:
    explicit Reader(std::span<const std::uint8_t> bytes) : bytes_(bytes) {}

    template <class T>
    T Get() {
        T value{};
        Fill(&value, sizeof value);
        return value;
    }
    template <class T>
    std::vector<T> GetList() {
        const auto count = Get<std::uint32_t>();
        // Checked before anything is allocated, and by division, so that a huge count cannot
        // overflow: 10 bytes left hold at most 2 elements of 4 bytes.
        if (count > bytes_.size() / sizeof(T)) whole = false;
        std::vector<T> values(whole ? count : 0);
        Fill(values.data(), values.size() * sizeof(T));
        return values;
    }
    bool whole = true;

private:
    // Copies all or nothing. After one failure nothing more is read, since the position no longer
    // means anything.
    void Fill(void* to, size_t size) {
        if (size > bytes_.size()) whole = false;
        if (!whole || size == 0) return;
        std::memcpy(to, bytes_.data(), size);
        bytes_ = bytes_.subspan(size);
    }
    std::span<const std::uint8_t> bytes_;
};

} // namespace

std::vector<std::uint8_t> WriteFont(const BakedFont& font) {
    Writer out;
    out.Put(file_mark);
    out.Put(std::array{font.em_pixels, font.reach_pixels, font.line_height, font.capital_height});
    out.Put(std::array{font.distances.width, font.distances.height});
    out.PutList(font.distances.pixels);
    out.Put(std::uint32_t(font.faces.size()));
    for (const BakedFace& face : font.faces) {
        out.PutList(face.tables);
        out.PutList(face.glyphs);
    }
    // A member is not moved out by a plain return; without the move all the bytes would be copied.
    return std::move(out.bytes);
}

std::optional<BakedFont> ReadFont(std::span<const std::uint8_t> bytes) {
    Reader in(bytes);
    if (in.Get<std::uint32_t>() != file_mark) return {};
    BakedFont font;
    const auto lengths = in.Get<std::array<float, 4>>();
    font.em_pixels = lengths[0], font.reach_pixels = lengths[1];
    font.line_height = lengths[2], font.capital_height = lengths[3];
    const auto size = in.Get<std::array<int, 2>>();
    font.distances = {size[0], size[1], PixelFormat::Grey, in.GetList<std::uint8_t>()};
    const auto faces = in.Get<std::uint32_t>();
    // Ends at the first failure, or a damaged count could run through billions of empty faces.
    for (std::uint32_t i = 0; i < faces && in.whole; ++i) {
        auto tables = in.GetList<std::uint8_t>();
        font.faces.push_back({std::move(tables), in.GetList<BakedGlyph>()});
    }
    // Both sides are known to be positive before they are multiplied as size_t, where a negative
    // one would become huge. There is one byte a pixel, so 512 by 256 needs exactly 131072.
    const bool fits = size[0] > 0 && size[1] > 0 && font.em_pixels > 0 && font.reach_pixels > 0 &&
                      !font.faces.empty() && font.distances.pixels.size() == size_t(size[0]) * size_t(size[1]);
    return in.whole && fits ? std::optional(std::move(font)) : std::nullopt;
}

} // namespace engine::graphics

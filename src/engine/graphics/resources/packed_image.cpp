/*
 * Packs pixels into pieces and unpacks them a few rows at a time. `Of` looks for runs and gathers
 * what lies between them as plain pixels. `IsWhole` and `Unpack` both walk the bytes with
 * `TakePiece`, but only `IsWhole` checks that the pieces fit the picture, so it has to come first.
 */
#include "engine/graphics/resources/packed_image.h"

#include <algorithm>
#include <cstring>

namespace engine::graphics {

namespace {

// Each piece begins with a word: how many pixels, times four, plus what they are.
enum Kind : std::uint32_t { AsTheyStand, OneRepeated, RowAbove };

// `count` is the pixels that the piece fills, not those it stores. `pixels` points into the packed
// bytes and lives as long as they do.
struct Piece {
    std::uint32_t kind;
    std::size_t count;
    const char* pixels;
};

std::uint32_t WordAt(const char* bytes) {
    std::uint32_t word;
    std::memcpy(&word, bytes, 4);
    return word;
}

// None at the end, or where the bytes are no piece.
std::optional<Piece> TakePiece(std::string_view& rest) {
    if (rest.size() < 4) return {};
    const std::uint32_t head = WordAt(rest.data());
    const Piece piece{head & 3, head >> 2, rest.data() + 4};
    // Five equal pixels have the head 5 * 4 + 1 = 21 and one pixel after it: 8 bytes. A repeated
    // row is a head alone.
    const std::size_t size = 4 + 4 * (piece.kind == AsTheyStand ? piece.count : piece.kind == OneRepeated ? 1 : 0);
    if (piece.kind > RowAbove || size > rest.size()) return {};
    rest.remove_prefix(size);
    return piece;
}

constexpr std::size_t rows_at_a_time = 16;

} // namespace

PackedImage PackedImage::Of(std::span<const std::uint32_t> pixels, int width) {
    std::string packed;
    const auto put = [&](std::uint32_t word) { packed.append(reinterpret_cast<const char*>(&word), 4); };
    const std::size_t row = std::size_t(width);
    std::size_t begin = 0; // of the pixels that are not written yet
    const auto flush = [&](std::size_t end) {
        if (begin == end) return;
        put(std::uint32_t(end - begin) << 2 | AsTheyStand);
        packed.append(reinterpret_cast<const char*>(&pixels[begin]), (end - begin) * 4);
    };
    for (std::size_t at = 0; at < pixels.size();) {
        std::size_t same = at + 1, above = at;
        while (same < pixels.size() && pixels[same] == pixels[at]) ++same;
        while (at >= row && above < pixels.size() && pixels[above] == pixels[above - row]) ++above;
        // Shorter pieces cost more time than they save room.
        if (std::max(same, above) - at < 4) {
            ++at;
            continue;
        }
        // The plain pixels before the run must be written first, to keep the order.
        flush(at);
        if (same >= above) {
            put(std::uint32_t(same - at) << 2 | OneRepeated);
            put(pixels[at]);
        } else {
            put(std::uint32_t(above - at) << 2 | RowAbove);
        }
        begin = at = std::max(same, above);
    }
    flush(pixels.size());
    return {width, int(pixels.size() / row), std::move(packed)};
}

bool PackedImage::IsWhole() const {
    std::string_view rest = bytes;
    std::size_t count = 0;
    while (const auto piece = TakePiece(rest)) {
        // The first row has none above it to copy.
        if (piece->kind == RowAbove && count < std::size_t(width)) return false;
        count += piece->count;
    }
    return rest.empty() && width > 0 && height > 0 && count == std::size_t(width) * std::size_t(height);
}

void PackedImage::Unpack(const std::function<void(int, std::span<const std::uint32_t>)>& take) const {
    const auto row = std::size_t(width);
    // Filled again and again: the row above its first is its last.
    std::vector<std::uint32_t> rows(row * rows_at_a_time);
    std::size_t at = 0;
    int first_row = 0;
    std::string_view rest = bytes;
    while (const auto piece = TakePiece(rest))
        for (std::size_t done = 0; done < piece->count;) {
            // Stops at the end of a row: with rows of 10, a piece of 20 that begins at 7 is done
            // as 3, 10 and 7.
            const std::size_t count = std::min(piece->count - done, row - at % row);
            if (piece->kind == AsTheyStand) std::memcpy(&rows[at], piece->pixels + done * 4, count * 4);
            if (piece->kind == OneRepeated) std::fill_n(&rows[at], count, WordAt(piece->pixels));
            // In the buffer's first row this wraps round to its last, which still holds the end of
            // the rows handed out before.
            if (piece->kind == RowAbove) std::copy_n(&rows[(at + rows.size() - row) % rows.size()], count, &rows[at]);
            done += count, at += count;
            if (at < rows.size()) continue;
            take(first_row, rows);
            first_row += rows_at_a_time, at = 0;
        }
    // The last rows, when the height is no multiple of 16.
    if (at > 0) take(first_row, std::span(rows).first(at));
}

} // namespace engine::graphics

/*
 * Turns a picture into a chain of pieces and back. At each pixel PackPixels measures two kinds of
 * repetition and writes the longer one; whatever lies between such pieces is copied as it stands.
 * UnpackPixels walks the pieces in the same order and checks each against the bytes and the pixels
 * that are left. The width is not stored, so both calls must get the same one.
 */
#include "engine/assets/packed_pixels.h"

#include <algorithm>
#include <cstring>

namespace engine::assets {

namespace {

// Each piece begins with a word: how many pixels, times four, plus what they are.
enum Piece : std::uint32_t { AsTheyStand, OneRepeated, RowAbove };

} // namespace

std::string PackPixels(std::span<const std::uint32_t> pixels, int width) {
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
        // Both are positions just past a repetition that starts here. With a width of 4, the
        // pixels 7 7 7 7 7 9 give same = 5, so the words are 5 << 2 | 1 = 21 and 7, then 1 << 2 |
        // 0 = 4 and 9.
        std::size_t same = at + 1, above = at;
        while (same < pixels.size() && pixels[same] == pixels[at]) ++same;
        while (at >= row && above < pixels.size() && pixels[above] == pixels[above - row]) ++above;
        // Shorter pieces cost more time than they save room.
        if (std::max(same, above) - at < 4) {
            ++at;
            continue;
        }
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
    return packed;
}

bool UnpackPixels(std::string_view packed, int width, std::span<std::uint32_t> pixels) {
    const std::size_t row = std::size_t(width);
    std::size_t at = 0;
    const auto take = [&] {
        std::uint32_t word;
        std::memcpy(&word, packed.data(), 4);
        packed.remove_prefix(4);
        return word;
    };
    while (packed.size() >= 4) {
        const std::uint32_t head = take();
        const std::size_t count = head >> 2;
        // `at` never passes the end, so this subtraction can't wrap round.
        if (count > pixels.size() - at) return false;
        const auto target = pixels.subspan(at, count);
        switch (head & 3) {
            case AsTheyStand:
                if (packed.size() < count * 4) return false;
                std::memcpy(target.data(), packed.data(), count * 4);
                packed.remove_prefix(count * 4);
                break;
            case OneRepeated:
                if (packed.size() < 4) return false;
                std::fill(target.begin(), target.end(), take());
                break;
            case RowAbove:
                if (at < row) return false;
                // Longer than a row, it repeats what it has just written: that needs the pixels one by one.
                for (std::size_t i = 0; i < count;) {
                    // At most a row at a time, so source and target never overlap, as memcpy
                    // demands. With a row of 4, a count of 10 is copied as 4, 4 and 2.
                    const std::size_t piece = std::min(row, count - i);
                    std::memcpy(&pixels[at + i], &pixels[at + i - row], piece * 4);
                    i += piece;
                }
                break;
            default:
                return false;
        }
        at += count;
    }
    // One to three bytes left over, or pixels that were not filled, also count as damage.
    return packed.empty() && at == pixels.size();
}

} // namespace engine::assets

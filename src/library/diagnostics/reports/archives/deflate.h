// Packs at the fastest level, at one go or piece by piece. What can't be done is thrown.
#pragma once

#include <cstdint>
#include <iosfwd>
#include <string>

namespace diagnostics::reports {

// How far a source has been packed.
struct Deflated {
    std::uint32_t size = 0, packed_size = 0, checksum = 0;

    // Reads all that was packed, which is thirty times quicker than packing it.
    bool IsBeginningOf(std::istream& source) const;
};

// Pieces that are written one behind the other unpack as one, provided that only the last one ends it.
enum class Piece { MoreFollows, Last };

// Packs all of the source that lies behind `before`. It is never in memory as a whole.
Deflated Deflate(std::istream& source, std::ostream& target, const Deflated& before, Piece piece);

// What has been packed of a file so far. The file may have grown or changed since.
struct PackedBeginning {
    Deflated deflated;
    std::string bytes;
};

} // namespace diagnostics::reports

// Compresses with deflate at its fastest level, at one go or piece by piece. Throws when a stream fails.
#pragma once

#include <cstdint>
#include <iosfwd>
#include <string>

namespace diagnostics::reports {

// How much of a source has been compressed.
struct Deflated {
    std::uint32_t size = 0, packed_size = 0, checksum = 0;

    // Whether the source still begins with what was compressed. Reads all of that, which is thirty times quicker than
    // compressing it.
    bool IsBeginningOf(std::istream& source) const;
};

// Compressed pieces can be written one behind the other and read as one. Only the last one must be marked as such.
enum class Piece { MoreFollows, Last };

// Compresses the source from the end of `before` on. Reads it block by block, so that it never fills the memory.
Deflated Deflate(std::istream& source, std::ostream& target, const Deflated& before, Piece piece);

// The compressed beginning of a file. The file may have grown or changed since.
struct PackedBeginning {
    Deflated deflated;
    std::string bytes;
};

} // namespace diagnostics::reports

#include "library/diagnostics/reports/archives/deflate.h"

#include <zlib.h>

#include <istream>

#include "engine/base/errors.h"

namespace diagnostics::reports {

// At most `most` bytes of the source that lie before `place`. Leaves the source at `place`.
static std::string BytesBefore(std::istream& source, std::uint32_t place, std::size_t most) {
    std::string bytes(std::min<std::size_t>(place, most), '\0');
    source.clear(source.rdstate() & std::ios::badbit);
    source.seekg(std::streamoff(place - bytes.size())).read(bytes.data(), std::ssize(bytes));
    bytes.resize(std::size_t(source.gcount()));
    return bytes;
}

bool Deflated::IsBeginningOf(std::istream& source) const {
    uLong sum = 0;
    char bytes[32 << 10];
    source.seekg(0);
    for (std::streamsize left = size; left > 0 && source; left -= source.gcount()) {
        source.read(bytes, std::min(left, std::ssize(bytes)));
        sum = crc32(sum, reinterpret_cast<const Bytef*>(bytes), uInt(source.gcount()));
    }
    return source && sum == checksum;
}

Deflated Deflate(std::istream& source, std::ostream& target, const Deflated& before, Piece piece) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw engine::Error("Cannot begin to compress");
    const std::unique_ptr<z_stream, decltype(&deflateEnd)> ender(&stream, &deflateEnd);
    // Given the bytes before it, a piece is compressed nearly as well as if all was compressed at one go.
    const std::string window = BytesBefore(source, before.size, 1 << MAX_WBITS);
    deflateSetDictionary(&stream, reinterpret_cast<const Bytef*>(window.data()), uInt(window.size()));

    Deflated after = before;
    const int at_end = piece == Piece::Last ? Z_FINISH : Z_SYNC_FLUSH;
    Bytef plain[4096], packed[4096];
    do {
        source.read(reinterpret_cast<char*>(plain), sizeof plain);
        stream.next_in = plain;
        stream.avail_in = uInt(source.gcount());
        after.size += stream.avail_in;
        after.checksum = std::uint32_t(crc32(after.checksum, plain, stream.avail_in));
        do {
            stream.next_out = packed;
            stream.avail_out = sizeof packed;
            deflate(&stream, source ? Z_NO_FLUSH : at_end);
            target.write(reinterpret_cast<char*>(packed), sizeof packed - stream.avail_out);
        } while (stream.avail_out == 0);
    } while (source && target);
    after.packed_size += std::uint32_t(stream.total_out);
    return after;
}

} // namespace diagnostics::reports

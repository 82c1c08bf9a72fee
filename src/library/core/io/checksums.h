// The checksums of some texts by their names, as a text that holds its own checksum too.
#pragma once

#include "engine/data/value.h"

namespace core::io {

std::int64_t ChecksumOf(std::string_view text);

// The checksum, a blank and the text.
std::string WithChecksum(std::string_view text);
// The text without its checksum; empty when the two do not agree.
std::string_view WithoutChecksum(std::string_view checked);

class Checksums {
public:
    Checksums() = default;
    // Empty when the text is none of `ToString`: a damaged checksum must not speak against an intact text.
    explicit Checksums(std::string_view text);
    std::string ToString() const;

    bool Has(const std::string& name) const { return sums_.Has(name); }
    // Keeps the checksum of this text. False when it was known already.
    bool Note(const std::string& name, std::string_view text);
    // Whether the text differs from the one whose checksum is kept. False when there is none under this name.
    bool Contradicts(const std::string& name, std::string_view text) const;

private:
    engine::Dictionary sums_;
};

} // namespace core::io

#include "library/core/io/hash_utils.h"

#include "engine/base/digest.h"
#include "engine/base/text.h"

namespace core::io {

static std::string Hex(std::string_view bytes, Letters letters) {
    const char* const digits = letters == Letters::Upper ? "0123456789ABCDEF" : "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const char byte : bytes) text += {digits[std::uint8_t(byte) >> 4], digits[byte & 15]};
    return text;
}

std::string HexDigest(Digest digest, std::string_view bytes, Letters letters) {
    const auto algorithm = digest == Digest::Md5      ? engine::Md5
                           : digest == Digest::Sha256 ? engine::Sha256
                                                      : engine::Sha512;
    return Hex(algorithm(bytes), letters);
}

std::string HashUtils::GenerateGuid(std::string_view bytes) {
    return bytes.empty() ? "" : HexDigest(Digest::Sha256, bytes);
}

std::string HashUtils::FastGuid(std::string_view name) {
    if (name.empty()) return {};
    if (name.size() > 32) return GenerateGuid(name);
    std::string padded(name);
    padded.resize(32);
    return Hex(padded, Letters::Upper);
}

std::string ComputeMD5Hash(std::string_view text, Letters letters) {
    std::string ascii;
    for (const char16_t unit : engine::ToUtf16(text)) ascii += unit < 128 ? char(unit) : '?';
    return HexDigest(Digest::Md5, ascii, letters);
}

} // namespace core::io

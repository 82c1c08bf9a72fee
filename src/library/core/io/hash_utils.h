// Digests as hexadecimal text.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace core::io {

enum class Digest { Md5, Sha256, Sha512 };
enum class Letters { Upper, Lower };
std::string HexDigest(Digest digest, std::string_view bytes, Letters letters = Letters::Upper);

class HashUtils {
public:
    // The SHA-256 of the bytes as 64 upper-case digits. Empty when there are no bytes.
    static std::string GenerateGuid(std::string_view bytes);
    // 64 digits that name a file after a text: up to 32 bytes stand for themselves. Empty for an empty text.
    static std::string FastGuid(std::string_view name);
};

// The MD5 of the text as 32 digits. Characters that are not ASCII count as question marks.
std::string ComputeMD5Hash(std::string_view text, Letters letters = Letters::Lower);

} // namespace core::io

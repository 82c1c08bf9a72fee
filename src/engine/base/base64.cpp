/*
 * Converts between bytes and Base64 with OpenSSL's block functions, sizing each result beforehand.
 */
#include "engine/base/base64.h"

#include <openssl/evp.h>

namespace engine {

static unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
static const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

std::string ToBase64(std::string_view bytes) {
    // Each started group of 3 bytes takes 4 characters: 5 bytes give (5 + 2) / 3 * 4 = 8.
    std::string text((bytes.size() + 2) / 3 * 4, 0);
    EVP_EncodeBlock(Bytes(text), Bytes(bytes), int(bytes.size()));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.empty()) return "";
    // "TQ==" gives 3 bytes here and keeps 3 - 1 - 1 = 1, as both endings match.
    std::string bytes(text.size() / 4 * 3, 0);
    if (text.size() % 4 != 0 || EVP_DecodeBlock(Bytes(bytes), Bytes(text), int(text.size())) != std::ssize(bytes))
        return std::nullopt;
    // The padding was decoded as zeros.
    bytes.resize(bytes.size() - text.ends_with('=') - text.ends_with("=="));
    return bytes;
}

} // namespace engine

#pragma once

#include <string>
#include <string_view>

namespace engine {

// Checksums of a string as raw bytes, not as hexadecimal text.
std::string Md5(std::string_view bytes);
std::string Sha256(std::string_view bytes);
std::string Sha512(std::string_view bytes);

} // namespace engine

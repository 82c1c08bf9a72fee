#pragma once

#include <string>
#include <string_view>

namespace engine {

// Each gives the bytes of its digest, not their digits.
std::string Md5(std::string_view bytes);
std::string Sha256(std::string_view bytes);
std::string Sha512(std::string_view bytes);

} // namespace engine

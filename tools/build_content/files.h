// Files, digests, and the exception for wrong content.
#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>

namespace build_content {

namespace fs = std::filesystem;

// Thrown for wrong content, with a text for the person who wrote it. Whoever reads the file adds its name.
struct Refusal : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::string ReadFile(const fs::path& file);
// Writes a file, and creates its folders. A file with the same contents is left alone, so that it keeps its time stamp.
void WriteFile(const fs::path& file, std::string_view bytes);

// Checksums as lower-case hexadecimal digits.
std::string Md5(std::string_view bytes);
std::string Sha256(std::string_view bytes);

} // namespace build_content

// Files, digests and the one way in which the tool says no.
#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>

namespace build_content {

namespace fs = std::filesystem;

// Content that can't become part of the game, said to the person who wrote it. Whoever reads the file adds its name.
struct Refusal : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::string ReadFile(const fs::path& file);
// Makes the folders on the way. A file that holds the same already keeps its time stamp.
void WriteFile(const fs::path& file, std::string_view bytes);

// Lower-case hexadecimal digits.
std::string Md5(std::string_view bytes);
std::string Sha256(std::string_view bytes);

} // namespace build_content

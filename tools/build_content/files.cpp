/*
 * Reads and writes whole files through the engine and turns failures into exceptions: a Refusal
 * for a file that can't be read, a plain runtime_error for one that can't be written.
 */
#include "tools/build_content/files.h"

#include "engine/files/files.h"
#include "library/core/io/hash_utils.h"

namespace build_content {

std::string ReadFile(const fs::path& file) {
    if (auto bytes = engine::files::ReadFile(file)) return *std::move(bytes);
    throw Refusal("can't read " + file.string());
}

void WriteFile(const fs::path& file, std::string_view bytes) {
    // Sizes are compared first, so that a file of another length needn't be read.
    if (fs::exists(file) && fs::file_size(file) == bytes.size() && ReadFile(file) == bytes) return;
    fs::create_directories(file.parent_path());
    if (engine::files::WriteFile(file, bytes) != engine::files::Result::Done)
        throw std::runtime_error("can't write " + file.string());
}

std::string Md5(std::string_view bytes) {
    return core::io::HexDigest(core::io::Digest::Md5, bytes, core::io::Letters::Lower);
}
std::string Sha256(std::string_view bytes) {
    return core::io::HexDigest(core::io::Digest::Sha256, bytes, core::io::Letters::Lower);
}

} // namespace build_content

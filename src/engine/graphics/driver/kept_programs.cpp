#include "engine/graphics/driver/kept_programs.h"

#include <GLES3/gl3.h>
#include <fmt/format.h>

#include "engine/files/files.h"

namespace engine::graphics::driver {

namespace {

std::filesystem::path folder;

// The file holds the number of the driver's format, then the program in that format.
std::filesystem::path FileOf(std::string_view code) {
    return folder / fmt::format("{:016x}", std::hash<std::string_view>()(code));
}
constexpr std::size_t head = sizeof(GLenum);
// Ours have a few kilobytes.
constexpr std::uintmax_t largest_file = 4 << 20;

} // namespace

void KeepProgramsIn(std::filesystem::path new_folder) { folder = std::move(new_folder); }

bool RestoreProgram(unsigned program, std::string_view code) {
    if (folder.empty()) return false;
    // Asking for the size also refuses what is no plain file: reading a pipe would hang the start.
    std::error_code problem;
    if (std::filesystem::file_size(FileOf(code), problem) > largest_file || problem) return false;
    const auto bytes = files::ReadFile(FileOf(code));
    if (!bytes || bytes->size() <= head) return false;
    GLenum format;
    std::memcpy(&format, bytes->data(), head);
    glProgramBinary(program, format, bytes->data() + head, GLsizei(bytes->size() - head));
    return IsLinked(program);
}

bool KeepProgram(unsigned program, std::string_view code) {
    if (folder.empty() || !IsLinked(program)) return false;
    GLint size = 0;
    glGetProgramiv(program, GL_PROGRAM_BINARY_LENGTH, &size);
    if (size <= 0) return false;
    std::string bytes(head + std::size_t(size), '\0');
    GLenum format = 0;
    glGetProgramBinary(program, size, nullptr, &format, bytes.data() + head);
    std::memcpy(bytes.data(), &format, head);
    std::error_code problem;
    std::filesystem::create_directories(folder, problem);
    return !problem && files::WriteFile(FileOf(code), bytes) == files::Result::Done;
}

bool IsLinked(unsigned program) {
    GLint is_linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &is_linked);
    return is_linked;
}

void ReleaseCompiler() { glReleaseShaderCompiler(); }

} // namespace engine::graphics::driver

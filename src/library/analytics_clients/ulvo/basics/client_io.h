// The file operations that the queue needs.
#pragma once

#include <filesystem>
#include <string>

namespace ulvo {

// Thread-safe. Failures throw.
class IUMDClientIO {
public:
    using Path = std::filesystem::path;
    virtual ~IUMDClientIO() = default;

    // Atomic: whenever the program ends or the power fails, either the old or the new file is there, complete.
    virtual void WriteAllBytes(const Path& file, std::string_view bytes) = 0;
    virtual std::string ReadAllBytes(const Path& file) = 0;
    virtual bool FileExists(const Path& file) = 0;
    virtual void MoveFile(const Path& from, const Path& to) = 0;

    virtual bool DirectoryExists(const Path& folder) = 0;
    virtual void CreateDirectory(const Path& folder) = 0;
    // Deletes the folder with everything in it.
    virtual void DeleteDirectory(const Path& folder) = 0;
};

class UlvoClientIO : public IUMDClientIO {
public:
    void WriteAllBytes(const Path& file, std::string_view bytes) override;
    std::string ReadAllBytes(const Path& file) override;
    bool FileExists(const Path& file) override { return std::filesystem::exists(file); }
    void MoveFile(const Path& from, const Path& to) override { std::filesystem::rename(from, to); }

    bool DirectoryExists(const Path& folder) override { return std::filesystem::is_directory(folder); }
    void CreateDirectory(const Path& folder) override { std::filesystem::create_directories(folder); }
    void DeleteDirectory(const Path& folder) override { std::filesystem::remove_all(folder); }
};

} // namespace ulvo

#pragma once

#include "engine/assets/assets.h"

namespace core::io {

class IFileReader {
public:
    virtual ~IFileReader() = default;
    // Throws `Error` when there is no such file.
    virtual std::string ReadAllText() const = 0;
};

class FileReaderFactory {
public:
    // For a text that is packaged with the program, below the folder of all those files. Throws `ArgumentError` for an
    // empty path.
    static std::unique_ptr<IFileReader> CreateFileReaderFromPackagedFiles(const engine::assets::Assets& assets,
                                                                          const std::filesystem::path& path);
};

} // namespace core::io

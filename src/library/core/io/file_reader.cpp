#include "library/core/io/file_reader.h"

#include "library/core/io/system_io.h"

namespace core::io {
namespace {

class PackagedFileReader final : public IFileReader {
public:
    explicit PackagedFileReader(std::filesystem::path path) : path_(std::move(path)) {}
    std::string ReadAllText() const override {
        if (auto text = SystemIO().ReadAllText(path_, Encoding::Utf8)) return *std::move(text);
        throw engine::Error("File not found: " + path_.string());
    }

private:
    std::filesystem::path path_;
};

} // namespace

std::unique_ptr<IFileReader> FileReaderFactory::CreateFileReaderFromPackagedFiles(const engine::assets::Assets& assets,
                                                                                  const std::filesystem::path& path) {
    if (path.empty()) throw engine::ArgumentError("path");
    return std::make_unique<PackagedFileReader>(assets.PackagedFiles() / path);
}

} // namespace core::io

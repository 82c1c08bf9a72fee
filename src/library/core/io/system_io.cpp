#include "library/core/io/system_io.h"

#include "engine/base/text.h"
#include "engine/files/files.h"
#include "library/core/io/common_io.h"

namespace core::io {

using engine::files::Result;
using std::filesystem::path;

// --- encodings: UTF-16 is little-endian, like every device that we build for ---

std::string Encoded(std::string_view text, Encoding encoding) {
    if (encoding == Encoding::Utf8) return std::string(text);
    const std::u16string units = engine::ToUtf16(text);
    return {reinterpret_cast<const char*>(units.data()), units.size() * 2};
}

std::string Decoded(std::string_view bytes, Encoding encoding) {
    if (encoding == Encoding::Utf8) return engine::ToUtf8(engine::ToUtf16(bytes));
    std::u16string units(bytes.size() / 2, u'\0');
    std::memcpy(units.data(), bytes.data(), units.size() * 2);
    // A broken file may end in the middle of a code unit.
    if (bytes.size() % 2) units += u'\uFFFD';
    return engine::ToUtf8(units);
}

// --- writing ---

// Tries again once when the folder had to be made first.
template <class Write>
static bool WriteInFolder(const path& file, Write write) {
    Result result = write();
    if (result == Result::FolderMissing && CommonIO::CreateDirectory(file.parent_path())) result = write();
    return result == Result::Done;
}

static bool OverWrite(const path& file, std::string_view bytes) {
    return WriteInFolder(file, [&] { return engine::files::WriteFile(file, bytes); });
}
static bool Append(const path& file, std::string_view bytes) {
    engine::files::Appender appender;
    return WriteInFolder(file, [&] { return appender.Open(file); }) && appender.Append(bytes) == Result::Done;
}

bool SystemIO::OverWriteAllText(const path& path, std::string_view text, Encoding encoding) const {
    if (OverWrite(path, Encoded(text, encoding))) return true;
    Fail("Cannot WriteText: ", path);
    return false;
}
bool SystemIO::OverWriteAllTextWithCrypt(const path& path, std::string_view text, Encoding encoding,
                                         const CryptControl& crypto) const {
    std::string bytes = Encoded(text, encoding);
    crypto.CreateCryptoInstance().Crypt(bytes);
    if (OverWrite(path, bytes)) return true;
    Fail("Cannot WriteTextWithCrypt: ", path);
    return false;
}
bool SystemIO::AppendWriteAllText(const path& path, std::string_view text, Encoding encoding) const {
    if (Append(path, Encoded(text, encoding))) return true;
    Fail("Cannot WriteText: ", path);
    return false;
}
bool SystemIO::AppendWriteAllTextWithCrypt(const path& path, std::string_view text, Encoding encoding,
                                           CryptControl& crypto) const {
    std::string bytes = Encoded(text, encoding);
    CryptControl advanced = crypto;
    advanced.Crypt(bytes);
    if (!Append(path, bytes)) {
        Fail("Cannot WriteTextWithCrypt: ", path);
        return false;
    }
    crypto = advanced;
    return true;
}

// --- reading ---

std::optional<std::string> SystemIO::ReadAllText(const path& path, Encoding encoding) const {
    const auto bytes = ReadAllBytes(path);
    if (!bytes) return std::nullopt;
    if (bytes->starts_with("\xEF\xBB\xBF")) return Decoded(std::string_view(*bytes).substr(3), Encoding::Utf8);
    if (bytes->starts_with("\xFF\xFE")) return Decoded(std::string_view(*bytes).substr(2), Encoding::Utf16);
    return Decoded(*bytes, encoding);
}
std::optional<std::string> SystemIO::ReadAllTextWithCrypt(const path& path, Encoding encoding,
                                                          const CryptControl& crypto) const {
    auto bytes = ReadAllBytes(path);
    if (!bytes) return std::nullopt;
    crypto.CreateCryptoInstance().Crypt(*bytes);
    return Decoded(*bytes, encoding);
}
std::optional<std::string> SystemIO::ReadAllBytes(const path& path) const {
    auto bytes = engine::files::ReadFile(path);
    if (!bytes && CommonIO::IsFileExists(path)) Fail("Cannot read data into: ", path);
    return bytes;
}

void SystemIO::Fail(std::string_view what, const path& path) const {
    if (logger_) logger_(engine::Error(std::string(what) + path.string()));
}

// --- the main folder ---

path ApplicationRoot::GetMainPath() {
    return std::filesystem::absolute(engine::files::DataFolder()) / "ApplicationModules";
}

path ApplicationRoot::CreatePath(const path& path) {
    if (path.empty()) throw engine::ArgumentError("[ApplicationRoot][CreatePath] path is null or empty");
    return GetMainPath() / path;
}

} // namespace core::io

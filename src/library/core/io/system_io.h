// Reads and writes texts as files, plain or scrambled. `SystemIO` never throws: a failure goes to its logger and is the
// answer.
#pragma once

#include <filesystem>
#include <functional>
#include <optional>

#include "engine/base/errors.h"
#include "library/core/io/crypt_control.h"

namespace core::io {

// Without a byte-order mark; what can't be encoded or decoded becomes the replacement character.
enum class Encoding { Utf8, Utf16 };
std::string Encoded(std::string_view text, Encoding encoding);
std::string Decoded(std::string_view bytes, Encoding encoding);

class SystemIO {
public:
    // Gets an error that names the operation and the path.
    using FailureLogger = std::function<void(const engine::Error& failure)>;

    SystemIO() = default;
    explicit SystemIO(FailureLogger logger) : logger_(std::move(logger)) {}

    // Makes the folder when it is missing. Whenever the program ends, the old or the new text is there, whole.
    bool OverWriteAllText(const std::filesystem::path& path, std::string_view text, Encoding encoding) const;
    bool OverWriteAllTextWithCrypt(const std::filesystem::path& path, std::string_view text, Encoding encoding,
                                   const CryptControl& crypto) const;
    // Appending goes on in the key of `crypto` where the last call stopped, so a scrambled file can only be read from
    // its beginning.
    bool AppendWriteAllText(const std::filesystem::path& path, std::string_view text, Encoding encoding) const;
    bool AppendWriteAllTextWithCrypt(const std::filesystem::path& path, std::string_view text, Encoding encoding,
                                     CryptControl& crypto) const;

    // None for a file that is missing, which is no failure, or can't be read. A byte-order mark in a plain file
    // overrides the encoding.
    std::optional<std::string> ReadAllText(const std::filesystem::path& path, Encoding encoding) const;
    std::optional<std::string> ReadAllTextWithCrypt(const std::filesystem::path& path, Encoding encoding,
                                                    const CryptControl& crypto) const;
    std::optional<std::string> ReadAllBytes(const std::filesystem::path& path) const;

private:
    void Fail(std::string_view what, const std::filesystem::path& path) const;

    FailureLogger logger_;
};

// The folder that holds the files of all library modules.
class ApplicationRoot {
public:
    static std::filesystem::path GetMainPath();
    // Below the main path, unless the path is absolute. Throws `ArgumentError` for an empty one.
    static std::filesystem::path CreatePath(const std::filesystem::path& path);
};

} // namespace core::io

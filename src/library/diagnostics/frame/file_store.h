// Writes and reads text files and JSON records, plain or scrambled. Nothing here throws. An empty path is ignored.
#pragma once

#include "library/core/io/system_io.h"
#include "library/core/logging/logging.h"
#include "library/core/serialize/json.h"
#include "library/diagnostics/frame/paths.h"

namespace diagnostics {

using core::io::CryptControl;
using core::io::Encoding;

// The file access that all parts of the center share. It logs failures to the center's logger or, without one, to the
// console.
struct ContextIO {
    static const core::io::SystemIO& IO();
    static void SetLogger(std::weak_ptr<core::logging::ILogging> logger);
};

// Turns described records into indented JSON and back. In files and byte arrays that JSON is UTF-16.
struct Converter {
    template <class T>
    static std::string ToJson(const T& record) {
        return core::serialize::EngineJsonConverter::ToPrettyJson(record);
    }
    // No value when the JSON is broken or does not describe a T.
    template <class T>
    static std::optional<T> FromJson(std::string_view json) {
        return core::serialize::EngineJsonConverter::TryFromJson<T>(json);
    }
    template <class T>
    static std::optional<T> FromJsonBinary(std::string_view bytes, Encoding encoding = Encoding::Utf16) {
        return FromJson<T>(core::io::Decoded(bytes, encoding));
    }
    template <class T>
    static std::string ToBinaryJsonWithCrypt(const T& record, const CryptControl& crypto = CryptControl(false)) {
        std::string bytes = core::io::Encoded(ToJson(record), Encoding::Utf16);
        crypto.CreateCryptoInstance().Crypt(bytes);
        return bytes;
    }

    template <class T>
    static bool WriteAsJson(const T& record, const Path& path, const CryptControl& crypto = CryptControl(false)) {
        return !path.empty() &&
               ContextIO::IO().OverWriteAllTextWithCrypt(path, ToJson(record), Encoding::Utf16, crypto);
    }
    template <class T>
    static std::optional<T> ReadFileAsJson(const Path& path, const CryptControl& crypto = CryptControl(false)) {
        if (path.empty()) return std::nullopt;
        return FromJson<T>(ContextIO::IO().ReadAllTextWithCrypt(path, Encoding::Utf16, crypto).value_or(""));
    }
};

class JsonFileControlWithCrypt {
public:
    explicit JsonFileControlWithCrypt(bool is_crypt) : crypto_(is_crypt) {}

    template <class T>
    bool Write(const Path& path, const T& record) const {
        return Converter::WriteAsJson(record, path, crypto_);
    }
    template <class T>
    std::optional<T> Read(const Path& path) const {
        return Converter::ReadFileAsJson<T>(path, crypto_);
    }

private:
    CryptControl crypto_;
};

// Writes to one text file.
class FileControlWithCrypt {
public:
    enum class Mode { Append, Overwrite };
    FileControlWithCrypt(bool is_crypt, Mode mode, Encoding encoding)
        : crypto_(is_crypt), mode_(mode), encoding_(encoding) {}

    // While this is set, everything that is written is dropped.
    bool IsLimit() const { return is_limit_; }
    void SetLimit(bool is_limit) { is_limit_ = is_limit; }
    bool Write(const Path& path, std::string_view text);

private:
    CryptControl crypto_;
    Mode mode_;
    Encoding encoding_;
    bool is_limit_ = false;
    // Where in the repeated key the next byte is scrambled.
    std::int64_t scrambled_bytes_ = 0;
};

} // namespace diagnostics

// Texts and records as files, plain or scrambled. Nothing here throws, and an empty path is left alone.
#pragma once

#include "library/core/io/system_io.h"
#include "library/core/logging/logging.h"
#include "library/core/serialize/json.h"
#include "library/diagnostics/frame/paths.h"

namespace diagnostics {

using core::io::CryptControl;
using core::io::Encoding;

// The file helper of all parts. Its failures go to the center's logger; without one, to the console.
struct ContextIO {
    static const core::io::SystemIO& IO();
    static void SetLogger(std::weak_ptr<core::logging::ILogging> logger);
};

// Described records as indented JSON; files and bytes hold it as UTF-16.
struct Converter {
    template <class T>
    static std::string ToJson(const T& record) {
        return core::serialize::EngineJsonConverter::ToPrettyJson(record);
    }
    // None for what can't be read as a T.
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

// For one text file.
class FileControlWithCrypt {
public:
    enum class Mode { Append, Overwrite };
    FileControlWithCrypt(bool is_crypt, Mode mode, Encoding encoding)
        : crypto_(is_crypt), mode_(mode), encoding_(encoding) {}

    // At its limit it drops every write.
    bool IsLimit() const { return is_limit_; }
    void SetLimit(bool is_limit) { is_limit_ = is_limit; }
    bool Write(const Path& path, std::string_view text);

private:
    CryptControl crypto_;
    Mode mode_;
    Encoding encoding_;
    bool is_limit_ = false;
    // How far the key has gone.
    std::int64_t scrambled_bytes_ = 0;
};

} // namespace diagnostics

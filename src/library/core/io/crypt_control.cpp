#include "library/core/io/crypt_control.h"

#include "library/core/io/system_io.h"

// Files written under one key can't be read under another: a build that sets its own keeps it for ever.
#ifndef SCRAMBLER_KEY
#define SCRAMBLER_KEY "x9vnGkw0FGJcOhYbAqlBbVSgO8glJV16WsRO6bzoTd15umaIkHqWRuCHyWHJrlv2"
#endif

namespace core::io {

CryptControl::CryptControl(bool is_active, std::string_view pass)
    : is_active_(is_active), key_(Encoded(pass.empty() ? SCRAMBLER_KEY : pass, Encoding::Utf16)) {}

CryptControl::CryptControl(bool is_active, std::span<const std::uint8_t> key)
    : is_active_(is_active), key_(key.begin(), key.end()) {
    if (key.empty()) throw engine::ArgumentError("a scrambler needs a key");
}

CryptControl CryptControl::CreateCryptoInstance() const {
    CryptControl instance = *this;
    instance.Reset();
    return instance;
}

void CryptControl::Crypt(std::span<char> bytes) {
    if (!is_active_) return;
    for (char& byte : bytes) {
        byte = char(byte ^ key_[offset_]);
        // The last byte of the key has never been used, and every file depends on it.
        if (++offset_ >= key_.size() - 1) offset_ = 0;
    }
}

} // namespace core::io

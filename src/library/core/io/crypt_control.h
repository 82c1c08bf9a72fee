// Scrambles bytes with a repeating key. It keeps curious eyes out of the files on the device, not attackers.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace core::io {

// Its place in the key is kept between calls: a file may be scrambled piece by piece. Each file takes an instance of
// its own.
class CryptControl {
public:
    // An inactive one leaves all bytes as they are. An empty text stands for the built-in key.
    explicit CryptControl(bool is_active, std::string_view pass = "");
    // With the bytes of the key as they are. Throws `ArgumentError` when there are none.
    CryptControl(bool is_active, std::span<const std::uint8_t> key);

    bool IsActive() const { return is_active_; }
    // Back to the beginning of the key.
    void Reset() { offset_ = 0; }
    // With the same key, at its beginning.
    CryptControl CreateCryptoInstance() const;

    // In place; a second time from the same offset brings the bytes back.
    void Crypt(std::span<char> bytes);

private:
    bool is_active_;
    std::string key_;
    std::size_t offset_ = 0;
};

} // namespace core::io

// Scrambles bytes with a repeating key. It keeps curious eyes out of the files on the device, not attackers.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace core::io {

// Its position in the key is kept between calls, so that a file can be scrambled piece by piece. Each file needs an
// instance of its own.
class CryptControl {
public:
    // An inactive one leaves all bytes as they are. An empty text stands for the built-in key.
    explicit CryptControl(bool is_active, std::string_view pass = "");
    // With the bytes of the key as they are. Throws `ArgumentError` when there are none.
    CryptControl(bool is_active, std::span<const std::uint8_t> key);

    bool IsActive() const { return is_active_; }
    // Back to the beginning of the key.
    void Reset() { offset_ = 0; }
    // A new instance with the same key, at the key's beginning.
    CryptControl CreateCryptoInstance() const;

    // Scrambles the bytes in place. Scrambling them again from the same position in the key restores them.
    void Crypt(std::span<char> bytes);

private:
    bool is_active_;
    std::string key_;
    std::size_t offset_ = 0;
};

} // namespace core::io

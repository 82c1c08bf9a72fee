// The two secrets of the client: the key that scrambles its queue, and the one that signs what it sends.
#pragma once

#include "library/core/io/crypt_control.h"

namespace ulvo {

struct UMDSettings;

// Thread-safe.
class UMDCrypt {
public:
    // Throws `ArgumentError` when one of the two is missing, or the secret is no Base64.
    explicit UMDCrypt(const UMDSettings& settings);

    // Scrambles the bytes in place, always from the beginning of the key. Scrambling them again restores them.
    void Crypt(std::span<char> bytes) const { scrambler_.CreateCryptoInstance().Crypt(bytes); }
    std::string Crypted(std::string text) const;
    bool IsXmlCrypted(std::string_view text) const { return text.starts_with(Crypted("<?xml")); }
    bool IsJSonCrypted(std::string_view text) const { return text.starts_with(Crypted("[")); }

    // The MD5 digest of all texts and the secret, joined without separators.
    std::string Sign(std::initializer_list<std::string_view> texts) const;
    // The MD5 digest as 32 lower-case hexadecimal digits.
    static std::string CryptMd5(std::string_view text);

private:
    std::string GetSecret() const;

    core::io::CryptControl scrambler_;
    // The secret is never kept whole.
    std::vector<std::string> secret_parts_;
};

} // namespace ulvo

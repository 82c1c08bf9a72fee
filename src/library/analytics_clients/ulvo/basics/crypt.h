// The two secrets of the client: the key that scrambles its queue, and the one that signs what it sends.
#pragma once

#include "library/core/io/crypt_control.h"

namespace ulvo {

struct UMDSettings;

// From any thread.
class UMDCrypt {
public:
    // Throws `ArgumentError` when one of the two is missing, or the secret is no Base64.
    explicit UMDCrypt(const UMDSettings& settings);

    // Always from the beginning of the key. A second time brings the bytes back.
    void Crypt(std::span<char> bytes) const { scrambler_.CreateCryptoInstance().Crypt(bytes); }
    std::string Crypted(std::string text) const;
    bool IsXmlCrypted(std::string_view text) const { return text.starts_with(Crypted("<?xml")); }
    bool IsJSonCrypted(std::string_view text) const { return text.starts_with(Crypted("[")); }

    // The digest of the texts and the secret, with nothing between them.
    std::string Sign(std::initializer_list<std::string_view> texts) const;
    // 32 lower-case digits.
    static std::string CryptMd5(std::string_view text);

private:
    std::string GetSecret() const;

    core::io::CryptControl scrambler_;
    // The secret is never kept whole.
    std::vector<std::string> secret_parts_;
};

} // namespace ulvo

/*
 * Scrambles texts with the queue key and signs texts with the signing secret, both joined from the
 * parts in the settings. Missing keys are refused on construction, before anything is saved or
 * signed.
 */
#include "library/analytics_clients/ulvo/basics/crypt.h"

#include "engine/base/base64.h"
#include "engine/base/text.h"
#include "library/analytics_clients/ulvo/basics/config.h"
#include "library/core/io/hash_utils.h"

namespace ulvo {

static core::io::CryptControl ScramblerOf(const UMDSettings& settings) {
    const std::string key = engine::Joined(settings.queue_key, "");
    if (key.empty()) throw engine::ArgumentError("UlVOClient has no queue key");
    return {true, std::span(reinterpret_cast<const std::uint8_t*>(key.data()), key.size())};
}

UMDCrypt::UMDCrypt(const UMDSettings& settings)
    : scrambler_(ScramblerOf(settings)), secret_parts_(settings.signing_secret) {
    // `GetSecret` returns an empty text for bad Base64 as well as for no parts, so this one test
    // covers both.
    if (GetSecret().empty()) throw engine::ArgumentError("UlVOClient has no signing secret in Base64");
}

// `text` is the method's own copy, which `Crypt` changes in place.
std::string UMDCrypt::Crypted(std::string text) const {
    Crypt(text);
    return text;
}

// The digest covers the texts in the given order with the secret after them, so changing the order
// changes the signature.
std::string UMDCrypt::Sign(std::initializer_list<std::string_view> texts) const {
    std::string all;
    for (const std::string_view text : texts) all += text;
    return CryptMd5(all + GetSecret());
}

std::string UMDCrypt::CryptMd5(std::string_view text) {
    return core::io::HexDigest(core::io::Digest::Md5, text, core::io::Letters::Lower);
}

std::string UMDCrypt::GetSecret() const { return engine::FromBase64(engine::Joined(secret_parts_, "")).value_or(""); }

} // namespace ulvo

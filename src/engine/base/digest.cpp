/*
 * Computes MD5, SHA-256 and SHA-512 through OpenSSL's low-level functions. The public functions
 * differ only in the length and the three steps that they pass to one template.
 */
#include "engine/base/digest.h"

#include <openssl/md5.h>
#include <openssl/sha.h>

// The newer functions first set up all of OpenSSL's algorithms, which costs every start two megabytes.
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wdeprecated-declarations"

namespace engine {

// `State` is deduced from the three functions, which must belong to the same algorithm. `length`
// has to be the size that `end` writes, 32 bytes for SHA-256, as `end` is not told how large the
// string is.
template <class State>
static std::string Digest(std::string_view bytes, std::size_t length, int (*begin)(State*),
                          int (*add)(State*, const void*, std::size_t), int (*end)(unsigned char*, State*)) {
    State state;
    begin(&state);
    add(&state, bytes.data(), bytes.size());
    std::string digest(length, '\0');
    end(reinterpret_cast<unsigned char*>(digest.data()), &state);
    return digest;
}

std::string Md5(std::string_view bytes) { return Digest(bytes, MD5_DIGEST_LENGTH, MD5_Init, MD5_Update, MD5_Final); }

std::string Sha256(std::string_view bytes) {
    return Digest(bytes, SHA256_DIGEST_LENGTH, SHA256_Init, SHA256_Update, SHA256_Final);
}

std::string Sha512(std::string_view bytes) {
    return Digest(bytes, SHA512_DIGEST_LENGTH, SHA512_Init, SHA512_Update, SHA512_Final);
}

} // namespace engine

#pragma clang diagnostic pop

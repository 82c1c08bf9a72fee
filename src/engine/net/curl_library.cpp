/*
 * Loads libcurl at run time and shares one table of its functions. The first call of Curl opens
 * the library and looks the functions up; CurlTrouble makes the same call and turns a failure into
 * text.
 */
#include "engine/net/curl_library.h"

#include <dlfcn.h>

#include "engine/base/errors.h"

namespace engine::net {

void* CurlLibrary::Open() {
    void* const library = dlopen("libcurl.so.4", RTLD_LAZY);
    return library ? library : throw StateError(dlerror());
}

void* CurlLibrary::Find(const char* name) const {
    void* const function = dlsym(library_, name);
    return function ? function : throw StateError(std::string("libcurl has no ") + name);
}

const CurlLibrary& Curl() {
    // When the constructor throws, the static stays unmade, and the next call tries again.
    static const CurlLibrary curl;
    return curl;
}

std::optional<std::string> CurlTrouble() {
    try {
        Curl();
        return std::nullopt;
    } catch (const StateError& error) {
        return error.what();
    }
}

} // namespace engine::net

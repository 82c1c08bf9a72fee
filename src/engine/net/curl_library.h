// libcurl, loaded when it is first asked for. It brings thirty other libraries with it, which would cost every start
// time and memory, also one that never uses the network.
#pragma once

#include <curl/curl.h>

#include <optional>
#include <string>

namespace engine::net {

class CurlLibrary {
    // Both throw `StateError` when it is not installed.
    static void* Open();
    void* Find(const char* name) const;

    void* library_ = Open();

public:
    CurlLibrary() { global_init(CURL_GLOBAL_ALL); }

#define CURL_FUNCTION(name) decltype(&curl_##name) name = reinterpret_cast<decltype(&curl_##name)>(Find("curl_" #name))
    CURL_FUNCTION(easy_cleanup);
    CURL_FUNCTION(easy_getinfo);
    CURL_FUNCTION(easy_init);
    CURL_FUNCTION(easy_reset);
    CURL_FUNCTION(easy_setopt);
    CURL_FUNCTION(easy_strerror);
    CURL_FUNCTION(global_init);
    CURL_FUNCTION(multi_add_handle);
    CURL_FUNCTION(multi_cleanup);
    CURL_FUNCTION(multi_info_read);
    CURL_FUNCTION(multi_init);
    CURL_FUNCTION(multi_perform);
    CURL_FUNCTION(multi_poll);
    CURL_FUNCTION(multi_remove_handle);
    CURL_FUNCTION(multi_wakeup);
    CURL_FUNCTION(slist_append);
    CURL_FUNCTION(slist_free_all);
#undef CURL_FUNCTION
};

const CurlLibrary& Curl();
// Why it can't be loaded; nothing when it can.
std::optional<std::string> CurlTrouble();

} // namespace engine::net

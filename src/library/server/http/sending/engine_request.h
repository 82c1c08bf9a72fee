// One attempt: a single web request of the engine, watched by our own time-outs, or a look into the cache.
#pragma once

#include "library/server/http/sending/cache.h"
#include "library/server/http/sending/request.h"

namespace engine::assets {
class Assets;
}

namespace server::http {

// Makes attempts. Every member may be left empty.
struct EngineHttpRequestFactory {
    // Without a network an attempt fails at once, unless it reads a local file.
    std::function<bool()> is_network;
    std::shared_ptr<CacheControl> cache;
    ResponseFactory response_factory;
    // Opens the bundles that were downloaded.
    engine::assets::Assets* assets = nullptr;

    std::shared_ptr<IHttpRequest> Create(HttpRequestParameters parameters) const;
};

} // namespace server::http

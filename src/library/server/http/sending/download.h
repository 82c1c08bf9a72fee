// Builds the engine's web request for a kind of content, and makes that content of the answer.
#pragma once

#include "engine/assets/assets.h"
#include "engine/net/web_request.h"
#include "library/server/http/messages/response.h"

namespace server::http {

engine::net::Request CreateEngineRequest(const HttpRequestParameters& parameters);

// None unless a bundle is asked for, by its hash or version, that an earlier download has brought.
std::optional<ResponseData> TakeKeptBundle(const HttpRequestParameters& parameters, engine::assets::Assets* assets);

// The object of a texture is a `std::shared_ptr<graphics::Texture>`, that of a bundle a
// `std::shared_ptr<assets::Bundle>`. Content that is not what it should be turns the response into a failure.
ResponseData TakeContent(const HttpRequestParameters& parameters, engine::net::Response& response,
                         engine::assets::Assets* assets);

} // namespace server::http

// Addresses, and the forms that travel in them.
#pragma once

#include "library/server/http/messages/request_data.h"

namespace server::http {

// "name=some+value&other=1"
std::string FormEncoded(const Fields& parameters);
std::string FormDecoded(std::string_view text);

// A short name for a request that has none: the path behind the host, its last part when a query follows, or the host.
std::string GetProtocolIfExist(std::string_view url);
// The last part of the path; only eight letters of it unless a query follows.
std::string RequestTypeFromUrl(std::string_view url);

} // namespace server::http

/*
 * Builds and logs the message for an answer that could not be converted, passing both the answer
 * and the words of the exception through `Masked`; the request must have its response by then,
 * since the message quotes it.
 */
#include "library/server/http/sending/data_sources.h"

#include "library/server/http/messages/secrets.h"

namespace server::http {

std::string detail::LogFailedConversion(const IHttpRequest& request, const std::type_info& wanted) {
    const std::string failure = "Request thrown exception when convert to(" + engine::NameOf(wanted) + ") from(" +
                                Masked(request.Response()->AsString()) +
                                "): " + Masked(engine::Describe(std::current_exception()));
    core::logging::StaticLogger::Log(core::logging::TypeLog::Exception, "ResultRequestDataSource",
                                     request.GetRequestType(), failure);
    return failure;
}

} // namespace server::http

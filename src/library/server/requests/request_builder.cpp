#include "library/server/requests/request_builder.h"

#include "library/server/requests/request_provider.h"

namespace server::requests {

RlvRequestBuilder& RlvRequestBuilder::RepeatWhileServerInnerCode(std::vector<int> exclude_codes,
                                                                 std::vector<std::pair<int, int>> exclude_ranges,
                                                                 int repeats) {
    for_answers_.ExcludeResponseCodes = std::move(exclude_codes);
    for_answers_.ExcludeResponseCodesRanges = std::move(exclude_ranges);
    return Set(for_answers_.RepeatWhileServerResponseCode, repeats);
}

std::shared_ptr<http::IHttpRequest> RlvRequestBuilder::Build() {
    return provider_.CreateRequest(
        {protocol_, std::exchange(Parameters, {}), std::exchange(for_answers_, {}), std::exchange(Cache, {})});
}

std::shared_ptr<http::IHttpRequest> RlvRequestBuilder::RunRequest() {
    const auto request = Build();
    request->Send();
    return request;
}

} // namespace server::requests

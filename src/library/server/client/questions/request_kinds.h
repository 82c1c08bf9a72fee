// Requests that are made from their name alone. None of them needs the session.
#pragma once

#include "library/server/requests/request_builder.h"

namespace server {

class IRlvManager;
class RequestParamsBuilder;

class RlvRequestProvider {
public:
    explicit RlvRequestProvider(IRlvManager& client) : client_(client) {}

    // Throws `ArgumentError` for a kind that takes more than its name. No kind has a use for parameters so far.
    requests::RlvRequestBuilder CreateRequestBuilder(requests::RlvTypeRequest kind,
                                                     const engine::Dictionary& parameters = {}) const;
    RequestParamsBuilder CreateRequestParamsBuilder(requests::RlvTypeRequest kind) const;
    std::shared_ptr<http::IHttpRequest> Run(requests::RlvTypeRequest kind) const {
        return CreateRequestBuilder(kind).RunRequest();
    }

private:
    IRlvManager& client_;
};

class RequestParamsBuilder {
public:
    RequestParamsBuilder(RlvRequestProvider provider, requests::RlvTypeRequest kind)
        : provider_(provider), kind_(kind) {}

    RequestParamsBuilder& AddParameter(std::string_view key, engine::Value value);
    RequestParamsBuilder& AddParameters(const engine::Dictionary& parameters);
    requests::RlvRequestBuilder Build() const { return provider_.CreateRequestBuilder(kind_, parameters_); }

private:
    RlvRequestProvider provider_;
    requests::RlvTypeRequest kind_;
    engine::Dictionary parameters_;
};

} // namespace server

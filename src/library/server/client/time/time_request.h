// Asking the backend for the time, which is also how the client finds out whether it is there.
#pragma once

#include "library/server/requests/protocols.h"

namespace server {

struct TimeRequestModel final : http::EmptyRequestModel {
    TimeRequestModel() : EmptyRequestModel(requests::RlvProtocols::Time, http::form_content, "GET") {}
};

struct TimeResponseModel {
    // In Unix seconds.
    std::int64_t server_time = 0;
    static void Describe(auto& type) { type.Field("server_time", &TimeResponseModel::server_time); }
};

inline requests::RlvProtocol TimeProtocol() {
    return requests::RlvProtocols::CreateAnswerModelProtocol<TimeResponseModel>(std::make_shared<TimeRequestModel>(),
                                                                                requests::SignIn::NotRequired);
}

} // namespace server

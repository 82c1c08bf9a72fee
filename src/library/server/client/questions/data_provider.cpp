/*
 * Sets up each question with a factory that makes its request. Only the question about updates has
 * a reader of its own, which adds the running version to the answer.
 */
#include "library/server/client/questions/data_provider.h"

#include "library/server/client/manager.h"
#include "library/server/client/questions/request_kinds.h"

namespace server {

using requests::RlvTypeRequest;

// Every call makes a new request builder, so a question can be asked again. The client is held by
// reference and must outlive the factory.
static RlvDataProvider::Question::Factory Asking(IRlvManager& client, RlvTypeRequest kind) {
    return [&client, kind] { return RlvRequestProvider(client).CreateRequestBuilder(kind); };
}

// Empty if the answer cannot be read. With 120 running and 125 live, the result reports a new
// version.
static std::optional<ApplicationUpdates> ReadUpdates(IRlvManager& client, const http::HttpResponse& response) {
    const auto answer = response.GetAs<ApplicationUpdatesResponseModel>();
    if (!answer) return std::nullopt;
    return ApplicationUpdates{*answer, client.Parameters().GetAppVersionCode()};
}

RlvDataProvider::RlvDataProvider(IRlvManager& client)
    : ask{Question(Asking(client, RlvTypeRequest::server_variables)), Question(Asking(client, RlvTypeRequest::store)),
          RequestDataProvider<ApplicationUpdates>(Asking(client, RlvTypeRequest::application_updates),
                                                  std::bind_front(ReadUpdates, std::ref(client)))},
      offers(Asking(client, RlvTypeRequest::get_typed_store_offers)),
      payable(Asking(client, RlvTypeRequest::payable)),
      game_events(Asking(client, RlvTypeRequest::get_typed_ingame_events)) {}

} // namespace server

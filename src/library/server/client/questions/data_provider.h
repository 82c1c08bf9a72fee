// Questions that anybody may put to the backend: `Send` one, wait for it as for any source, and read its data.
#pragma once

#include "library/server/client/questions/application_updates.h"
#include "library/server/client/questions/runners.h"

namespace server {

class IRlvManager;

class RlvDataProvider {
public:
    using Question = RequestDataProvider<engine::Dictionary>;
    // Questions about the application as a whole.
    struct AskRequest {
        Question server_variables, store;
        RequestDataProvider<ApplicationUpdates> application_updates;
    };

    explicit RlvDataProvider(IRlvManager& client);

    AskRequest ask;
    Question offers, payable, game_events;
};

} // namespace server

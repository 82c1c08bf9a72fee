// The two ways in which requests for configs reach a server.
#pragma once

#include "library/remote_configs/loading/config_server.h"

namespace server {
class IRlvManager;
}

namespace remote_configs {

std::shared_ptr<IConfigServer> RequestsThroughClient(std::shared_ptr<server::IRlvManager> client,
                                                     std::shared_ptr<const GeneralConfigParameters> parameters);
// For base configs alone: before there is a client, or from another server than the client's.
std::shared_ptr<IConfigServer> PlainRequests(std::string url, std::string device_id, std::string app_version);

} // namespace remote_configs

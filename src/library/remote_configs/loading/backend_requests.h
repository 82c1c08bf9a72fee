// The two ways in which requests for configs reach a server.
#pragma once

#include "library/remote_configs/loading/config_server.h"

namespace server {
class IRlvManager;
}

namespace remote_configs {

std::shared_ptr<IConfigServer> RequestsThroughClient(std::shared_ptr<server::IRlvManager> client,
                                                     std::shared_ptr<const GeneralConfigParameters> parameters);
// Plain HTTP requests, for base configs only. They work before there is a client, and with other servers than the
// client's.
std::shared_ptr<IConfigServer> PlainRequests(std::string url, std::string device_id, std::string app_version);

} // namespace remote_configs

#include "library/server/client/sign_in/auth_data.h"

#include "library/core/serialize/json.h"

namespace server {

std::string NetworksData::ToString() const { return core::serialize::EngineJsonConverter::ToJson(*this); }

} // namespace server

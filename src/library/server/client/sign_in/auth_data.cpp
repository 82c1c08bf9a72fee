#include "library/server/client/sign_in/auth_data.h"

#include "library/core/serialize/json.h"

namespace server {

std::string NetworksData::ToString() const { return core::serialize::EngineJsonConverter::ToJson(*this); }

bool IsUsableSid(std::string_view sid) {
    return !sid.empty() && std::ranges::none_of(sid, [](unsigned char letter) { return std::iscntrl(letter); });
}

} // namespace server

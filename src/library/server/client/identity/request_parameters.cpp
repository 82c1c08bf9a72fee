#include "library/server/client/identity/request_parameters.h"

#include "engine/base/text.h"
#include "library/server/client/identity/user_info.h"

namespace server {

std::string RequestParameters::GetDeviceUid() const { return user_info_.GetDeviceUid(); }

std::string RequestParameters::GetEmailLogin() const { return engine::Lowered(credentials_.email_login.Get()); }

std::optional<bool> RequestParameters::IsFirstAuthorize() const {
    const auto& setting = config_.is_first_authorize;
    return setting.HasValue() ? std::optional(setting.Value()) : std::nullopt;
}

} // namespace server

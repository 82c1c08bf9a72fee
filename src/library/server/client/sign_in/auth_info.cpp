#include "library/server/client/sign_in/auth_info.h"

#include "engine/base/version.h"
#include "library/server/client/storage.h"

namespace server {

AuthInfo::AuthInfo(core::io::IDataStorage& storage)
    : sid_(storage, SaveKeys::auth_sid),
      link_info_(storage, SaveKeys::auth_link_info),
      recommended_version_(storage, SaveKeys::recommended_version),
      current_version_(storage, SaveKeys::current_version),
      error_(storage, SaveKeys::auth_error),
      last_time_(storage, SaveKeys::auth_last_time) {}

std::optional<NetworksData> AuthInfo::LinkInfo() const {
    return core::serialize::EngineJsonConverter::TryFromJson<NetworksData>(link_info_.Value());
}

TypeAuthError AuthInfo::GetError() const {
    for (const auto& [name, number] : engine::EnumerationOf<TypeAuthError>().Values())
        if (engine::EqualIgnoringCase(name, error_.Value())) return TypeAuthError(number);
    return TypeAuthError::None;
}

void AuthInfo::TakeFrom(const AuthData& data, const std::string& app_version) {
    if (!data.is_authorized && data.error == TypeAuthError::None) return;
    error_.SetValue(engine::ToText(data.error));
    is_current_session_ = true;
    if (!data.is_authorized) return;
    sid_.SetValue(data.sid);
    current_version_.SetValue(app_version);
    is_valid_data_ = true;
    recommended_version_.SetValue(data.recommended_version);
    last_time_.SetValue(engine::Clock::UtcNow().Ticks());
    if (data.link_auth_networks) link_info_.SetValue(data.link_auth_networks->ToString());
}

bool AuthInfo::Validate(const std::string& app_version, std::int32_t life_time_in_seconds) {
    if (IsAuthorized() && !IsUsableSid(Sid())) ClearLifeTimeCache();

    const double age = (engine::Clock::UtcNow() - LastTime()).TotalSeconds();
    const bool is_young = life_time_in_seconds < 0 || (life_time_in_seconds > 0 && age <= life_time_in_seconds);
    is_valid_data_ = is_young && !CurrentVersion().empty() && CurrentVersion() == app_version;

    const auto running = engine::Version::Parse(app_version),
               recommended = engine::Version::Parse(GetRecommendedVersion());
    if (running && recommended && *running >= *recommended) recommended_version_.SetValue("");
    return is_valid_data_;
}

void AuthInfo::ClearLifeTimeCache() {
    ClearSid();
    recommended_version_.SetValue("");
    current_version_.SetValue("");
    last_time_.SetValue(0);
    is_valid_data_ = is_current_session_ = false;
}

void AuthInfo::ClearCache() {
    ClearLifeTimeCache();
    link_info_.SetValue("");
}

} // namespace server

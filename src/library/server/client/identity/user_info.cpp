#include "library/server/client/identity/user_info.h"

#include "engine/device/device.h"
#include "library/core/io/hash_utils.h"
#include "library/server/client/sign_in/auth_data.h"
#include "library/server/client/storage.h"
#include "library/server/http/messages/secrets.h"

namespace server {

using core::logging::IsTrace;

RlvUserInfo::RlvUserInfo(core::io::IDataStorage& storage, core::logging::ILogging& logger)
    : storage_(storage), logger_(logger) {
    GetUserDataToken();
}

std::string RlvUserInfo::GetUserDataToken() const {
    std::string token = storage_.Load(SaveKeys::user_data_token);
    if (token.empty()) {
        token = core::io::HashUtils::GenerateGuid(engine::device::UniqueId());
        storage_.Save(SaveKeys::user_data_token, token);
    }
    return token;
}

std::string RlvUserInfo::GetGlobalUserId() const { return storage_.Load(SaveKeys::global_user_id); }
std::string RlvUserInfo::GetProfileUid() const { return storage_.Load(SaveKeys::user_profile_uid); }
std::string RlvUserInfo::GetDeviceUid() const { return storage_.Load(SaveKeys::device_uid); }
std::string RlvUserInfo::GetEmail() const { return storage_.Load(SaveKeys::user_email); }

void RlvUserInfo::SetUserDataToken(std::string_view token) { storage_.Save(SaveKeys::user_data_token, token); }
void RlvUserInfo::SetGlobalUserId(std::string_view id) { storage_.Save(SaveKeys::global_user_id, id); }
void RlvUserInfo::SetProfileUid(std::string_view uid) { storage_.Save(SaveKeys::user_profile_uid, uid); }
void RlvUserInfo::SetDeviceUid(std::string_view uid) { storage_.Save(SaveKeys::device_uid, uid); }
void RlvUserInfo::SetEmail(std::string_view address) { storage_.Save(SaveKeys::user_email, address); }

void RlvUserInfo::TakeFrom(const AuthData& data) {
    if (!data.is_authorized) return;
    const auto take = [this](std::string_view name, const std::string& key, const std::optional<std::string>& value) {
        if (!value || *value == storage_.Load(key)) return false;
        storage_.Save(key, *value);
        IsTrace(&logger_, this)
            .LogFormat("{0}({1})", name, key == SaveKeys::user_email ? http::MaskedValue(*value) : *value);
        return true;
    };
    const UserInfoChanges changes{
        .IsChangeGlobalUserId = take("GlobalUserId", SaveKeys::global_user_id, data.user_id),
        .IsChangeProfileUid = take("ProfileUid", SaveKeys::user_profile_uid, data.profile_uid),
        .IsChangeDeviceUid = take("DeviceUid", SaveKeys::device_uid, data.device_uid),
        .IsChangeEmail = take("Email", SaveKeys::user_email, data.email)};
    storage_.Save(SaveKeys::session_of_user, data.sid);
    if (changes != UserInfoChanges()) Changed.RaiseToEach(changes);
}

bool RlvUserInfo::AreOfSession(const std::string& sid) const {
    return !GetGlobalUserId().empty() && storage_.Load(SaveKeys::session_of_user) == sid;
}

void RlvUserInfo::ClearAll() {
    for (const char* const key : {SaveKeys::user_data_token, SaveKeys::global_user_id, SaveKeys::user_profile_uid,
                                  SaveKeys::device_uid, SaveKeys::user_email})
        storage_.Save(key, "");
    IsTrace(&logger_, this).Log("ClearAll");
    Changed.RaiseToEach(UserInfoChanges::All());
}

} // namespace server

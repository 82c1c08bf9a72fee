/*
 * Connects the client to the parameters that the modules share. Before the build, `OnInitModule`
 * copies the shared values into the builder. Afterwards `OnPostInitModule` publishes the player's
 * ids and opens both directions: changes of the user go out through `Publish`, and changes of
 * shared parameters come in through `Follow`.
 */
#include "library/server/client/module/controller.h"

namespace server {

using namespace core::modules;

// Empty when the value cannot be read as a list of texts. `Follow` ignores such a value, while
// `OnInitModule` throws.
static std::optional<std::vector<std::string>> ToTokens(const Value& value) {
    return detail::FromShared<std::vector<std::string>>(value);
}

static void Follow(IRlvManager& client, std::string_view key, const Value& value) {
    RequestParameters& parameters = client.Parameters();
    if (key == keys::sharing_device_ids.name) {
        if (const auto tokens = ToTokens(value)) parameters.SetDeviceTokens(*tokens);
        return;
    }
    // Null when the value holds another type, so an id that is no text is ignored.
    const std::string* const id = value.If<std::string>();
    if (id && key == keys::appsflyer_id.name) parameters.SetAppsFlyerId(*id);
    // The comparison must come before the setter, or the ids would always be equal. With "a"
    // stored, another "a" does nothing, while "b" is stored first and then `UpdateSid` is called,
    // so the new id is in place by then. A new AppsFlyer id is only stored.
    if (id && key == keys::adjust_id.name && *id != parameters.GetAdjustId()) {
        parameters.SetAdjustId(*id);
        client.AuthorizeService().UpdateSid();
    }
}

std::vector<ParameterInfo> RlvClientController::GetDependenciesParameters() const {
    constexpr auto optional = TypeParameter::Optional;
    return {{keys::application_version, optional},
            {keys::server_platform, optional},
            keys::static_device_id,
            {keys::application_version_code, optional},
            {keys::sharing_device_ids, optional},
            {keys::appsflyer_id, optional},
            {keys::adjust_id, optional}};
}

std::vector<ParameterKey> RlvClientController::GetAvailableParameters() const {
    return {keys::rlv_device_uid, keys::rlv_user_id};
}

void RlvClientController::OnInitModule(RlvClientBuilder& builder) {
    const DynamicParametersObserver& shared = Observer();
    const Value tokens = shared.GetParameterObject(keys::sharing_device_ids);
    // The list is optional, so null passes. Any other value must convert, and this is checked
    // before the builder is touched.
    if (!tokens.IsNull() && !ToTokens(tokens)) throw engine::CastError("sharing_device_ids is no list of texts");

    // The url also serves as the fallback for the domain. If it is empty, the setter leaves the
    // address from the config standing.
    const std::string url = shared.GetParameter(keys::server_url);
    builder.SetServerUrl(url)
        .SetAppServerDomainName(shared.GetParameter(keys::rlv_server_domain, url))
        .Parameters()
        .SetDeviceId(shared.GetParameter(keys::static_device_id))
        .SetDeviceTokens(shared.GetParameter(keys::sharing_device_ids))
        .SetAppVersion(shared.GetParameter(keys::application_version))
        .SetAppVersionCode(shared.GetParameter(keys::application_version_code))
        .SetPlatform(shared.GetParameter(keys::server_platform))
        .SetAppsFlyerId(shared.GetParameter(keys::appsflyer_id))
        .SetAdjustId(shared.GetParameter(keys::adjust_id));
}

void RlvClientController::OnPostInitModule(IRlvManager& client) {
    RlvUserInfo& user = client.UserInfo();
    // The ids may already be known by now, and no `Changed` would announce them to the
    // subscription made below, so the current state is published once in full.
    Publish(user, UserInfoChanges::All());
    subscriptions_ += user.Changed.Subscribe([this, &user](const UserInfoChanges& changes) { Publish(user, changes); });
    // Both handlers hold the client's objects by reference, so the client must outlive these
    // subscriptions. `Follow` reacts only to ids of the device, so what `Publish` writes does not
    // come back as a change.
    subscriptions_ += Observer().AddListener(
        [&client](TypeAction, const std::string& key, const Value& value) { Follow(client, key, value); });
}

void RlvClientController::Publish(const RlvUserInfo& user, const UserInfoChanges& changes) {
    const auto publish = [this](const SharedKey<std::string>& key, std::string value) {
        // An empty id is not written, so a value published earlier stays among the shared
        // parameters when the id is cleared.
        if (!value.empty()) Observer().SetParameter(key, std::move(value));
    };
    if (changes.IsChangeDeviceUid) publish(keys::rlv_device_uid, user.GetDeviceUid());
    if (changes.IsChangeGlobalUserId) publish(keys::rlv_user_id, user.GetGlobalUserId());
    if (changes.IsChangeEmail) publish(keys::rlv_email, user.GetEmail());
}

} // namespace server

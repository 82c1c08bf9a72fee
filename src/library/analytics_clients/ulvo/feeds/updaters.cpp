#include "library/analytics_clients/ulvo/feeds/updaters.h"

#include "engine/base/text.h"
#include "engine/data/json.h"
#include "library/analytics_clients/ulvo/basics/debug_logger.h"
#include "library/analytics_clients/ulvo/basics/system_info.h"
#include "library/analytics_clients/ulvo/basics/tools.h"
#include "library/server/http/messages/secrets.h"

namespace ulvo {

using core::serialize::CommonSerializer;
using engine::EqualIgnoringCase;
using server::http::MaskedValue;

void EmailUpdater::SendEmail(const std::string& email,
                             const std::function<void(const std::string&)>& update_as_attribute) {
    if (EqualIgnoringCase(email, storage_.GetString(UMDConstant::EmailSaveKey)))
        return DebugLogger::LogWarning("No updates from previous email ('" + MaskedValue(email) + "')");
    core::tasks::InvokeSafe(update_as_attribute, email);
    host_.StartRoutine(sender_.SendEmailAsync(email, [this, email] {
        DebugLogger::Debug("Email updated successfully to '" + MaskedValue(email) + "'");
        storage_.SaveString(UMDConstant::EmailSaveKey, email);
    }));
}

bool TokensInfo::IsDifferent(const TokensInfo& stored) const {
    constexpr std::uint32_t week = 7 * 24 * 60 * 60;
    return !EqualIgnoringCase(token, stored.token) || !EqualIgnoringCase(user_id, stored.user_id) ||
           !EqualIgnoringCase(locale, stored.locale) || timezone != stored.timezone ||
           last_token_update_timestamp - stored.last_token_update_timestamp >= week;
}

engine::Routine PushTokenUpdater::Update(std::string token) {
    co_await AwaitText(options_.sharing_device_id);
    const TokensInfo current{token, options_.sharing_device_id, SystemInfoUtils::Locale(), SystemInfoUtils::Timezone(),
                             UMDTools::SecondsFromUnixEra()};
    auto stored = CommonSerializer::DeserializeByType<TokensInfo>(storage_.GetString(UMDConstant::TokensSaveKey));
    if (!current.IsDifferent(stored)) {
        stored.token = MaskedValue(stored.token);
        DebugLogger::Debug("No updates from previous tokens:\n" +
                           engine::WriteJson(engine::ToValue(stored), {.indent = 4}));
        co_return;
    }
    co_await sender_.SendPushTokenAsync(token, [&] {
        DebugLogger::Debug("Push token updated successfully to '" + MaskedValue(token) + "'");
        storage_.SaveString(UMDConstant::TokensSaveKey, CommonSerializer::SerializeByType(current));
    });
}

} // namespace ulvo

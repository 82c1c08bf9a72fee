// Keep the collector informed of the player's e-mail address and push token, and send each only when it has changed.
// The values that the collector has confirmed are saved; they are compared ignoring case.
#pragma once

#include "library/analytics_clients/ulvo/basics/update_manager.h"
#include "library/analytics_clients/ulvo/feeds/contact_sender.h"

namespace ulvo {

class EmailUpdater {
public:
    static constexpr const char* EmailParameterName = "email";

    EmailUpdater(ContactSender& sender, UMDStorage& storage, UMDUpdateManager& host)
        : sender_(sender), storage_(storage), host_(host) {}

    // If the address has changed, `update_as_attribute` is called at once.
    void SendEmail(const std::string& email, const std::function<void(const std::string&)>& update_as_attribute = {});

private:
    ContactSender& sender_;
    UMDStorage& storage_;
    UMDUpdateManager& host_;
};

struct TokensInfo {
    std::string token, user_id, locale;
    std::int32_t timezone = 0;
    // In seconds since 1970.
    std::uint32_t last_token_update_timestamp = 0;

    // Whether the token must be sent again: when anything has changed, and also when `stored` is a week old or from the
    // future.
    bool IsDifferent(const TokensInfo& stored) const;

    static void Describe(auto& type) {
        type.Field("_token", &TokensInfo::token);
        type.Field("_userId", &TokensInfo::user_id);
        type.Field("_locale", &TokensInfo::locale);
        type.Field("_timezone", &TokensInfo::timezone);
        type.Field("_lastTokenUpdateTimestamp", &TokensInfo::last_token_update_timestamp);
    }
};

class PushTokenUpdater {
public:
    PushTokenUpdater(ContactSender& sender, const UMDOptions& options, UMDStorage& storage, UMDUpdateManager& host)
        : sender_(sender), options_(options), storage_(storage), host_(host) {}

    void SendPushToken(const std::string& token) { host_.StartRoutine(Update(token)); }

private:
    engine::Routine Update(std::string token);

    ContactSender& sender_;
    const UMDOptions& options_;
    UMDStorage& storage_;
    UMDUpdateManager& host_;
};

} // namespace ulvo

#include "library/analytics_clients/ulvo/feeds/contact_sender.h"

#include <fmt/format.h>

#include "engine/base/text.h"
#include "engine/data/json.h"
#include "library/analytics_clients/ulvo/basics/debug_logger.h"
#include "library/analytics_clients/ulvo/basics/system_info.h"
#include "library/core/tasks/handlers.h"
#include "library/server/http/messages/secrets.h"
#include "library/server/http/web_client.h"

namespace ulvo {
namespace {

namespace http = server::http;
using engine::Dictionary;
using engine::Routine;

class JsonPost final : public http::IHttpRequestModel {
public:
    JsonPost(std::string path, const Dictionary& body) : path_(std::move(path)), json_(engine::WriteJson(body)) {}

    std::string Type() const override { return path_; }
    void ApplyTo(http::RequestHttpDataBuilder& builder) override {
        builder.AddRequestHeader("content-type", "application/json").AddRequestParameter("data", json_);
        builder.SetPostMethod().SetProtocol(path_);
    }

private:
    const std::string path_, json_;
};

} // namespace

Routine AwaitText(const std::string& text) {
    for (core::tasks::DelayIterator delays; text.empty(); delays.MoveNext())
        co_await engine::RealSeconds(float(delays.Current()));
}

Routine ContactSender::SendEmailAsync(std::string email, OnAccepted accepted) {
    co_await AwaitIds();
    co_await Post({"Email", UMDConstant::EmailEndPoint, email}, EmailPackage(email), std::move(accepted));
}

Routine ContactSender::SendPushTokenAsync(std::string token, OnAccepted accepted) {
    co_await AwaitIds();
    co_await Post({"Push token", UMDConstant::TokenEndPoint, token}, PushTokenPackage(token), std::move(accepted));
}

Routine ContactSender::AwaitIds() const {
    co_await AwaitText(options_.appsflyer_id);
    co_await AwaitText(options_.sharing_device_id);
}

Dictionary ContactSender::EmailPackage(const std::string& email) const {
    const std::string locale = SystemInfoUtils::Locale();
    const std::int32_t timezone = SystemInfoUtils::Timezone();
    return {{"app_id", options_.AppId()},
            {"platform", options_.PlatformId()},
            {"email", email},
            {"user_id", options_.sharing_device_id},
            {"appsflyer_id", options_.appsflyer_id},
            {"locale", locale},
            {"timezone", timezone},
            {"signature", crypt_.Sign({options_.AppId(), options_.PlatformId(), email, options_.sharing_device_id,
                                       options_.appsflyer_id, locale, engine::ToText(timezone)})}};
}

Dictionary ContactSender::PushTokenPackage(const std::string& token) const {
    const std::string locale = SystemInfoUtils::Locale();
    const std::int32_t timezone = SystemInfoUtils::Timezone();
    return {{"app_id", options_.AppId()},
            {"platform", options_.PlatformId()},
            {"push_token", token},
            {"user_id", options_.sharing_device_id},
            {"appsflyer_id", options_.appsflyer_id},
            {"device_id", options_.static_device_id},
            {"locale", locale},
            {"signature",
             crypt_.Sign({options_.AppId(), options_.PlatformId(), token, options_.sharing_device_id,
                          options_.appsflyer_id, options_.static_device_id, locale, engine::ToText(timezone)})},
            {"timezone", timezone}};
}

Routine ContactSender::Post(Contact contact, Dictionary package, OnAccepted accepted) {
    // Masks the contact in a text: an answer of the collector may quote it.
    const auto masked = [&](std::string_view text) {
        const std::string hidden = http::MaskedValue(contact.value);
        return http::Masked(hidden.empty() ? std::string(text)
                                           : engine::Replaced(std::string(text), contact.value, hidden));
    };
    DebugLogger::Debug(contact.kind + " package prepared: " + http::Masked(engine::WriteJson(package, {.indent = 4})));
    const auto request = web_.RequestManager()
                             .CreateRequestBehaviourBuilder(std::make_shared<JsonPost>(contact.path, package))
                             .RepeatWhileWebError(http::unlimited)
                             .WaitRestoreNetworkConnect()
                             .Build();
    const http::HttpResponse response = co_await request->SendAsTask();
    DebugLogger::Debug("Response is: " + masked(response.AsString()));
    if (response.IsError())
        DebugLogger::LogWarning(fmt::format("{} request error: {} (rc {})", contact.kind,
                                            masked(response.MessageError()), response.ResponseCode()));
    else
        accepted();
}

} // namespace ulvo

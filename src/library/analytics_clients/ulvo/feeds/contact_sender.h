// Sends the player's e-mail address or push token to the collector.
#pragma once

#include "engine/waiting/task.h"
#include "library/analytics_clients/ulvo/basics/crypt.h"
#include "library/analytics_clients/ulvo/basics/options.h"

namespace server::http {
class IWebClient;
}

namespace ulvo {

// Waits until the string is not empty, and checks it after ever longer pauses. The string must outlive the routine.
engine::Routine AwaitText(const std::string& text);

// A request waits for the player's ids and for a network, and is repeated until the collector answers.
class ContactSender {
public:
    using OnAccepted = std::function<void()>;
    ContactSender(server::http::IWebClient& web, const UMDOptions& options, const UMDCrypt& crypt)
        : web_(web), options_(options), crypt_(crypt) {}

    engine::Routine SendEmailAsync(std::string email, OnAccepted accepted);
    engine::Routine SendPushTokenAsync(std::string token, OnAccepted accepted);

private:
    struct Contact {
        // The contact's name in log lines.
        std::string kind;
        std::string path, value;
    };
    engine::Routine AwaitIds() const;
    engine::Dictionary EmailPackage(const std::string& email) const;
    engine::Dictionary PushTokenPackage(const std::string& token) const;
    engine::Routine Post(Contact contact, engine::Dictionary package, OnAccepted accepted);

    server::http::IWebClient& web_;
    const UMDOptions& options_;
    const UMDCrypt& crypt_;
};

} // namespace ulvo

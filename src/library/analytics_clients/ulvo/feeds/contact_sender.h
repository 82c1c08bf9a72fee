// Takes an e-mail address or a push token to the collector: the two ways in which a player can be reached.
#pragma once

#include "engine/waiting/task.h"
#include "library/analytics_clients/ulvo/basics/crypt.h"
#include "library/analytics_clients/ulvo/basics/options.h"

namespace server::http {
class IWebClient;
}

namespace ulvo {

// Until the text, which must stay where it is, is not empty. It is looked at after ever longer pauses.
engine::Routine AwaitText(const std::string& text);

// A request waits for the ids and for a network, and is repeated until the collector answers.
class ContactSender {
public:
    using OnAccepted = std::function<void()>;
    ContactSender(server::http::IWebClient& web, const UMDOptions& options, const UMDCrypt& crypt)
        : web_(web), options_(options), crypt_(crypt) {}

    engine::Routine SendEmailAsync(std::string email, OnAccepted accepted);
    engine::Routine SendPushTokenAsync(std::string token, OnAccepted accepted);

private:
    struct Contact {
        // What the log calls it.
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

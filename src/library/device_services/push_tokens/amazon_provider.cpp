/*
 * Turns the callbacks of the Amazon messaging plug-in into a task that yields a push token. The
 * callbacks put a token or an error into a locked mailbox, and the running request looks there
 * once a frame. They share ownership of the mailbox and do not refer to the provider, so a late
 * answer still has a place to go.
 */
#include <mutex>

#include "library/device_services/push_tokens/providers.h"

namespace device_services::push_tokens {

using core::logging::TypeLog;

class AmazonMessagingPushTokenProvider::Mailbox {
public:
    struct Answer {
        std::string token;
        std::optional<std::string> error;
    };
    // Keeps the first answer until it is taken, and ignores later ones.
    void Put(Answer answer) {
        const std::scoped_lock lock(lock_);
        if (!answer_) answer_ = std::move(answer);
    }
    std::optional<Answer> Take() {
        const std::scoped_lock lock(lock_);
        // A moved-from optional still counts as filled, and Put would then ignore the next answer;
        // the exchange really empties it.
        return std::exchange(answer_, {});
    }

private:
    std::mutex lock_;
    std::optional<Answer> answer_;
};

// Type 3 reads levels[2], which is Error; 0 or 5 falls outside the table and becomes Debug.
static TypeLog LevelOf(int message_type) {
    constexpr TypeLog levels[]{TypeLog::Info, TypeLog::Warning, TypeLog::Error, TypeLog::Exception};
    return message_type >= 1 && message_type <= 4 ? levels[message_type - 1] : TypeLog::Debug;
}

AmazonMessagingPushTokenProvider::AmazonMessagingPushTokenProvider(
    std::unique_ptr<engine::outside::IAmazonMessaging> plugin, bool is_debug_mode, Logger logger)
    : mailbox_(std::make_shared<Mailbox>()), plugin_(std::move(plugin)) {
    plugin_->SetCallbacks(
        {.on_push_token_obtained = [box = mailbox_](std::string token) { box->Put({.token = std::move(token)}); },
         .on_error = [box = mailbox_](std::string error) { box->Put({.error = std::move(error)}); },
         .on_log =
             [logger, sender = core::logging::LogName(this)](std::string tag, int type, std::string message) {
                 core::logging::LoggerFacade(logger.get(), LevelOf(type), sender, std::move(tag)).Log(message);
             },
         .is_debug_mode = is_debug_mode});
}

engine::Task<std::string> AmazonMessagingPushTokenProvider::GetPushTokenAsync() {
    // A finished request is replaced even if it failed, so a retry reaches the plug-in again.
    if (!request_ || request_->IsDone()) request_ = Request();
    return *request_;
}

engine::Task<std::string> AmazonMessagingPushTokenProvider::Request() {
    // Once it starts waiting, the coroutine uses this copy and no members.
    const auto mailbox = mailbox_;
    // Throws away what the plug-in has sent before this request.
    mailbox->Take();
    plugin_->GetPushToken();
    std::optional<Mailbox::Answer> answer;
    while (!(answer = mailbox->Take())) co_await engine::NextFrame();
    if (answer->error) throw engine::Error(*answer->error);
    co_return answer->token;
}

} // namespace device_services::push_tokens

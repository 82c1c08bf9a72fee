/*
 * Sends the game's requests through the network's dialog, and reads and deletes them and loads
 * photos through the Graph API. A request carries its kind as text in `data`: the sending methods
 * write it there, and `ReadMessages` sorts by it what comes back. An error that the network
 * reports for a request is logged and reaches the caller as false or as an empty `Messages`, while
 * a missing picture becomes null.
 */
#include "game/social/facebook/requests_controller.h"

#include "engine/base/numbers.h"
#include "engine/data/json.h"
#include "engine/graphics/resources/sprite.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/server/http/messages/secrets.h"

namespace social::facebook {

using game_foundation::logger::ProjectLogger;
using Method = engine::outside::IFacebookSdk::Method;

namespace {

// A member that is missing or isn't text reads as empty, so the checks in `ReadMessages` can sort
// out a malformed record.
std::string TextOf(const engine::Value& object, std::string_view key) {
    const engine::Value member = object.Member(key);
    return member.IsText() ? member.As<std::string>() : "";
}

// The ids of requests and of senders become paths of the Graph API, where they must not name anything else.
bool IsPlainId(std::string_view id) { return !id.empty() && id != "me" && id.find_first_of("/?#&%. ") == id.npos; }

Messages ReadMessages(const engine::List& records) {
    Messages messages;
    std::set<std::string> ids;
    for (const engine::Value& record : records) {
        const engine::Value from = record.Member("from");
        AppRequest request{.id = TextOf(record, "id"),
                           .from = {TextOf(from, "id"), TextOf(from, "name")},
                           .title = TextOf(record, "title"),
                           .message = TextOf(record, "message"),
                           .data = TextOf(record, "data")};
        const auto type = engine::ParseEnum<MessageType>(request.data);
        // Digits parse too, but are not the name of a kind.
        if (!type || engine::EnumerationOf<MessageType>().NameOf(int(*type)) != request.data) continue;
        // An id counts once, even across kinds, because the manager pays and deletes by the id
        // alone. The first record wins.
        if (!IsPlainId(request.id) || !ids.insert(request.id).second) continue;
        // The request stays without its sender: a gift can still be accepted, but `InviteAnswer`
        // skips an invitation that has nobody to thank.
        if (!IsPlainId(request.from.id)) request.from = {};
        ProjectLogger::Log("[FB] MessageRequest message: " + request.data);
        messages[*type].push_back(std::move(request));
    }
    return messages;
}

} // namespace

// --- through the dialog ---

FacebookRequestsController::Request FacebookRequestsController::Localized(
    MessageType type, const std::string& title, const std::string& message,
    const app::localization::Parameters& parameters) const {
    // The receiver's `ReadMessages` compares `data` with the names of `MessageType`, so renaming a
    // value there would make it drop requests that are already under way.
    Request request{.title = localization_.GetValue(title),
                    .message = localization_.GetValue(message, parameters),
                    .data = engine::ToText(type)};
    if (request.title.empty()) request.title = "Empty title";
    if (request.message.empty()) request.message = "Empty message";
    return request;
}

// An empty error is what counts as sent; `name` only labels the log. Both parameters are taken by
// value, as a detached call outlives the method that started it.
engine::Task<bool> FacebookRequestsController::Send(std::string name, Request request) {
    const std::string error = co_await sdk_.AppRequest(std::move(request));
    if (!error.empty()) ProjectLogger::LogError("[FB] " + name + " Error: " + server::http::MaskedEmails(error));
    co_return error.empty();
}

// Nobody waits for the result, so a failure shows only in the log.
void FacebookRequestsController::SendAskGiftRequest() {
    Request request = Localized(MessageType::Ask, config_.ask_request.title, config_.ask_request.message);
    request.filters = {"app_users"};
    Send("AskRequest", std::move(request)).Detach();
}

engine::Task<bool> FacebookRequestsController::SendGiftRequest(std::string user_id) {
    const auto& gift = config_.gift_request;
    // The amount is the sender's: with 25 in his configuration the text gets "25" for
    // `GOLD_COUNT`. What is paid comes from the receiver's own configuration, in the manager's
    // `GrantRewardOf`.
    Request request =
        Localized(MessageType::Gift, gift.title, gift.message, {{"GOLD_COUNT", engine::ToText(gift.reward.amount)}});
    // Without a receiver the player picks one in the dialog, among friends who have the game
    // already.
    if (user_id.empty())
        request.filters = {"app_users"};
    else
        request.to = {std::move(user_id)};
    return Send("GiftRequest", std::move(request));
}

void FacebookRequestsController::SendInviteRequest() {
    Request request = Localized(MessageType::Invite, config_.invite_request.title, config_.invite_request.message);
    // The opposite of the other filters: only friends who don't have the game yet are offered.
    request.filters = {"app_non_users"};
    Send("InviteRequest", std::move(request)).Detach();
}

// The manager deletes an invitation only after true. After false it stays on the network, and a
// later login can answer it again.
engine::Task<bool> FacebookRequestsController::SendInviteGiftRequest(std::string user_id) {
    const Request request{.title = "Gift for invite!",
                          .message = "Thank you!",
                          .data = engine::ToText(MessageType::InviteGift),
                          .to = {user_id}};
    const bool is_sent = co_await Send("SendInviteGiftRequest", request);
    if (is_sent) ProjectLogger::Log("[FB] SendInviteGiftRequest user: " + user_id);
    co_return is_sent;
}

// --- the Graph API ---

engine::Task<Photo> FacebookRequestsController::GetUserPhotoRequest(std::string user_id) {
    // An empty id would leave a path that names nobody. "me" is fine here: the manager uses it for
    // the player's own photo.
    if (user_id.empty()) throw engine::ArgumentError("[FB] User ID cannot be null or empty (userId)");
    const auto result = co_await sdk_.API(user_id + "/picture?type=normal", Method::Get);
    if (!result.texture) co_return nullptr;
    ProjectLogger::Log("[FB] GetUserPhotoRequest Successfully: True");
    co_return std::make_shared<engine::graphics::Sprite>(result.texture);
}

engine::Task<Messages> FacebookRequestsController::GetMessagesRequest() {
    auto result = co_await sdk_.API("me/apprequests", Method::Get);
    if (result.error.empty()) {
        // Text that can't be read as JSON is treated as null, so it ends in the same error as an
        // answer without a list in `data`.
        const engine::Value records = engine::TryReadJson(result.raw_result).value_or(nullptr).Member("data");
        if (records.IsList()) co_return ReadMessages(records.As<engine::List>());
        result.error = "The answer is no list of requests.";
    }
    using namespace server::http;
    ProjectLogger::LogError("[FB] MessageRequest Error: " +
                            MaskedEmails(result.error + " " + Masked(result.raw_result)));
    // To the manager this looks like having no requests, so a failed fetch also clears those it
    // held before.
    co_return Messages();
}

// After false the request is still on the network. If it was paid, the next login finds its id in
// the profile and tries the deletion again instead of paying twice.
engine::Task<bool> FacebookRequestsController::DeleteRequestAsync(std::string request_id) {
    ProjectLogger::Log("[FB] Try to remove request " + request_id);
    const std::string error = (co_await sdk_.API(request_id, Method::Delete)).error;
    if (error.empty())
        ProjectLogger::Log("[FB] DeleteRequest message id: " + request_id);
    else
        ProjectLogger::LogWarning("[FB] DeleteRequest " + request_id + " Error: " + server::http::MaskedEmails(error));
    co_return error.empty();
}

} // namespace social::facebook

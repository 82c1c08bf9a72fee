/*
 * Loads the player's id, name, e-mail address and picture link with one Graph API request and
 * stores them. `SetUserId` comes before the start, because `OnLoadData` compares that id with the
 * stored answer and succeeds at once on a match. Otherwise the timeout and the answer race each
 * other, and the run number decides whether a late answer still counts.
 */
#include "library/accounts/facebook_login/get_user_data.h"

#include <fmt/format.h>

#include "library/server/http/messages/secrets.h"

namespace accounts::facebook_login {
namespace {

using core::serialize::CommonSerializer;

const engine::Value& MemberOf(const engine::Value& object, std::string_view key) {
    const engine::Value* const member = object.As<engine::Dictionary>().Find(key);
    return member ? *member : throw engine::KeyError(fmt::format("The answer has no \"{}\".", key));
}

// Throws for an answer of any other shape.
UserData ParseUserData(std::string_view json) {
    const engine::Value answer = engine::ReadJson(json);
    // The e-mail address is the one member that may be missing or not a text, as the player can
    // withhold it. It is then left empty.
    const engine::Value* const email = answer.As<engine::Dictionary>().Find("email");
    return {.id = MemberOf(answer, "id").As<std::string>(),
            .name = MemberOf(answer, "name").As<std::string>(),
            .email = email && email->IsText() ? email->As<std::string>() : "",
            .image_url = MemberOf(MemberOf(MemberOf(answer, "picture"), "data"), "url").As<std::string>()};
}

} // namespace

// `cache_` uses the storage in `parts_`, so `parts_` must stay declared before it.
GetUserData::GetUserData(engine::outside::IFacebookSdk& sdk, core::modules::BuilderInfo parts, const Config& config)
    : sdk_(sdk),
      parts_(std::move(parts)),
      avatar_quality_(config.avatar_quality),
      cache_(*parts_.storage, "LoginManager.Facebook_UserData", "{}", CommonSerializer::DeserializeByType<UserData>,
             CommonSerializer::SerializeByType<UserData>),
      timeout_(engine::TimeSpan::Seconds(config.native_callback_timeout), [this] { Stop("Timeout."); }) {}

void GetUserData::OnLoadData() {
    if (cache_.Value().id == user_id_) return TaskSuccess();
    // Started before the request, since an immediate answer stops it inside `Ask`.
    timeout_.Start();
    Ask().Detach();
}

engine::Task<> GetUserData::Ask() {
    // Keeps the object alive while the request is pending.
    const auto kept = shared_from_this();
    const int run = RunNumber();
    const auto log = core::logging::IsDebug(parts_.logger.get(), this);
    // One number serves both sides: 256 asks for `picture.width(256).height(256)`.
    const std::string query = fmt::format("/me?fields=id,name,email,picture.width({0}).height({0})", avatar_quality_);
    log.Log("query=(" + query + ").");
    const auto result = co_await sdk_.API(query, engine::outside::IFacebookSdk::Method::Get);
    // The answer to an earlier run must not stop the timer, which may be guarding a newer run by
    // now.
    if (run != RunNumber()) co_return;

    timeout_.Stop();
    if (!result.error.empty()) co_return TaskFail(result.error);
    // The answer holds the player's name and e-mail address, which no log may show.
    log.Log("answer=(" + server::http::MaskedValue(result.raw_result) + ").");
    try {
        // Stored before success is announced, because listeners then read it through `GetData`.
        cache_.SetValue(ParseUserData(result.raw_result));
    } catch (const std::exception& error) {
        // The task is detached, so nobody would receive the exception. A malformed answer becomes
        // a failed load instead.
        co_return TaskFail(error.what());
    }
    TaskSuccess();
}

} // namespace accounts::facebook_login

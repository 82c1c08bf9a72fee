#include "library/server/client/services/removal.h"

#include "library/core/io/hash_utils.h"
#include "library/core/tasks/data_source.h"
#include "library/server/client/manager.h"
#include "library/server/client/storage.h"

namespace server {

using requests::RlvTypeRequest;

template <class Result>
class RemoveUserControl::Request final : public core::tasks::TemplateDataSource<Result> {
public:
    explicit Request(std::function<void()> send) : send_(std::move(send)) {}
    Result GetData() const override { return result_; }

    void Restart() {
        this->Dispose();
        this->Start();
    }
    void End(Result result) {
        result_ = std::move(result);
        this->TaskSuccess();
    }

private:
    void OnLoadData() override { send_(); }
    void OnStopLoadData() override { throw engine::StateError("A request about a removal can't be stopped"); }
    void OnClear() override { result_ = {}; }

    std::function<void()> send_;
    Result result_;
};

std::string RemoveProfileResult::ToString() const {
    const std::string time = time_of_delete ? Format(*time_of_delete, "yyyy-MM-dd HH:mm:ss") : "";
    return "Result=" + engine::ToText(result) + " Message=" + message + " TimeOfDelete=" + time;
}

static RemoveProfileResult ReadRemoval(const http::HttpResponse& response) {
    RemoveProfileResult removal{.message = response.MessageError()};
    const std::string key[]{"time_of_death"};
    if (const auto seconds = response.GetAs<std::int64_t>(key))
        removal.time_of_delete = engine::DateTime::FromUnixSeconds(double(*seconds));
    if (response.IsServerError()) removal.result = TypeRemoveProfileResult(response.ResponseCode());
    if (!response.IsError()) removal.result = TypeRemoveProfileResult::Success;
    return removal;
}

RemoveUserControl::RemoveUserControl(IRlvManager& client, core::io::IDataStorage& storage)
    : client_(client),
      is_cancel_applied_(storage, SaveKeys::cancel_remove_user_apply),
      removal_(std::make_shared<Request<RemoveProfileResult>>([this] { SendRemoval(); })),
      cancel_(std::make_shared<Request<CancelRemoveProfileResult>>([this] { SendCancel(); })) {}

void RemoveUserControl::Init(bool auto_cancel) {
    if (auto_cancel && !IsApplyCancel()) CancelRemoveUser();
}

std::shared_ptr<core::tasks::IDataSource<RemoveProfileResult>> RemoveUserControl::RemoveUser(int delay_in_hours) {
    if (removal_->IsProcess()) return removal_;
    is_cancel_applied_.SetValue(false);
    delay_in_hours_ = std::max(delay_in_hours, 0);
    removal_->Restart();
    return removal_;
}

void RemoveUserControl::SendRemoval() {
    using namespace core::io;
    const std::string user_id = client_.UserInfo().GetGlobalUserId();
    const std::string& secret = client_.Parameters().GetConfig().remove_profile_secret;
    if (user_id.empty()) return EndRemoval({.message = "UserId was null. Need authorize before remove profile"});
    if (secret.empty()) return EndRemoval({.message = "The config has no RemoveProfileSecret"});

    const auto protocol = client_.CreateBuilderProtocolWithDictionaryResponse()
                              .SetTypeRequest(RlvTypeRequest::remove_profile)
                              .SetAuthorizeRequire()
                              .AddParameter("key", HexDigest(Digest::Sha512, user_id + secret, Letters::Lower))
                              .AddParameter("death_delay", delay_in_hours_)
                              .Build();
    client_.RequestManager()
        .CreateRequestBuilder(protocol)
        .WaitRestoreNetworkConnect()
        .WaitRestoreServerConnect()
        .SetGlobalTimeoutInSeconds(10)
        .RepeatWhileWebError(3)
        .OnRequestComplete([this](const http::HttpResponse& response) { EndRemoval(ReadRemoval(response)); })
        .Run();
}

void RemoveUserControl::EndRemoval(RemoveProfileResult result) {
    client_.AuthorizeService().ClearAuthInfo();
    client_.UserInfo().ClearAll();
    removal_->End(std::move(result));
}

std::shared_ptr<core::tasks::IDataSource<CancelRemoveProfileResult>> RemoveUserControl::CancelRemoveUser() {
    if (!cancel_->IsProcess()) cancel_->Restart();
    return cancel_;
}

void RemoveUserControl::SendCancel() {
    const auto protocol = client_.CreateBuilderProtocolWithDictionaryResponse()
                              .SetTypeRequest(RlvTypeRequest::abort_profile_removal)
                              .SetAuthorizeRequire()
                              .Build();
    client_.RequestManager()
        .CreateRequestBuilder(protocol)
        .WaitRestoreNetworkConnect()
        .WaitRestoreServerConnect()
        .RepeatWhileAnyError(http::unlimited)
        .OnRequestComplete([this](const http::HttpResponse& response) {
            if (!response.IsError()) is_cancel_applied_.SetValue(true);
            cancel_->End({.success = !response.IsError()});
        })
        .Run();
}

} // namespace server

// The locale that the game has asked for last, and the one that the backend has confirmed. Both are kept on the device.
#pragma once

#include "library/core/io/data_storage.h"
#include "library/core/runtime/platform.h"
#include "library/core/tasks/task_source.h"
#include "library/server/http/messages/response.h"

namespace server {

class IRlvManager;

class LocaleServiceImpl {
public:
    using LocaleData = core::runtime::LocaleData;
    using Request = std::shared_ptr<core::tasks::IDataSource<http::HttpResponse>>;

    LocaleServiceImpl(IRlvManager& client, core::io::IDataStorage& storage) : client_(client), storage_(storage) {}

    // `LocalStatus` is the locale that the game has asked for last, `RemoteStatus` the one that the backend has
    // confirmed. Both are empty at first.
    LocaleData LocalStatus() const;
    LocaleData RemoteStatus() const;
    void SetLocalStatus(const LocaleData& locale);
    void SetRemoteStatus(const LocaleData& locale);
    static bool IsEqualsStatuses(const LocaleData& a, const LocaleData& b) { return a.Id == b.Id; }
    bool IsSyncStatuses() const { return IsEqualsStatuses(LocalStatus(), RemoteStatus()); }

    // Tells the backend as soon as it can be reached. The same locale again in one run gives the same request, however
    // that has ended.
    Request SetLocale(const LocaleData& locale);
    core::tasks::TaskState SetLocaleStatus() const { return last_ ? last_->State() : core::tasks::TaskState::Dispose; }
    engine::Event<const http::HttpResponse&> FailAttempt;

private:
    void TakeAnswer(const http::HttpResponse& response);

    IRlvManager& client_;
    core::io::IDataStorage& storage_;
    Request last_;
};

} // namespace server

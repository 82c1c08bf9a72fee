/*
 * Stores the wanted locale, tells the backend of it, and records it as confirmed once a good
 * answer comes. At most one request counts at a time: `last_` holds it, and a different locale
 * stops it before a new one starts. `TakeAnswer` hears of each failed web attempt as well as of
 * the end.
 */
#include "library/server/client/services/locale.h"

#include "library/server/client/manager.h"
#include "library/server/client/storage.h"
#include "library/server/http/sending/data_sources.h"

namespace server {

auto LocaleServiceImpl::LocalStatus() const -> LocaleData { return {storage_.Load(SaveKeys::local_locale)}; }
auto LocaleServiceImpl::RemoteStatus() const -> LocaleData { return {storage_.Load(SaveKeys::server_locale)}; }
void LocaleServiceImpl::SetLocalStatus(const LocaleData& locale) { storage_.Save(SaveKeys::local_locale, locale.Id); }
void LocaleServiceImpl::SetRemoteStatus(const LocaleData& locale) { storage_.Save(SaveKeys::server_locale, locale.Id); }

auto LocaleServiceImpl::SetLocale(const LocaleData& locale) -> Request {
    // `last_` starts out null, so the first call in a run sends even when the stored locale is the
    // same.
    if (last_ && IsEqualsStatuses(LocalStatus(), locale)) return last_;
    // The old request is stopped before the new locale is saved, because `TakeAnswer` confirms
    // whatever is stored. If "en" were answered after "de" had been saved, "de" would be recorded
    // as confirmed.
    if (last_) last_->Stop();
    SetLocalStatus(locale);

    const auto protocol = client_.CreateBuilderProtocolWithDictionaryResponse()
                              .SetTypeRequest("in.set_locale")
                              .SetAuthorizeRequire()
                              .AddParameter("locale", locale.Id)
                              .Build();
    auto request = client_.RequestManager().CreateRequestBuilder(protocol);
    // The handler is bound to `this`, so the service must outlive the request.
    AddHandlerOfAllAttempts(request, std::bind_front(&LocaleServiceImpl::TakeAnswer, this));
    last_ = std::make_shared<http::HttpResponseRequestDataSource>(
        request.RepeatWhileWebError(http::unlimited).WaitRestoreNetworkConnect().Build());
    last_->Start();
    return last_;
}

void LocaleServiceImpl::TakeAnswer(const http::HttpResponse& response) {
    // A request that was stopped in favour of another locale says nothing about either, so it
    // neither confirms nor raises an event.
    if (response.IsCanceled()) return;
    if (response.IsError())
        FailAttempt.RaiseToEach(response);
    else
        SetRemoteStatus(LocalStatus());
}

} // namespace server

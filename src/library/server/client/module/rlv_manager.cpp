/*
 * Builds the client's services and starts them in two steps. The constructor only wires the
 * members together, and `Init` then subscribes the listeners, turns on tracing and starts time,
 * sign-in, locale and removal in that order. The optional services at the end are made when first
 * asked for and kept from then on.
 */
#include "library/server/client/module/rlv_manager.h"

#include "engine/net/in_process.h"
#include "library/server/client/time/time_request.h"

namespace server {

// For a backend inside the program the host is left empty, while port and timeout are still passed
// on.
static Ntp::Settings NtpSettingsOf(const Config& config) {
    // With a backend inside the program nobody outside of it is asked.
    const bool stays_inside = engine::net::IsInProcess(config.server_url);
    return {stays_inside ? "" : config.ntp_host, config.ntp_port, float(config.ntp_timeout)};
}

// Members are initialised in the order of their declaration, and each may use only those before
// it. Several receive `*this` while later members do not exist yet, so their constructors may keep
// the reference but must not reach for those members through it.
RlvManager::RlvManager(ModuleParameters module)
    : module_(std::move(module)),
      logger_(*module_.logger),
      storage_(module_.data_crypt, module_.config.server_url),
      user_info_(storage_.Child(Paths::user), logger_),
      parameters_(module_.config, std::move(module_.credentials), user_info_),
      device_(module_.config, parameters_.GetDeviceParameters()),
      authorization_(*this, device_, storage_.Child(Paths::authorization), logger_),
      tracing_(module_.logger),
      web_(CreateWebClient()),
      requests_(*web_, authorization_, module_.logger),
      email_(*this, device_),
      authorize_service_(authorization_, email_, module_.server_system, logger_),
      time_(*this, NtpSettingsOf(module_.config), logger_),
      events_(web_->NetworkObserver(), logger_),
      data_provider_(*this),
      misc_{DotsEcoProvider(*this, logger_), TyrAdsServices(*this)},
      locale_(*this, storage_.Child(Paths::localization)),
      removal_(*this, storage_.Child(Paths::misc)) {}

// Runs inside the constructor's initialiser list, so it may use only members declared before
// `web_`: `module_`, `storage_` and `tracing_` are ready by then.
std::shared_ptr<http::IWebClient> RlvManager::CreateWebClient() {
    http::WebBuilder builder;
    // The callback holds a plain pointer to `tracing_`. Without active analytics no attempt is
    // reported to it.
    if (module_.config.active_analytic)
        builder.SetRequestCreateCallback(std::bind_front(&AnalyticSystem::OnCreateInternalRequest, &tracing_));
    return builder.SetMocks(module_.mocks)
        .SetServerUrl(module_.config.server_url)
        .SetLogger(module_.logger)
        .SetLoggerFilter(module_.config.logger_filter_state)
        .SetProviderForRequestLogger(&RlvRequestManager::LoggerOf)
        .SetServerPing(std::make_shared<TimeRequestModel>())
        .SetDataStorageRoot(storage_.RootStorage().DirectoryPath())
        .SetDataCrypt(module_.data_crypt)
        .SetConfig(module_.config.request_settings)
        .Build();
}

void RlvManager::Init() {
    // Subscribed before sign-in starts, so that the first completed sign-in already reaches
    // `user_info_`, ahead of listeners that are added after `Init`.
    subscriptions_ += authorization_.OnEventComplete.Subscribe(&user_info_, &RlvUserInfo::TakeFrom);
    if (module_.config.active_analytic)
        subscriptions_ += requests_.OnCreateRequest.Subscribe(&tracing_, &AnalyticSystem::OnCreateExternalRequest);
    // Must precede the services that may send requests: until then `tracing_` skips attempts and
    // warns about backend requests.
    tracing_.Init();
    time_.Init();
    authorize_service_.Initialize();
    // When the stored ids may belong to another session than the current sid, the session is
    // renewed instead of working with mixed data.
    if (!user_info_.AreOfSession(authorize_service_.Info().Sid())) authorize_service_.UpdateSid();
    if (module_.auto_locale) locale_.SetLocale(module_.auto_locale);
    removal_.Init(module_.config.cancel_remove_user_profile);
}

// The first `uid` is the map key, the second goes to the service's constructor. `try_emplace`
// builds a service only for a new uid, and map nodes do not move, so pointers handed out earlier
// remain valid when others are added.
MigrationService* RlvManager::GetMigrationService(const std::string& uid) {
    return uid.empty() ? nullptr : &migrations_.try_emplace(uid, uid, *this, logger_).first->second;
}

LimitOfflineGameService& RlvManager::CreateLimitOffline() {
    const float limit = float(module_.config.request_settings.LimitOfflineGameInSeconds());
    // The limit counts only on the first call; later calls return the existing service unchanged.
    if (!limit_offline_) limit_offline_ = std::make_unique<LimitOfflineGameService>(NetworkObserver(), events_, limit);
    return *limit_offline_;
}

ReportsManager& RlvManager::CreateReportsManager() { return reports_ ? *reports_ : reports_.emplace(*this); }

} // namespace server

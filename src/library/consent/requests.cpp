/*
 * Builds the two "gdpr" requests and turns their answers into a GdprResponse. GdprTask gets a new
 * request from create_request_ at each load, sends it and keeps the answer; a missing answer fails
 * the task. RequestsProvider takes the protocol version, the language and the time-out from the
 * module's parameters. A callback may come after its task was stopped, so a token decides whether
 * it still counts.
 */
#include "library/consent/requests.h"

#include <fmt/format.h>

#include "library/server/client/manager.h"

namespace consent {

using RequestModel = server::requests::RlvProtocolBuilder::TypeRequestModel;

// The members are set in the order of their declaration, which matters: status needs
// status_exists, and is_eu_country needs status. With user_consent at -100, status is made from 0,
// so no_answer itself never becomes a status.
GdprResponse::GdprResponse(const GdprResponseData& data, core::logging::ILogging* logger)
    : view_data(popup::ViewTextsParseHelper::ParseData(data.gdpr_data, logger)),
      status_exists(data.user_consent != GdprResponseData::no_answer),
      status(UserConsentStatus(status_exists ? data.user_consent : 0)),
      country_code(data.gdpr_locale),
      is_eu_country(status != UserConsentStatus::Undefined || (!data.gdpr_locale.empty() && !data.gdpr_data.empty())) {}

std::string GdprResponse::ToString() const {
    return fmt::format("StatusExist={}, Status={}, CountryCode={}, IsEuCountry={}, ViewDataExist={}", status_exists,
                       engine::ToText(status), country_code, is_eu_country, view_data.has_value());
}

std::string LanguageHelper::ConvertLanguage(engine::device::Language language) {
    // In the order of the enumeration.
    constexpr std::string_view codes =
        "AF AR EU BY BG CA CN CZ DA NL EN EE FO FI FR DE GR HE HU IS ID IT JP KR LV LT "
        "NO PL PT RO RU RS SK SI ES SE TH TR UA VN CN CN";
    // Each code takes three characters with its blank, so number 4 starts at 12 and gives "BG".
    // Number 42 would start at 126, past the 125 characters, and gives "EN"; so does a negative
    // number, which turns into a huge unsigned one.
    const std::size_t place = std::size_t(unsigned(language)) * 3;
    return std::string(place < codes.size() ? codes.substr(place, 2) : "EN");
}

auto RequestsProvider::CreateRequestGetStatus(Callback callback) const -> Request {
    server::IRlvManager& client = *parameters_.server_manager;
    // Carries parameters of its own with just the config, so a call does not go through the
    // provider.
    const std::function<engine::Value()> language =
        [settings = ModuleParameters{.config = parameters_.config}]() -> engine::Value {
        return LanguageHelper::ConvertLanguage(settings.Language());
    };
    const auto protocol = client.CreateBuilderProtocolWithModelResponse<GdprResponseData>()
                              .SetTypeRequest("gdpr")
                              .SetRequestModel(RequestModel::LegacyGet)
                              .AddDeviceId()
                              .AddParameter("ver", parameters_.config.protocol_version)
                              .AddParameter("lang", language)
                              .Build();
    return client.RequestManager()
        .CreateRequestBuilder(protocol)
        .OnRequestComplete<GdprResponseData>(std::move(callback))
        .RepeatWhileWebError(server::http::unlimited)
        .RepeatWhileTimeout(server::http::unlimited)
        .WaitRestoreNetworkConnect()
        .WaitRestoreServerConnect()
        .SetGlobalTimeoutInSeconds(parameters_.config.timeout_check_status)
        .Build();
}

auto RequestsProvider::CreateRequestSetStatus(int state, Callback callback) const -> Request {
    server::IRlvManager& client = *parameters_.server_manager;
    const auto protocol = client.CreateBuilderProtocolWithModelResponse<GdprResponseData>()
                              .SetAuthorizeRequire()
                              .SetRequestModel(RequestModel::LegacyPost)
                              .SetTypeRequest("gdpr")
                              .AddDeviceId()
                              .AddParameter("ver", parameters_.config.protocol_version)
                              .AddParameter("user_consent", state)
                              .Build();
    return client.RequestManager()
        .CreateRequestBuilder(protocol)
        .OnRequestComplete<GdprResponseData>(std::move(callback))
        .RepeatWhileAnyError(server::http::unlimited)
        .WaitRestoreNetworkConnect()
        .WaitRestoreServerConnect()
        .Build();
}

void GdprTask::OnLoadData() {
    waiting_ = std::make_shared<bool>();
    request_ = create_request_([this, waiting = std::weak_ptr(waiting_)](std::optional<GdprResponseData> data) {
        // Returns before it touches the task, which may be gone by then: the token is a member, so
        // it expires with the task as well as at a stop or a new load.
        if (waiting.expired()) return;
        if (!data) return TaskFail("Response is null");
        response_.emplace(*data, logger_.get());
        TaskSuccess();
    });
    request_->Send();
}

void GdprTask::OnStopLoadData() {
    // Must come before StopSend, or the callback of the stopped request would count as an answer.
    waiting_ = nullptr;
    if (const auto request = std::exchange(request_, nullptr)) request->StopSend();
}

void GdprTask::OnClear() {
    OnStopLoadData();
    response_.reset();
}

} // namespace consent

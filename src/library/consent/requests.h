// The request "gdpr": to read whether the player has to be asked, and to report what he has said.
#pragma once

#include "library/consent/config.h"
#include "library/core/tasks/data_source.h"
#include "library/server/requests/answers.h"

namespace server::http {
class IHttpRequest;
}

namespace consent {

struct GdprResponseData : server::requests::BaseRlvResponse {
    static constexpr int no_answer = -100;
    int user_consent = no_answer;
    // The player's country and the popup's tagged text. Both are empty where no consent is needed.
    std::string gdpr_locale, gdpr_data;

    static void Describe(auto& type) {
        type.template Base<BaseRlvResponse>();
        type.Field("user_consent", &GdprResponseData::user_consent);
        type.Field("gdpr_locale", &GdprResponseData::gdpr_locale);
        type.Field("gdpr_data", &GdprResponseData::gdpr_data);
    }
};

struct GdprResponse {
    GdprResponse(const GdprResponseData& data, core::logging::ILogging* logger);
    std::string ToString() const;

    std::optional<popup::LocalizedViewData> view_data;
    bool status_exists;
    // The server's number, unchecked.
    UserConsentStatus status;
    std::string country_code;
    // Also true when the server knows an answer.
    bool is_eu_country;
};

struct LanguageHelper {
    // The backend's own codes; "EN" for a language without one.
    static std::string ConvertLanguage(engine::device::Language language);
};

class RequestsProvider {
public:
    using Request = std::shared_ptr<server::http::IHttpRequest>;
    // Called with the answer; with none after an error or a time-out.
    using Callback = std::function<void(std::optional<GdprResponseData>)>;
    static constexpr int delete_answer = -1;

    // The parameters outlive it.
    explicit RequestsProvider(const ModuleParameters& parameters) : parameters_(parameters) {}

    // Both requests are returned unsent. Reading the status has a time-out, setting it repeats until it is answered.
    Request CreateRequestGetStatus(Callback callback) const;
    Request CreateRequestSetStatus(int state, Callback callback) const;

private:
    const ModuleParameters& parameters_;
};

// Sends a new request at every start. Always held by shared pointer.
class GdprTask final : public core::tasks::TemplateDataSource<std::optional<GdprResponse>> {
public:
    using CreateRequest = std::function<RequestsProvider::Request(RequestsProvider::Callback)>;
    GdprTask(CreateRequest create_request, std::shared_ptr<core::logging::ILogging> logger)
        : create_request_(std::move(create_request)), logger_(std::move(logger)) {}

    std::optional<GdprResponse> GetData() const override { return response_; }

private:
    void OnLoadData() override;
    void OnStopLoadData() override;
    void OnClear() override;

    const CreateRequest create_request_;
    const std::shared_ptr<core::logging::ILogging> logger_;
    RequestsProvider::Request request_;
    // Not null while the answer to the last request is wanted. A request that is stopped still calls back.
    std::shared_ptr<void> waiting_;
    std::optional<GdprResponse> response_;
};

} // namespace consent

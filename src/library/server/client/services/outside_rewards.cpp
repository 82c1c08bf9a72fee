/*
 * Asks the backend for two lists and hands each out as a source that is already running.
 * `Answer::Ask` starts the source and sends the request; when that ends, `Take` passes the answer
 * to the caller's reader and ends the source with data or an error text. Readers report trouble by
 * throwing `FormatError`, which `Take` turns into a failure. They capture their provider, which
 * must therefore outlive the request.
 */
#include "library/server/client/services/outside_rewards.h"

#include "library/core/tasks/data_source.h"
#include "library/server/client/manager.h"

namespace server {
namespace {

constexpr const char* unreadable = "Cannot convert json format";

// A source that ends when its request does, even when its caller has let go of it.
template <class T>
class Answer final : public core::tasks::TemplateDataSource<T> {
public:
    // Throws `FormatError` with the reason why the answer is of no use.
    using Reader = std::function<T(const engine::Dictionary& answer)>;

    static std::shared_ptr<Answer> Ask(IRlvManager& client, requests::RlvProtocol protocol, Reader read) {
        const auto answer = std::make_shared<Answer>();
        // Started before the request runs, so that an answer can't reach a source that has not
        // begun.
        answer->Start();
        // The handler owns `answer`, which keeps the source alive until the request lets go of the
        // handler. `request_` is weak because a strong pointer back would close a cycle, and
        // neither would be freed.
        answer->request_ =
            client.RequestManager()
                .CreateRequestBuilder(std::move(protocol))
                .RepeatWhileWebError(2)
                .OnRequestComplete([answer, read](const http::HttpResponse& response) { answer->Take(response, read); })
                .RunRequest();
        return answer;
    }
    T GetData() const override { return data_; }

private:
    // Nothing to load here, as `Ask` sends the request itself.
    void OnLoadData() override {}
    void OnStopLoadData() override {
        if (const auto request = request_.lock()) request->StopSend();
    }
    void Take(const http::HttpResponse& response, const Reader& read) {
        if (response.IsCanceled()) return;
        if (response.IsError()) return this->TaskFail(response.MessageError());
        try {
            // An answer that can't be read as a dictionary becomes an empty one, so the reader
            // finds its key missing and throws its own message.
            data_ = read(response.AsDictionary().value_or(engine::Dictionary()));
        } catch (const engine::FormatError& error) {
            return this->TaskFail(error.what());
        }
        // Kept outside the `try`, so that a `FormatError` thrown by a listener isn't mistaken for
        // a bad answer.
        this->TaskSuccess();
    }

    std::weak_ptr<http::IHttpRequest> request_;
    T data_;
};

template <class T>
std::vector<T> ReadList(const engine::Dictionary& answer, std::string_view key, const char* when_missing) {
    // A missing key and a null value are treated alike, with the caller's text. A list of the
    // wrong shape always gives `unreadable`, in place of the converter's own message.
    const engine::Value* const list = answer.Find(key);
    if (!list || list->IsNull()) throw engine::FormatError(when_missing);
    try {
        return engine::FromValue<std::vector<T>>(*list);
    } catch (const engine::FormatError&) {
        throw engine::FormatError(unreadable);
    }
}

} // namespace

std::shared_ptr<core::tasks::IDataSourceReadonly<DotsEco>> DotsEcoProvider::GetCertificates() {
    auto protocol = client_.CreateBuilderProtocolWithDictionaryResponse()
                        .SetTypeRequest("in.dotseco_certs")
                        .SetAuthorizeRequire()
                        .Build();
    return Answer<DotsEco>::Ask(client_, std::move(protocol), [this](const engine::Dictionary& answer) {
        // The same list is read twice, typed and raw, so entry i of both vectors is the same
        // certificate.
        DotsEco certificates{ReadList<DotsEcoData>(answer, "certificates", unreadable),
                             ReadList<engine::Dictionary>(answer, "certificates", unreadable)};
        // Counts the certificates whose `app_id` is empty. With three certificates and one such,
        // the count is 1 and all three are refused; an empty list gives 0 and succeeds.
        if (std::ranges::count(certificates.models, "", &DotsEcoData::app_id) == 0) return certificates;
        const std::string problem = "app_id is null or empty";
        core::logging::IsError(&logger_, "HandleResponse").Log(problem);
        throw engine::FormatError(problem);
    });
}

std::shared_ptr<core::tasks::IDataSourceReadonly<TyrAds>> TyrAdsServices::GetHooks(std::uint32_t timestamp) {
    auto protocol = client_.CreateBuilderProtocolWithDictionaryResponse()
                        .SetTypeRequest("get_tyr_ads_hooks")
                        .SetAuthorizeRequire()
                        .AddParameter("timestamp", timestamp)
                        .Build();
    return Answer<TyrAds>::Ask(client_, std::move(protocol), [this, timestamp](const engine::Dictionary& answer) {
        // `ReadList` throws before the assignment, so a bad answer leaves the previous result in
        // place.
        last_result_ = TyrAds{ReadList<TyrAdsWebHookData>(answer, "hooks", "Key(hooks) is null"), timestamp};
        return *last_result_;
    });
}

} // namespace server

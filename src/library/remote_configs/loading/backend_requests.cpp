/*
 * Sends the requests for configs, in two ways behind one interface. One goes through the game's
 * client and serves all kinds of requests; the other needs just an address, a device id and an app
 * version, and can ask for base configs alone. Both pass the finished request to `Send`, which
 * waits for the response and turns it into an `Answer`. An error or a cancellation that the
 * response reports becomes a flag in that answer, which the caller has to check.
 */
#include "library/remote_configs/loading/backend_requests.h"

#include "engine/device/device.h"
#include "library/server/client/manager.h"
#include "library/server/http/connectivity/physical_network.h"
#include "library/server/http/sending/request_builder.h"

namespace remote_configs {
namespace {

using namespace server;
using engine::List;
using Answer = IConfigServer::Answer;

constexpr const char* base_configs_request = "in.get_base_configs";

// The request is taken by value, so the coroutine owns a share of it until the response is there.
// The body is copied into a string because `response` ends with the coroutine. It is not parsed,
// so an error that is described only in the body does not set the flag.
engine::Task<Answer> Send(std::shared_ptr<http::IHttpRequest> request) {
    const http::HttpResponse response = co_await request->SendAsTask();
    const http::HttpResponseInfo& info = response.Info;
    co_return Answer{{.request_type = info.typeRequest,
                      .url = info.url,
                      .network_response_code = info.responseCode,
                      .server_response_code = info.responseCode,
                      .error = info.errorMessage},
                     std::string(response.AsString()),
                     response.IsError() || response.IsCanceled()};
}

class ClientRequests final : public IConfigServer {
public:
    // The parameters are shared and not copied, so a later change of the timeout applies to the
    // requests made after it.
    ClientRequests(std::shared_ptr<IRlvManager> client, std::shared_ptr<const GeneralConfigParameters> parameters)
        : client_(std::move(client)), parameters_(std::move(parameters)) {}

    engine::Task<Answer> GetConfigs(TypeConfig family, List configs) override {
        const bool is_static = family == TypeConfig::Static;
        // The family decides the request's name and its fields. `Base` sends "in.get_base_configs"
        // with version, device id, platform and "configs"; `Static` sends "in.get_static_configs"
        // with platform and "files", without a version.
        auto protocol = Protocol(is_static                    ? "in.get_static_configs"
                                 : family == TypeConfig::Base ? base_configs_request
                                                              : "in.get_configs_v2");
        // Authorisation is required for the dynamic family alone, so the other two do not depend
        // on it.
        protocol.SetAuthorizeRequire(family == TypeConfig::Dynamic);
        if (!is_static) protocol.AddAppVersion("version");
        if (family == TypeConfig::Base) protocol.AddDeviceId();
        protocol.AddParameter("platform", Platform()).AddParameter(is_static ? "files" : "configs", std::move(configs));
        return Send(client_->RequestManager()
                        .CreateRequestBuilder(protocol.Build())
                        .SetGlobalTimeoutInSeconds(parameters_->GlobalTimeoutInSec())
                        .Build());
    }

    engine::Task<Answer> GetStaticFiles(List files) override {
        auto protocol = Protocol("in.get_static_files");
        protocol.AddParameter("platform", Platform()).AddParameter("files", std::move(files));
        // Built without the timeout of the parameters, unlike the other two requests of this
        // class.
        return Send(client_->RequestManager().CreateRequest(protocol.Build()));
    }

    // Fetches the file as plain content from its own address, without the protocol fields that the
    // other requests carry.
    engine::Task<Answer> Download(std::string url) override {
        return Send(client_->RequestManager()
                        .RequestManager()
                        .CreateContentRequestBehaviourBuilder(http::FileRequestModel(std::move(url)))
                        .SetGlobalTimeoutInSeconds(parameters_->GlobalTimeoutInSec())
                        .Build());
    }

private:
    requests::RlvProtocolBuilder Protocol(const char* name) const {
        // The basic response model is enough, since `Send` hands on the text and leaves its
        // meaning to the caller.
        return client_->CreateBuilderProtocolWithModelResponse<requests::BaseRlvResponse>().SetTypeRequest(name);
    }
    std::string Platform() const {
        const std::string platform = client_->Parameters().GetPlatform();
        // "editor" is replaced by the store's name from the engine; other platforms are sent
        // unchanged.
        return platform == "editor" ? std::string(engine::device::store) : platform;
    }

    const std::shared_ptr<IRlvManager> client_;
    const std::shared_ptr<const GeneralConfigParameters> parameters_;
};

class StandAloneRequests final : public IConfigServer {
public:
    StandAloneRequests(std::string url, std::string device_id, std::string app_version)
        : url_(std::move(url)), device_id_(std::move(device_id)), app_version_(std::move(app_version)) {}

    // The family is ignored and base configs are requested, so this object suits a `RemoteFamily`
    // of `TypeConfig::Base`, as `GetBaseConfigController` makes it.
    engine::Task<Answer> GetConfigs(TypeConfig, List configs) override {
        // The message is put together by hand here, so a change to the base request of
        // `ClientRequests` has to be considered here too.
        const engine::Dictionary event{{"type", base_configs_request},
                                       {"version", app_version_},
                                       {"device_id", device_id_},
                                       {"platform", engine::device::store},
                                       {"configs", std::move(configs)}};
        // The whole event travels as JSON text in one request parameter. The timeouts are fixed
        // numbers, because this class holds no parameters to read them from.
        return Send(http::HttpRequestBuilder({.is_network = &http::PhysicalNetworkController::IsNetwork})
                        .SetUrl(url_)
                        .SetProtocol("event")
                        .AddRequestHeader("content-type", "application/json")
                        .AddRequestParameter("event", engine::WriteJson(event))
                        .SetTimeout({.TimeoutProgress = 5, .TimeoutManual = 15, .TimeoutNative = 10})
                        .Build());
    }
    // Neither of these two is a coroutine, so they throw at the call and give no task to await.
    engine::Task<Answer> GetStaticFiles(List) override { throw engine::StateError("archives need the backend client"); }
    engine::Task<Answer> Download(std::string) override { throw engine::StateError("files need the backend client"); }

private:
    const std::string url_, device_id_, app_version_;
};

} // namespace

std::shared_ptr<IConfigServer> RequestsThroughClient(std::shared_ptr<IRlvManager> client,
                                                     std::shared_ptr<const GeneralConfigParameters> parameters) {
    return std::make_shared<ClientRequests>(std::move(client), std::move(parameters));
}

// Needs no client, which lets base configs load before the module is built.
std::shared_ptr<IConfigServer> PlainRequests(std::string url, std::string device_id, std::string app_version) {
    return std::make_shared<StandAloneRequests>(std::move(url), std::move(device_id), std::move(app_version));
}

} // namespace remote_configs

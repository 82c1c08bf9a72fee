/*
 * Builds the client for one server from what the builder has gathered. `Build` checks that there
 * is an address and a way to ping, and then the constructor of `WebClient` joins the parts: the
 * connection watch, the learned time-outs, the cache and the request manager that works with them.
 * The pings are attached last, because a ping made from a request model is itself sent through the
 * finished manager.
 */
#include "library/server/http/web_client.h"

#include "engine/net/in_process.h"
#include "library/server/http/connectivity/connection_handler.h"
#include "library/server/http/connectivity/network_observer.h"

namespace server::http {

static NetworkObserverParameters ObserverParametersOf(const RequestSettings& settings) {
    return {.PingIntervalServer = settings.PingIntervalServer(),
            .PingIntervalInternetConnection = settings.PingIntervalInternetConnection(),
            .CountFailBeforeServerProblem = settings.CountFailRequestWhenServerProblem(),
            .CountFailBeforeInternetProblem = settings.CountFailRequestWhenServerProblem()};
}

class WebBuilder::WebClient final : public IWebClient {
public:
    explicit WebClient(const WebBuilder& built)
        : logger_(built.CreateLogger("WebServices")),
          storage_(built.CreateDataStorage("WebServices")),
          observer_(ObserverParametersOf(built.settings_)),
          connection_(observer_, logger_),
          timeouts_(built.settings_.DynamicTimeouts, logger_),
          cache_(std::make_shared<http::CacheControl>(*storage_->GetOrCreateChild("Cache"), built.server_url_, nullptr,
                                                      logger_)),
          manager_({built.server_url_, connection_, timeouts_, requests_, CreateTransport(built),
                    WithOwnLogger(built.logger_of_), built.on_create_}) {
        storage_->GetOrCreateChild("DynamicTimeouts");
        // A pinger wins over a request model. `PingServer` takes `manager_`, so this can't move
        // into the initialiser of `observer_`, which runs before the manager exists.
        observer_.Init(built.pinger_ ? built.pinger_ : std::make_shared<PingServer>(built.ping_model_, manager_),
                       InternetPing(built));
        // Comes after `observer_.Init`, so that the observer has both its pings by then.
        connection_.Init();
    }

    INetworkObserver& NetworkObserver() override { return observer_; }
    ServerRequestManager& RequestManager() override { return manager_; }
    TimeoutRequestManager& TimeoutManager() override { return timeouts_; }
    http::CacheControl& CacheControl() override { return *cache_; }

private:
    // Runs while `manager_` is being initialised, so `cache_` must be filled by then. The network
    // check keeps `this` and asks the observer anew at each call, so it must not be called once
    // the client is gone.
    EngineHttpRequestFactory CreateTransport(const WebBuilder& built) {
        return {.is_network = [this] { return observer_.IsNetwork(); },
                .cache = cache_,
                .response_factory = built.mocks_.ResponseFactory,
                .assets = built.assets_};
    }
    RequestSurroundings::LoggerSource WithOwnLogger(RequestSurroundings::LoggerSource source) const {
        // Holds its own copy of the logger pointer instead of `this`, and so doesn't depend on the
        // client's lifetime. An empty source and a source that returns null both lead to the
        // client's logger.
        return [source = std::move(source), own = logger_](const IHttpRequestModel& model) {
            const auto logger = source ? source(model) : nullptr;
            return logger ? logger : own;
        };
    }
    // A game whose server is inside the program has no business with the internet.
    static std::shared_ptr<IPing> InternetPing(const WebBuilder& built) {
        const auto pinger = PingService::InternetPing();
        const std::vector<std::string>& sites = built.settings_.PingSites;
        const bool asks_server = sites.empty() || engine::net::IsInProcess(built.server_url_);
        // Sites that the pinger has already are left alone, whatever these settings say.
        // Otherwise, with no sites in the settings or a server in this process, the list is just
        // the server's own address.
        if (!pinger->HasSites()) pinger->SetSites(asks_server ? std::vector{built.server_url_} : sites);
        return pinger;
    }

    // Members are constructed in the order declared here, whatever the order of the initialiser
    // list. The logger and the storage come first because later members are built from them.
    std::shared_ptr<core::logging::ILogging> logger_;
    std::shared_ptr<core::io::DataStorage> storage_;
    http::NetworkObserver observer_;
    ConnectionHandler connection_;
    TimeoutRequestManager timeouts_;
    std::shared_ptr<http::CacheControl> cache_;
    // Destroyed before the members above, on which the requests rely.
    RequestOwner requests_;
    // Last, because it is built from the members above, and therefore the first to be destroyed.
    ServerRequestManager manager_;
};

WebBuilder& WebBuilder::SetServerPing(std::shared_ptr<IPing> pinger) {
    ping_model_ = nullptr;
    return Set(pinger_, std::move(pinger));
}

WebBuilder& WebBuilder::SetServerPing(std::shared_ptr<IHttpRequestModel> model) {
    // Without this an earlier pinger would still win, since the constructor looks at `pinger_`
    // first.
    pinger_ = nullptr;
    return Set(ping_model_, std::move(model));
}

std::shared_ptr<IWebClient> WebBuilder::Build() const {
    // Throws before any part is created, so a failed build leaves nothing running.
    Validate();
    return std::make_shared<WebClient>(*this);
}

void WebBuilder::Validate() const {
    if (server_url_.empty())
        throw engine::StateError("[WebBuilder] Server url is null or empty.\nCall SetServerUrl before build.");
    if (!pinger_ && !ping_model_)
        throw engine::StateError("[WebBuilder] IPing or IHttpRequestModel for server(" + server_url_ +
                                 ") not exist.\nCall SetServerPing before build.");
}

} // namespace server::http

#include "library/analytics_clients/ulvo/umd.h"

#include <fmt/format.h>

#include "engine/graphics/screen.h"
#include "library/analytics_clients/ulvo/basics/debug_logger.h"
#include "library/analytics_clients/ulvo/events/service_events.h"
#include "library/server/http/connectivity/pingers.h"
#include "library/server/http/web_client.h"

namespace ulvo {
namespace {

namespace http = server::http;

std::weak_ptr<UMD> instance;

// Keys that every package contains anyway; the player's attributes may not contradict them.
constexpr std::string_view reserved_attributes[]{"app_id",   "user_id", "install_time", "appsflyer_id",
                                                 "platform", "version", "country",      "is_test"};

// The client never pings the collector.
struct EmptyPing final : http::IPing {
    bool IsPing() const override { return false; }
    void Ping() override {}
    void PingAll() override {}
    void StopPing() override {}
};

std::shared_ptr<http::IWebClient> BuildWebClient(const UMDOptions& options, const UMD::Logger& logger) {
    return http::WebBuilder::New()
        .SetServerUrl(options.ServerUrl())
        .SetServerPing(std::make_shared<EmptyPing>())
        .SetLogger(logger)
        .SetLoggerFilter(options.config.logger_filter_state)
        .SetDataStorageRoot(Consts::ModuleTag)
        .SetDataCrypt(options.log_is_crypt)
        .Build();
}

UMD::Logger FileLogger(const UMDOptions& options) {
    const auto logger = std::make_shared<core::logging::DebugLogger>(Consts::ModuleTag, Consts::ModuleTag,
                                                                     core::io::CryptControl(options.log_is_crypt));
    logger->SetFilterState(options.config.logger_filter_state);
    return logger;
}

} // namespace

// --- beginning ---

std::shared_ptr<UMD> UMD::InitInstance(UMDOptions options, Logger logger) {
    if (HasInstance()) return Instance();
    if (options.AppId().empty()) throw engine::ArgumentError("UMDOptions.AppId is incorrect");
    if (!options.preferences) throw engine::ArgumentError("UMDOptions has no preferences");
    if (!logger) logger = FileLogger(options);
    const std::shared_ptr<UMD> client(new UMD(std::move(options), logger));
    instance = client;
    return client;
}

std::shared_ptr<UMD> UMD::Instance() {
    if (!HasInstance()) throw engine::StateError("UMD: it's required to call InitInstance first.");
    return instance.lock();
}

bool UMD::HasInstance() { return !instance.expired(); }

UMD::UMD(UMDOptions options, const Logger& logger)
    : options_(std::move(options)), web_(BuildWebClient(options_, logger)) {
    DebugLogger::SetLogger(logger);
    DebugLogger::Log(fmt::format("UlVO Client version {}", Consts::Version));
    DebugLogger::Log("UMD Initialized",
                     {"AppId: " + options_.AppId(), "Version: " + options_.AppVersion(),
                      "PlatformId: " + options_.PlatformId(), "UserId(SharingDeviceId): " + options_.sharing_device_id,
                      "GlobalId(UserUid): " + options_.global_id, "AppsflyerId: " + options_.appsflyer_id});
    host_.StartRoutine(StartWhenReady());
}

UMD::~UMD() { DebugLogger::SetLogger(nullptr); }

engine::Routine UMD::StartWhenReady() {
    http::IWebObserver& internet = web_->NetworkObserver().Internet();
    bool is_checked = false;
    const engine::Subscription checks = internet.PingComplete.Subscribe([&] { is_checked = true; });
    while (!is_checked || !queue_.IsLoaded()) {
        // Asks in every frame: all web clients share one internet check, and another client may cancel it.
        if (!is_checked) internet.Ping();
        co_await engine::NextFrame();
    }
    // Waits for the window, as one of the first events describes the graphics card.
    const auto& screen = engine::scene::World::Current()->Part<engine::graphics::Screen>();
    while (screen.IsWindowComing()) co_await engine::NextFrame();
    Start();
}

void UMD::StartSessions() {
    session_.emplace(options_, internal_options_, factory_, storage_, web_->NetworkObserver().Internet());
    auto& control = session_control_.emplace(options_.config.session_timeout, *session_, host_);
    subscriptions_ += control.SessionStarted.Subscribe([this](const UMDEvent& start) {
        DebugLogger::Log("Session started id(" + start.session_id + ")");
        queue_.Add(start);
    });
    subscriptions_ += control.SessionEnded.Subscribe([this](const UMDEvent& end) {
        DebugLogger::Log(fmt::format("UMD Session ended. Session duration was {} secs. | Termination: {}",
                                     end.GetValue("duration").value_or(""), end.GetValue("reason").value_or("")));
        queue_.Add(end);
    });
    subscriptions_ += control.SessionChanged.Subscribe([this](std::uint32_t id) { internal_options_.session_id = id; });
    control.Start();
}

void UMD::Start() {
    StartSessions();
    is_started_ = true;
    if (!session_->IsFirstSessionPassed()) {
        session_->SetFirstSessionFlag();
        LogEvent(UMDConstant::FirstSessionEventName, options_.first_session_parameters);
    }
    for (ServiceEvent& event : ServiceEventsProvider::ServiceEvents(options_))
        LogEvent(event.name, std::move(event.parameters));
    for (const CachedEvent& event : std::exchange(cached_, {})) LogEvent(event.name, event.parameters, event.kind);
    if (options_.observer_data_listener) feeds_.Listen(*options_.observer_data_listener);
    sender_.StartProcessing();
}

// --- events ---

void UMD::LogEvent(const std::string& name, Parameters parameters, UMDEventType kind) {
    if (name.empty()) throw engine::ArgumentError("eventType");
    if (name == update_attributes_event && parameters) {
        for (const std::string_view key : reserved_attributes) parameters->Remove(key);
        const engine::Value* const email = parameters->Find(EmailUpdater::EmailParameterName);
        if (email && email->IsText() && !email->As<std::string>().empty()) emails_.SendEmail(email->As<std::string>());
    }
    Register(name, std::move(parameters), kind);
}

void UMD::Register(const std::string& name, Parameters parameters, UMDEventType kind) {
    if (!is_started_) return cached_.push_back({name, kind, std::move(parameters)});
    DebugLogger::Log("UMD event \"" + name + "\" Registered");
    queue_.Add(factory_.Create(internal_options_.session_id, name, parameters.get(), kind));
}

void UMD::LogEvent(UMDEvent event) {
    if (event.Json().empty()) event.UpdateJson();
    queue_.Add(event);
}

// --- who plays ---

void UMD::UpdateAppsFlyerId(const std::string& id) {
    if (id.empty()) return;
    DebugLogger::Log("UpdateAppsFlyerId", {id});
    options_.appsflyer_id = id;
}

void UMD::UpdateUserUid(const std::string& id) {
    if (id.empty()) return;
    DebugLogger::Log("UpdateUserUid", {id});
    options_.global_id = id;
}

void UMD::SetSharingDeviceId(const std::string& id) {
    if (id.empty() || !IsCanSetSharingDeviceId()) return;
    DebugLogger::Log("SetSharingDeviceId", {id});
    options_.sharing_device_id = id;
    sender_.ForceSendPackage();
}

void UMD::UpdateUserAttributes(Parameters attributes) {
    if (attributes) LogEvent(update_attributes_event, std::move(attributes));
}

void UMD::SetEmail(const std::string& email) {
    if (email.empty()) return;
    emails_.SendEmail(email, [this](const std::string& address) {
        const engine::Dictionary attributes{{EmailUpdater::EmailParameterName, address}};
        Register(update_attributes_event, std::make_shared<engine::Dictionary>(attributes), UMDEventType::Game);
    });
}

} // namespace ulvo

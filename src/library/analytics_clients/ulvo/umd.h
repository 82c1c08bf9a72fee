// The client itself. Every event goes into the queue, which the sender empties:
//
//     LogEvent --> queue (and its file) --> sender --> collector
//
// The client starts after its first internet check, whatever the result, because the first event of a session reports
// the state of the network. Until then events are only kept in memory.
#pragma once

#include "library/analytics_clients/ulvo/feeds/external_events.h"
#include "library/analytics_clients/ulvo/feeds/updaters.h"
#include "library/analytics_clients/ulvo/sending/sender.h"
#include "library/analytics_clients/ulvo/sessions/timeout_control.h"

namespace ulvo {

class UMD final : public IUlvoClient {
public:
    using Logger = std::shared_ptr<core::logging::ILogging>;

    // Creates the client, or returns the one that exists: there is one at a time. Throws `ArgumentError` for options
    // that it can't run with. Without a logger the client writes a log file of its own.
    static std::shared_ptr<UMD> InitInstance(UMDOptions options, Logger logger = {});
    // Throws `StateError` when there is none.
    static std::shared_ptr<UMD> Instance();
    static bool HasInstance();
    ~UMD() override;
    // Whether the client has started. Before that, events wait in memory only, and `ForceSaveEvents` does not save
    // them.
    bool IsStarted() const { return is_started_; }

    using IUMD::LogEvent;
    void LogEvent(const std::string& name, Parameters parameters, UMDEventType kind = UMDEventType::Game) override;
    // Puts a finished event into the queue, even before the client has started.
    void LogEvent(UMDEvent event);

    void UpdateAppsFlyerId(const std::string& id) override;
    void UpdateUserUid(const std::string& id) override;
    void UpdateUserAttributes(Parameters attributes) override;
    void SetSharingDeviceId(const std::string& id) override;
    bool IsCanSetSharingDeviceId() const override { return options_.sharing_device_id.empty(); }
    void SetEmail(const std::string& email) override;
    void ForceSaveEvents() override { queue_.Save(); }

private:
    struct CachedEvent {
        std::string name;
        UMDEventType kind;
        Parameters parameters;
    };

    UMD(UMDOptions options, const Logger& logger);
    engine::Routine StartWhenReady();
    void StartSessions();
    void Start();
    void Register(const std::string& name, Parameters parameters, UMDEventType kind);

    UMDOptions options_;
    const UMDCrypt crypt_{options_.settings};
    UMDStorage storage_{*options_.preferences};
    UMDInternalOptions internal_options_{options_, storage_};
    UMDEventFactory factory_;
    const std::shared_ptr<server::http::IWebClient> web_;
    UMDUpdateManager host_;

    UMDEventPacketsListManager queue_{std::make_shared<UMDEventPacketsIO>(options_.io_path, options_.client_io, crypt_),
                                      host_};
    UMDEventPacketsSender sender_{options_, internal_options_, crypt_, queue_, host_};
    ContactSender contacts_{*web_, options_, crypt_};
    EmailUpdater emails_{contacts_, storage_, host_};
    PushTokenUpdater push_tokens_{contacts_, options_, storage_, host_};
    ExternalEventsProvider feeds_{*this, internal_options_, push_tokens_};

    bool is_started_ = false;
    std::vector<CachedEvent> cached_;
    // Both exist once the client has started.
    std::optional<UMDSessionInfoHolder> session_;
    std::optional<UMDSessionTimeoutControl> session_control_;
    engine::Subscriptions subscriptions_;
};

} // namespace ulvo

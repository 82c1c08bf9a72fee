// Names and figures that the collector, or the files on players' devices, rely on.
#pragma once

#include <cstddef>

namespace ulvo {

struct Consts {
    static constexpr const char* ModuleTag = "UlVOClient";
    static constexpr const char* Version = "1.36.3";
    // A packaged text: "True" marks all packages as tests, unless the config says otherwise.
    static constexpr const char* InfoFileName = "ulvo_info";
};

struct UMDConstant {
    static constexpr const char* LogEndpoint = "/collect/game_events";
    static constexpr const char* EmailEndPoint = "/collect/email";
    static constexpr const char* TokenEndPoint = "/collect/push_token";

    static constexpr const char* FirstSessionEventName = "first_session";
    static constexpr const char* DefaultPlatformId = "googleplay";

    // --- how many events may be in flight at one time ---
    static constexpr std::size_t MaxPacketsInProcessWifi = 100, MaxPacketsInProcessMobile = 10;
    static constexpr std::size_t MaxSizeEventsFileInBytesWithoutLength = 5 << 20;

    // --- seconds ---
    static constexpr float MaxResponsePause = 10, EventPackagesSavePause = 10, SessionTickTime = 30;
    static constexpr int DefaultSessionTimeout = 600;

    // --- keys of the preferences ---
    static constexpr const char* InstallTime = "UMD_install_time";
    static constexpr const char* FirstSessionFlagKey = "UMD_first_session";
    static constexpr const char* SessionId = "UMD_session_id";
    static constexpr const char* SessionTick = "UMD_session_tick";
    static constexpr const char* NetworkState = "UMD_network_state";
    static constexpr const char* SessionStartProperties = "UMD_session_start_properties";
    static constexpr const char* SessionEndProperties = "UMD_session_end_properties";
    static constexpr const char* EmailSaveKey = "UlVOClient_email";
    static constexpr const char* TokensSaveKey = "UlVOClient_PushTokens";
    static constexpr const char* AppsFlyerIdKey = "UlVOClient::appsflyer_id";
};

} // namespace ulvo

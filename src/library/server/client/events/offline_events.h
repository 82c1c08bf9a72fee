// What may happen to a game that needs its server.
#pragma once

#include "engine/base/enumeration.h"

namespace server {

NAMED_ENUM(OfflineEventType, std::int32_t, DesyncData, BadAuth, BadAuthData, BadResponse, LostConnect, RestoreConnect,
           NeedConnect, PingConnect)

struct EventData {
    OfflineEventType type;
    std::string reason, id;

    bool operator==(const EventData&) const = default;
    // Compares the types, and of the texts only those that are not empty in `other`.
    bool Matches(const EventData& other) const {
        return type == other.type && (other.reason.empty() || reason == other.reason) &&
               (other.id.empty() || id == other.id);
    }
    std::string ToString() const { return "Type(" + engine::ToText(type) + ") Reason(" + reason + ") ID(" + id + ")"; }
};

struct OfflineEvents {
    using enum OfflineEventType;
    static constexpr const char *Profile = "Profile", *RlvServer = "RlvServer", *Internet = "Internet";

    static inline const EventData BadToken{BadResponse, "BadToken", ""};
    static inline const EventData NeedAuth{BadResponse, "NeedAuth", ""};
    static inline const EventData ProfileBadToken{BadResponse, "BadToken", Profile};
    static inline const EventData ProfileNeedAuth{BadResponse, "NeedAuth", Profile};
    static inline const EventData ProfileUnknownServerResponseError{BadResponse, "UnknownServerResponseError", Profile};
    static inline const EventData ProfileBadDataAuth{BadAuthData, "BadDataAuth", Profile};
    static inline const EventData ProfileDesyncData{DesyncData, "", Profile};
    static inline const EventData RlvServerLostConnect{LostConnect, "", RlvServer};
    static inline const EventData RlvServerRestoreConnect{RestoreConnect, "", RlvServer};
    static inline const EventData RlvServerNeedConnect{NeedConnect, "", RlvServer};
    static inline const EventData RlvServerPingConnect{PingConnect, "", RlvServer};
    static inline const EventData RlvServerBadResponse{BadResponse, "", RlvServer};
    static inline const EventData InternetLostConnect{LostConnect, "", Internet};
    static inline const EventData InternetRestoreConnect{RestoreConnect, "", Internet};
    static inline const EventData InternetNeedConnect{NeedConnect, "", Internet};
    static inline const EventData InternetPingConnect{PingConnect, "", Internet};
};

} // namespace server

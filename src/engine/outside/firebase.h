// Another company's family of services. The others, and `ICrashlytics`, can be used once `IFirebase` is available.
#pragma once

#include <map>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/enumeration.h"
#include "engine/waiting/task.h"

namespace engine::outside {

// Whether the services can be used on this device, by their own numbers.
NAMED_ENUM(DependencyStatus, std::int32_t, Available = 0, UnavailableOther = 7)

struct FirebaseApp {
    std::string name;
};

class IFirebase {
public:
    virtual ~IFirebase() = default;
    // Whether the device has all that the services need. It may throw, and may never end.
    virtual Task<DependencyStatus> CheckAndFixDependenciesAsync() = 0;
    virtual const FirebaseApp& DefaultInstance() = 0;
};

class IFirebaseAnalytics {
public:
    virtual ~IFirebaseAnalytics() = default;

    struct Parameter {
        std::string name;
        std::variant<std::int64_t, double, std::string> value;
        bool operator==(const Parameter&) const = default;
    };
    virtual void LogEvent(std::string name, std::vector<Parameter> parameters) = 0;

    enum class ConsentType { AdStorage, AnalyticsStorage, AdUserData, AdPersonalization };
    enum class ConsentStatus { Granted, Denied };
    using Consent = std::map<ConsentType, ConsentStatus>;
    virtual void SetConsent(Consent consent) = 0;
};

// Push messages. The tasks throw when they fail.
class IFirebaseMessaging {
public:
    virtual ~IFirebaseMessaging() = default;
    virtual void SetTokenRegistrationOnInitEnabled(bool is_enabled) = 0;
    // Asks the player whether notifications may be shown.
    virtual Task<> RequestPermissionAsync() = 0;
    virtual Task<std::string> GetTokenAsync() = 0;
};

} // namespace engine::outside

#pragma once

#include "engine/outside/firebase.h"
#include "library/core/tasks/task_source.h"

namespace firebase {

using engine::outside::DependencyStatus;

NAMED_ENUM(InitErrorType, std::int32_t, None, Timeout, BadStatus, Exception)

struct FailureInfo {
    InitErrorType TypeError = InitErrorType::None;
    // None when the check has not given one.
    std::optional<DependencyStatus> FirebaseStatus;
    std::string Error;
    // From 1.
    int TryAttempt = 0;
    // Whether another attempt follows.
    bool IsAutoRestartInit = false;
};

// The module that brings the other company's services up.
class IFirebaseWrapper {
public:
    virtual ~IFirebaseWrapper() = default;
    // Begins, unless it runs or has succeeded. The answer says how far it is.
    virtual core::tasks::ITaskSourceState& Init() = 0;
    // Null until it has succeeded.
    virtual const engine::outside::FirebaseApp* App() const = 0;

    // After every attempt that fails.
    engine::Event<const FailureInfo&> InitFailed;
    engine::Event<> InitSucceed;
};

} // namespace firebase

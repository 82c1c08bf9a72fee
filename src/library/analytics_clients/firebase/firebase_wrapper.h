#pragma once

#include "engine/outside/firebase.h"
#include "library/core/tasks/task_source.h"

namespace firebase {

using engine::outside::DependencyStatus;

NAMED_ENUM(InitErrorType, std::int32_t, None, Timeout, BadStatus, Exception)

struct FailureInfo {
    InitErrorType TypeError = InitErrorType::None;
    // None when the dependency check has given no status.
    std::optional<DependencyStatus> FirebaseStatus;
    std::string Error;
    // The number of the failed attempt, counted from 1.
    int TryAttempt = 0;
    // Whether another attempt follows.
    bool IsAutoRestartInit = false;
};

// The module that starts Firebase.
class IFirebaseWrapper {
public:
    virtual ~IFirebaseWrapper() = default;
    // Begins the start unless it is running or has succeeded. Returns the state of the start, which can be awaited.
    virtual core::tasks::ITaskSourceState& Init() = 0;
    // Null until the start has succeeded.
    virtual const engine::outside::FirebaseApp* App() const = 0;

    // Raised after every failed attempt.
    engine::Event<const FailureInfo&> InitFailed;
    engine::Event<> InitSucceed;
};

} // namespace firebase

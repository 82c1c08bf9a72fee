#pragma once

#include "library/core/tasks/task_source.h"

namespace firebase {

// The module that brings the other company's services up.
class IFirebaseWrapper {
public:
    virtual ~IFirebaseWrapper() = default;
    // Begins, unless it runs or has succeeded. The answer says how far it is.
    virtual core::tasks::ITaskSourceState& Init() = 0;
};

} // namespace firebase

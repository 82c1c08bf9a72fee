#pragma once

#include "engine/base/enumeration.h"

namespace accounts {

// `Process` while an attempt runs; `Available` before it, and after one that failed.
NAMED_ENUM(LoginStatus, std::int32_t, NotAvailable, Available, Process, Logged)

} // namespace accounts

#pragma once

#include "engine/base/log.h"

namespace engine {

// For a call to others whose failure must not end the caller's own work: what it throws is logged.
void Guarded(std::string_view log_sender, const auto& call) {
    try {
        call();
    } catch (...) {
        LogCurrentException(log_sender);
    }
}

} // namespace engine

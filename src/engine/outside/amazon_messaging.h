#pragma once

#include <functional>
#include <string>

namespace engine::outside {

// The maker's plug-in for push messages on the devices of another store. It calls back on a thread of its own.
class IAmazonMessaging {
public:
    virtual ~IAmazonMessaging() = default;

    struct Callbacks {
        std::function<void(std::string token)> on_push_token_obtained;
        std::function<void(std::string error)> on_error;
        std::function<void(std::string tag, int message_type, std::string message)> on_log;
        bool is_debug_mode = false;
    };
    virtual void SetCallbacks(Callbacks callbacks) = 0;
    // Answered by a token or an error.
    virtual void GetPushToken() = 0;
};

} // namespace engine::outside

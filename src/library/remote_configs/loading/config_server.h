// The requests that the remote configs send to a server.
#pragma once

#include "engine/waiting/task.h"
#include "library/remote_configs/parameters.h"

namespace remote_configs {

class IConfigServer {
public:
    struct Answer {
        // All fields but `type` are set.
        LoadStatusArgs status;
        // The body of the answer, even if `is_error` is set.
        std::string text;
        bool is_error = false;
    };

    virtual ~IConfigServer() = default;
    // The task of every request ends, in a later frame, even if no answer comes.
    virtual engine::Task<Answer> GetConfigs(TypeConfig family, engine::List configs) = 0;
    virtual engine::Task<Answer> GetStaticFiles(engine::List files) = 0;
    virtual engine::Task<Answer> Download(std::string url) = 0;
};

} // namespace remote_configs

// What the configs ask of a server.
#pragma once

#include "engine/waiting/task.h"
#include "library/remote_configs/parameters.h"

namespace remote_configs {

class IConfigServer {
public:
    struct Answer {
        // But for its family.
        LoadStatusArgs status;
        // Whatever came, also with an error.
        std::string text;
        bool is_error = false;
    };

    virtual ~IConfigServer() = default;
    // All end, on a later frame.
    virtual engine::Task<Answer> GetConfigs(TypeConfig family, engine::List configs) = 0;
    virtual engine::Task<Answer> GetStaticFiles(engine::List files) = 0;
    virtual engine::Task<Answer> Download(std::string url) = 0;
};

} // namespace remote_configs

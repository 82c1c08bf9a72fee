// Collects the configs that are asked for at about the same time into a few requests of even size.
#pragma once

#include "engine/waiting/task.h"
#include "library/remote_configs/loading/records.h"

namespace remote_configs {

class ConfigRequestsButcher {
public:
    using Batch = std::vector<ConfigRequestData>;
    // Sends one request, and sees to it that `Complete` is called for each entry of the batch. When it throws, the
    // tasks of these entries fail.
    using Sender = std::function<void(const Batch&)>;

    ConfigRequestsButcher(Sender send, std::function<int()> delay_in_ms, std::size_t largest_batch)
        : send_(std::move(send)), delay_in_ms_(std::move(delay_in_ms)), largest_batch_(largest_batch) {}

    // Requests a config. Callers that ask for the same config before its answer has come share one task.
    engine::Task<ConfigResult> Load(const ConfigRequestData& config);
    // Ends the task of this config with the result. Does nothing when nobody waits for the config.
    void Complete(const ConfigRequestData& config, ConfigResult result);

private:
    struct Waiting {
        ConfigRequestData config;
        engine::Completion<ConfigResult> completion;
        bool is_sent = false;
    };

    engine::Routine SendSoon();
    void Send(const Batch& batch);
    std::optional<Waiting> Take(const ConfigRequestData& config);

    const Sender send_;
    const std::function<int()> delay_in_ms_;
    const std::size_t largest_batch_;
    std::vector<Waiting> waiting_;
    bool is_send_coming_ = false;
    engine::Routine sending_;
};

} // namespace remote_configs

// Collects the configs that are asked for at about the same time into a few requests of even size.
#pragma once

#include "engine/waiting/task.h"
#include "library/remote_configs/loading/records.h"

namespace remote_configs {

class ConfigRequestsButcher {
public:
    using Batch = std::vector<ConfigRequestData>;
    // Sends one request, and sees to it that `Complete` is called for each of its entries. When it throws, they fail.
    using Sender = std::function<void(const Batch&)>;

    ConfigRequestsButcher(Sender send, std::function<int()> delay_in_ms, std::size_t largest_batch)
        : send_(std::move(send)), delay_in_ms_(std::move(delay_in_ms)), largest_batch_(largest_batch) {}

    // Who asks for the same while it is under way gets the same task.
    engine::Task<ConfigResult> Load(const ConfigRequestData& config);
    // Does nothing when nobody waits for it.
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

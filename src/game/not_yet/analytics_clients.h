// In place of a library module that the diagnostics count on.
#pragma once

#include "library/core/modules/module_controller.h"

namespace not_yet {

// The last events that would have gone to the collector.
struct UnsentEvents {
    std::deque<std::pair<std::string, engine::Dictionary>> last;
};

class UlvoClient final : public core::modules::ModuleController<UnsentEvents> {
public:
    explicit UlvoClient(core::modules::DynamicParametersObserver& shared) : shared_(shared) {}

    std::string Id() const override { return "UlvoClient"; }
    std::vector<core::modules::ParameterKey> GetAvailableParameters() const override { return {send}; }

private:
    static constexpr auto send = core::modules::keys::ulvo_send_method;

    engine::Task<std::shared_ptr<UnsentEvents>> StartProcessCreateModule() override {
        const auto events = std::make_shared<UnsentEvents>();
        shared_.SetParameter(send, [events](const std::string& event, const engine::Dictionary& parameters) {
            if (events->last.size() == 20) events->last.pop_front();
            events->last.emplace_back(event, parameters);
        });
        co_return events;
    }

    core::modules::DynamicParametersObserver& shared_;
};

} // namespace not_yet

// In place of two library modules that the diagnostics count on.
#pragma once

#include "library/analytics_clients/firebase/firebase_wrapper.h"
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

// There is nothing to bring up, so it is ready as soon as it is asked.
class FirebaseWrapper final : public core::modules::ModuleController<firebase::IFirebaseWrapper> {
public:
    explicit FirebaseWrapper(core::modules::DynamicParametersObserver&) {}
    std::string Id() const override { return "FirebaseWrapper"; }

private:
    struct Ready final : firebase::IFirebaseWrapper {
        core::tasks::TaskSource start;
        core::tasks::ITaskSourceState& Init() override {
            if (start.IsSuccess()) return start;
            start.Start();
            start.TaskSuccess();
            return start;
        }
    };
    engine::Task<std::shared_ptr<Module>> StartProcessCreateModule() override { co_return std::make_shared<Ready>(); }
};

} // namespace not_yet

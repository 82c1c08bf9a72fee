#pragma once

#include "engine/outside/firebase.h"
#include "stand_ins/common/own_files.h"
#include "stand_ins/common/recent.h"

namespace stand_ins::telemetry {

// Services that are always available, send nothing, and remember the last events. They must not log, as every line of
// the log is handed to them.
class Firebase final : public engine::outside::IFirebase,
                       public engine::outside::IFirebaseAnalytics,
                       public engine::outside::IFirebaseMessaging {
public:
    using DependencyStatus = engine::outside::DependencyStatus;

    // Each of the errors is thrown by its call unless it is empty.
    struct Behaviour {
        DependencyStatus status = DependencyStatus::Available;
        float seconds_of_check = 0;
        std::string check_error, permission_error, token_error;

        static void Describe(auto& type) {
            type.Field("status", &Behaviour::status);
            type.Field("seconds_of_check", &Behaviour::seconds_of_check);
            type.Field("check_error", &Behaviour::check_error);
            type.Field("permission_error", &Behaviour::permission_error);
            type.Field("token_error", &Behaviour::token_error);
        }
    };
    Behaviour behaviour = ReadBehaviour<Behaviour>("Firebase");

    // --- what it was told ---
    struct LoggedEvent {
        std::string name;
        std::vector<Parameter> parameters;
    };
    Recent<LoggedEvent> events;
    Consent consent;
    int checks = 0, permission_requests = 0;
    bool registers_token_on_init = true;

    // The device's push token, which is the same in every run.
    static std::string Token();

    engine::Task<DependencyStatus> CheckAndFixDependenciesAsync() override;
    const engine::outside::FirebaseApp& DefaultInstance() override { return app_; }

    void LogEvent(std::string name, std::vector<Parameter> parameters) override {
        events.Add({std::move(name), std::move(parameters)});
    }
    void SetConsent(Consent given) override { consent = std::move(given); }

    void SetTokenRegistrationOnInitEnabled(bool is_enabled) override { registers_token_on_init = is_enabled; }
    engine::Task<> RequestPermissionAsync() override;
    engine::Task<std::string> GetTokenAsync() override;

private:
    const engine::outside::FirebaseApp app_{"default"};
};

} // namespace stand_ins::telemetry

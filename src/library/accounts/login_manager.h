// The registry of logins, one for each network. Once the player has answered the questions about personal data, it lets
// each of them do what its config wants at the start.
#pragma once

#include "library/accounts/login.h"
#include "library/core/modules/module_controller.h"

namespace accounts {

NAMED_ENUM(LoginManagerState, std::int32_t, Init, WaitConditions, Start)

class LoginManager final {
public:
    using Condition = std::function<bool()>;
    LoginManager(Condition condition_before_start, std::shared_ptr<core::logging::ILogging> logger);

    LoginManagerState GetState() const { return state_; }
    engine::Event<LoginManagerState> ChangeState;

    // False, with an error in the log, for a second login of a type and for one that is no `LoginBase`.
    bool TryAdd(std::shared_ptr<ILogin> login);
    // Null, with a warning in the log, for a type without a login.
    std::shared_ptr<ILogin> Get(std::string_view type) const;
    std::shared_ptr<ILogin> Get(LoginType type) const { return Get(engine::ToText(type)); }
    const std::vector<std::shared_ptr<ILogin>>& GetAll() const { return logins_; }

    // Logs in with every network, dialogs allowed, and succeeds when all have. Later calls get the same task.
    std::shared_ptr<core::tasks::ITaskSourceState> AutoLogin();

private:
    engine::Routine WaitConditionsBeforeStart(Condition condition);
    void SetState(LoginManagerState state);
    std::shared_ptr<ILogin> Find(std::string_view type) const;

    const std::shared_ptr<core::logging::ILogging> logger_;
    std::vector<std::shared_ptr<ILogin>> logins_;
    LoginManagerState state_ = LoginManagerState::Init;
    std::shared_ptr<core::tasks::TaskSource> auto_login_;
    engine::Routine start_;
};
using ILoginManager = LoginManager;

// --- as a library module ---

struct Config : core::modules::BaseConfig {
    static void Describe(auto& type) { type.template Base<BaseConfig>(); }
};

class LoginManagerBuilder final : public core::modules::ModuleBuilder<LoginManagerBuilder, ILoginManager, Config> {
public:
    static constexpr const char* module_tag = "LoginManager";

    LoginManagerBuilder& SetConditionsBeforeStart(LoginManager::Condition condition) {
        return Set(condition_, std::move(condition));
    }

private:
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "1.4.0"}; }
    std::shared_ptr<ILoginManager> CreateModule(const core::modules::BuilderInfo& parts) override {
        return std::make_shared<LoginManager>(condition_, parts.logger);
    }

    LoginManager::Condition condition_;
};

class LoginManagerController final
    : public core::modules::ModuleControllerExtension<ILoginManager, LoginManagerBuilder> {
public:
    explicit LoginManagerController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, Builder::module_tag) {}

    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override {
        return {core::modules::keys::personal_consent_wait};
    }

private:
    void OnInitModule(LoginManagerBuilder& builder) override {
        builder.SetConditionsBeforeStart(Observer().GetParameter(core::modules::keys::personal_consent_wait));
    }
};

} // namespace accounts

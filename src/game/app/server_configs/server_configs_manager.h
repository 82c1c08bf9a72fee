#pragma once

#include <set>

#include "game/app/api/library_modules.h"
#include "game/app/api/server_configs.h"
#include "game/game_analytics/api/ab_tests.h"
#include "library/remote_configs/general_configs.h"

namespace app::server_configs {

// Without the library of remote configs, the local defaults are all that there is.
class ServerConfigsManager final : public IServerConfigsManager {
public:
    ServerConfigsManager(library_modules::IMasterModuleController& registry, ILocalConfigsProvider& packaged,
                         engine::Later<game_analytics::ab_tests::IAbTestsManager> ab_tests)
        : registry_(registry), packaged_(packaged), ab_tests_(ab_tests) {}

    enum class Source { Server, LocalOnly };
    // Gives the library the local defaults.
    void Initialize(Source source);
    // Asks the server for every config that has one. What does not come stays as it was.
    engine::Task<> UpdateConfigs();

    // --- for an entry of the start, which may fail because of a config that it has read ---
    void ForgetReadConfigs() { read_configs_.clear(); }
    // The server's copies of those read since then make way for older or packaged ones. False when there were none.
    bool RejectReadConfigs();

    ServerConfigsStates State() const override { return state_; }
    bool HasConfig(std::string_view config_id, TypeConfig type) const override;
    core::serialize::DataRepository GetConfigData(std::string_view config_id, TypeConfig type) const override;
    engine::Task<std::optional<core::serialize::DataRepository>> LoadConfigData(std::string config_id,
                                                                                TypeConfig type) override;
    std::shared_ptr<remote_configs::ConfigController> GetConfigProvider(std::string_view config_id,
                                                                        TypeConfig type) const override;

private:
    core::serialize::DataRepository InPlaceOfUnreadable(std::string_view config_id,
                                                        std::exception_ptr error) const override;
    // False when the config shows no copy of the server's.
    bool Reject(const std::string& name, std::string_view reason) const;
    void RejectUnlessLikePackaged(const std::string& name) const;
    // Empty when the game comes without it.
    core::serialize::DataRepository Packaged(std::string_view config_id) const;
    bool IsPackaged(std::string_view config_id) const;
    // Null when it has failed to begin.
    std::shared_ptr<remote_configs::IGeneralConfigs> Library() const;
    // Whether the device or the server has brought it.
    bool Has(const std::string& name, TypeConfig type) const;
    // The config of the player's test group.
    std::string ConvertConfigId(std::string_view config_id) const { return ab_tests_->GetConfigOverride(config_id); }
    // The same, or `config_id` itself where there is no such config.
    std::string NameToRead(std::string_view config_id, TypeConfig type) const;
    void LogDebug(const std::string& text) const;

    library_modules::IMasterModuleController& registry_;
    ILocalConfigsProvider& packaged_;
    engine::Later<game_analytics::ab_tests::IAbTestsManager> ab_tests_;
    ServerConfigsStates state_ = ServerConfigsStates::NotReady;
    Source source_ = Source::LocalOnly;
    mutable std::set<std::string> read_configs_;
};

} // namespace app::server_configs

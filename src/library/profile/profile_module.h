// The library module of the profile: its builder and its controller. The module is built once there is a client of the
// game's server, and the game must give the builder a rule for collisions.
#pragma once

#include "library/core/modules/module_controller.h"
#include "library/profile/collisions/collision.h"
#include "library/profile/config.h"
#include "library/profile/data_profile.h"

namespace server {
class IRlvManager;
}

namespace profile {

inline constexpr const char* module_tag = "DataProfile";

// The first load has begun when `Build` returns.
class ProfileBuilder final : public core::modules::ModuleBuilder<ProfileBuilder, IDataProfile, Config> {
public:
    ProfileBuilder& SetRlvManager(std::shared_ptr<server::IRlvManager> manager) {
        return Set(manager_, std::move(manager));
    }
    ProfileBuilder& SetProfileCollisionResolver(std::shared_ptr<IResolveCollisionProfileDataControl> resolver) {
        return Set(resolver_, std::move(resolver));
    }
    // The player's id in an earlier edition: the server brings that profile over before anything else is done.
    ProfileBuilder& SetMigrationUid(std::string uid) {
        config_.wait_migration_on_start = true;
        return Set(migration_uid_, std::move(uid));
    }
    // With a key that this device has not seen yet, a migration that has already been done is repeated once.
    ProfileBuilder& SetResetMigrationCustomKey(std::string key) { return Set(reset_migration_key_, std::move(key)); }

private:
    core::modules::ModuleInfo GetModuleInfo() const override { return {module_tag, "1.3.0"}; }
    bool Validation() const override;
    std::shared_ptr<IDataProfile> CreateModule(const core::modules::BuilderInfo& parts) override;

    std::shared_ptr<server::IRlvManager> manager_;
    std::shared_ptr<IResolveCollisionProfileDataControl> resolver_;
    std::string migration_uid_, reset_migration_key_;
};

class DataProfileController final : public core::modules::ModuleControllerExtension<IDataProfile, ProfileBuilder> {
public:
    explicit DataProfileController(core::modules::DynamicParametersObserver& observer)
        : ModuleControllerExtension(observer, module_tag) {}
    std::vector<core::modules::ParameterInfo> GetDependenciesParameters() const override;

private:
    void OnInitModule(ProfileBuilder& builder) override;
};

} // namespace profile

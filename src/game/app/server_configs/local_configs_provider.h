/*
 * Declares the provider of packaged configs, which keeps no state but a reference to the assets.
 */
#pragma once

#include "engine/assets/assets.h"
#include "game/app/api/server_configs.h"

namespace app::server_configs {

// Reads them from the packaged resources.
class LocalConfigsProvider final : public ILocalConfigsProvider {
public:
    explicit LocalConfigsProvider(engine::assets::Assets& assets) : assets_(assets) {}

    std::vector<std::string> ConfigNames() const override;
    core::serialize::DataRepository GetLocalConfig(std::string_view config_id) const override;
    Configs<std::string> LocalConfigsAsStrings() const override;
    Configs<engine::Value> LocalConfigsObjects() const override;
    Configs<std::shared_ptr<engine::Dictionary>> LocalConfigsAsDictionaries() const override;

private:
    // Not owned, so the assets must outlive the provider, as every method reads through them.
    engine::assets::Assets& assets_;
};

} // namespace app::server_configs

#pragma once

#include "game/app/api/library_modules.h"
#include "game/app/api/project_config.h"

namespace app::project_config {

// Reads the project config of the start configuration. Nothing is cached, so that a question which comes before that is
// loaded does not leave an empty config for later ones.
class CustomProjectConfig final : public IProjectConfig {
public:
    explicit CustomProjectConfig(library_modules::IMasterModuleController& registry) : registry_(registry) {}

    const engine::Dictionary& GetParametersAsDictionary() const override {
        const auto start = library_modules::FindModule<core::start_configuration::IStartConfiguration>(registry_);
        return start ? start->GetProjectConfig().GetParametersAsDictionary() : none_;
    }

private:
    library_modules::IMasterModuleController& registry_;
    const engine::Dictionary none_;
};

} // namespace app::project_config

#pragma once

#include "game/app/api/library_modules.h"
#include "game/app/api/project_config.h"

namespace app::project_config {

// That of the start configuration. It keeps nothing, so who asks too early spoils nothing for the others.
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

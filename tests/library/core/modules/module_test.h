// For tests of one library module: a device on invented time, the shared parameters, and a log of every level.
#pragma once

#include <gmock/gmock.h>

#include "engine/application/playtest.h"
#include "library/core/modules/module_controller.h"
#include "tests/library/core/logging/kept_log.h"

namespace core::modules {

class ModuleTest : public testing::Test {
protected:
    ModuleTest() {
        shared.SetParameter(keys::logger, log);
        shared.SetParameter(keys::logger_filter_state, logging::FilterState::Full);
    }

    // Builds the module, which may fail.
    template <class Controller>
    std::shared_ptr<Controller> Begin(Controller::PostBuildCallback set_up = {}) {
        const auto controller = std::make_shared<Controller>(shared);
        controller->AddPostBuildCallback(std::move(set_up));
        controller->Initialize();
        controllers.push_back(controller);
        return controller;
    }
    int Logged(std::string_view text) const { return log->Count(text); }

    engine::application::Playtest device{[](auto&) {}};
    const std::shared_ptr<logging::KeptLog> log = std::make_shared<logging::KeptLog>();
    DynamicParametersObserver shared;
    std::vector<std::shared_ptr<IModuleController>> controllers;
};

} // namespace core::modules

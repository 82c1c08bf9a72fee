// For tests of one library module: a device on invented time, the shared parameters, and a log of every level.
#pragma once

#include <gmock/gmock.h>

#include "engine/application/playtest.h"
#include "library/core/modules/module_controller.h"

namespace core::modules {

class ModuleTest : public testing::Test {
protected:
    struct KeptLog final : logging::ILogging {
        bool IsLog(logging::TypeLog, const logging::LogName&, const logging::LogName&) override { return true; }
        void Log(logging::TypeLog level, const logging::LogName&, const logging::LogName&,
                 std::string_view message) override {
            lines.push_back(engine::ToText(level) + ": " + std::string(message));
        }
        std::vector<std::string> lines;
    };

    ModuleTest() {
        shared.SetParameter(keys::logger, log);
        shared.SetParameter(keys::logger_filter_state, logging::FilterState::Full);
    }

    // Builds the module, well or not.
    template <class Controller>
    std::shared_ptr<Controller> Begin(Controller::PostBuildCallback set_up = {}) {
        const auto controller = std::make_shared<Controller>(shared);
        controller->AddPostBuildCallback(std::move(set_up));
        controller->Initialize();
        controllers.push_back(controller);
        return controller;
    }
    // How many lines hold the text. Each begins with its level: "Warning: ...".
    int Logged(std::string_view text) const {
        return int(std::ranges::count_if(log->lines, [&](const auto& line) { return line.find(text) != line.npos; }));
    }

    engine::application::Playtest device{[](auto&) {}};
    const std::shared_ptr<KeptLog> log = std::make_shared<KeptLog>();
    DynamicParametersObserver shared;
    std::vector<std::shared_ptr<IModuleController>> controllers;
};

} // namespace core::modules

/*
 * Ends the game in two steps: listeners of ApplicationQuit are told first, and then the
 * application is closed.
 */
#pragma once

#include "engine/application/application.h"
#include "game/app/api/logger.h"
#include "game/app/api/quit.h"

namespace app::quit {

class ApplicationQuitManager final : public IApplicationQuitManager {
public:
    explicit ApplicationQuitManager(engine::application::Application& application) : application_(application) {}

    void Quit() override {
        try {
            ApplicationQuit.Raise();
        } catch (...) {
            // Whatever a listener throws is logged and goes no further, so a failing listener
            // cannot keep the application from closing.
            logger::ProjectLogger::LogError("Quit has exception " + engine::Describe(std::current_exception()));
        }
        // As when the window is closed, which saves once more.
        application_.Close();
    }

private:
    engine::application::Application& application_;
};

} // namespace app::quit

/*
 * Asks the application to close and passes its Closing event on as ApplicationQuit. Quit raises
 * nothing itself, so listeners hear of the closing from that event alone.
 */
#pragma once

#include "engine/application/application.h"
#include "game/app/api/quit.h"
#include "game/game_foundation/logger/project_logger.h"

namespace app::quit {

class ApplicationQuitManager final : public IApplicationQuitManager {
public:
    explicit ApplicationQuitManager(engine::application::Application& application)
        : application_(application), closing_(application.Closing.Subscribe(this, &ApplicationQuitManager::Tell)) {}

    void Quit() override { application_.Close(); }

private:
    void Tell() {
        // An exception from a listener is logged and stops here, so it does not reach the
        // application while it closes.
        try {
            ApplicationQuit.Raise();
        } catch (...) {
            game_foundation::logger::ProjectLogger::LogError("Quit has exception " +
                                                             engine::Describe(std::current_exception()));
        }
    }

    engine::application::Application& application_;
    engine::Subscription closing_;
};

} // namespace app::quit

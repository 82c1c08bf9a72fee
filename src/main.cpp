#include <iostream>

#include "engine/application/only_copy.h"
#include "engine/base/log_listener.h"
#include "game/composition/composition.h"

// An argument is the link by which the game was opened.
int main(int count, char** arguments) {
    // A player's terminal tells only of trouble. NUMBER_GROVE_LOG=all shows the whole log.
    const char* const log = std::getenv("NUMBER_GROVE_LOG");
    if (!log || std::string_view(log) != "all") engine::SetConsoleLines(engine::ConsoleLines::WarningsAndErrors);
    const std::string link = count > 1 ? engine::application::CheckedLink(arguments[1]) : "";
    // Before the folder is claimed, as the player may mend it while he reads this.
    if (!engine::files::IsWritable(engine::files::DataFolder())) {
        engine::application::TellPlayer("Your progress will be lost, as Number Grove can't write into the folder " +
                                        engine::files::DataFolder().string());
        engine::files::SetDataFolder({});
    }
    const engine::application::OnlyCopy only_copy(engine::files::DataFolder(), link);
    if (only_copy.HasHandedOver()) return 0;
    if (!only_copy) {
        engine::application::TellPlayer("Number Grove is running already, and does not answer.");
        return 1;
    }
    engine::application::Application application;
    if (!application.PrepareDevices()) return 1;
    application.launch_link = link;
    try {
        composition::Assemble(application);
    } catch (const std::exception& broken_installation) {
        std::cerr << broken_installation.what() << '\n';
        return 1;
    }
    const std::jthread listening =
        only_copy.ListenForLinks(std::bind_front(&engine::application::Application::OpenLink, &application));
    // What is thrown from here on is a crash. Uncaught it keeps its stack, for the report at the next start.
    composition::Launch(application);
    return application.Run();
}

#include <iostream>

#include "engine/application/only_copy.h"
#include "game/composition/composition.h"

// An argument is the link by which the game was opened.
int main(int count, char** arguments) try {
    const engine::application::OnlyCopy only_copy(engine::files::DataFolder());
    if (!only_copy) {
        engine::application::OnlyCopy::TellPlayer();
        return 1;
    }
    engine::application::Application application;
    if (!application.PrepareDevices()) return 1;
    if (count > 1) application.launch_link = arguments[1];
    composition::Assemble(application);
    composition::Launch(application);
    return application.Run();
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}

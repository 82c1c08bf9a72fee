#include <fmt/format.h>

#include <iostream>

#include "engine/application/only_copy.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/composition/open_level.h"

// `./play 40` opens the fortieth level.
int main(int count, char** arguments) try {
    const std::string_view number = count > 1 ? arguments[1] : "14";
    const engine::application::OnlyCopy only_copy(engine::files::DataFolder());
    if (!only_copy) {
        engine::application::OnlyCopy::TellPlayer();
        return 1;
    }
    engine::application::Application application;
    composition::Assemble(application);
    composition::Launch(application);
    const auto started = application.services.Get<app::startup::IGameInitializer>().InitializationFinished.Subscribe(
        [&] { composition::OpenLevel(application, fmt::format("level_{:0>3}", number)); });
    return application.Run();
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}

#include <fmt/format.h>

#include "game/app/types.h"
#include "game/composition/open_level.h"

// `./play 40` opens the fortieth level.
int main(int count, char** arguments) {
    const int number = count > 1 ? std::atoi(arguments[1]) : 14;
    app::RegisterTypes();
    engine::application::Application application;
    composition::OpenLevel(application, fmt::format("level_{:03}", number));
    return application.Run();
}

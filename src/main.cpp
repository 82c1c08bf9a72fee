#include <fmt/format.h>

#include <iostream>

#include "game/composition/open_level.h"
#include "game/composition/types.h"

// `./play 40` opens the fortieth level.
int main(int count, char** arguments) try {
    const std::string_view number = count > 1 ? arguments[1] : "14";
    composition::RegisterTypes();
    engine::application::Application application;
    composition::OpenLevel(application, fmt::format("level_{:0>3}", number));
    return application.Run();
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}

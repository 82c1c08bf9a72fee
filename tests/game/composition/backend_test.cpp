// The server of the game: with the shipped settings a stand-in inside the program, and a real one if a project config
// names it.
#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include "game/app/api/library_modules.h"
#include "library/server/client/module/controller.h"
#include "tests/game/played_game.h"
#include "tests/game/project_config_file.h"
#include "tests/stand_ins/backend/served_backend.h"

namespace {
std::atomic<int> uses_of_the_network = 0;
}

// These two functions replace those of the system in the whole test program, also for its libraries.
extern "C" int socket(int family, int type, int protocol) noexcept {
    if (family == AF_INET || family == AF_INET6) ++uses_of_the_network;
    return reinterpret_cast<decltype(&socket)>(dlsym(RTLD_NEXT, "socket"))(family, type, protocol);
}
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* wanted, addrinfo** found) {
    ++uses_of_the_network;
    return reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"))(name, service, wanted, found);
}

namespace {

using namespace app::library_modules;
using stand_ins::backend::Backend;

bool IsSignedIn(PlayedGame& game) {
    const auto client = FindModule<server::IRlvManager>(game.Get<IMasterModuleController>());
    return client && client->AuthorizeService().Info().IsAuthorized();
}

TEST(GameAndBackend, WithTheShippedSettingsItSignsInWithoutANetworkSocket) {
    uses_of_the_network = 0;
    PlayedGame game({}, PlayedGame::StartUp::Watch);
    ASSERT_TRUE(game.RunUntil([&] { return IsSignedIn(game); }, 0.5f));
    game.FinishStartUp();

    int changes = 0;
    auto& network = FindModule<server::IRlvManager>(game.Get<IMasterModuleController>())->NetworkObserver();
    const auto listening = network.Server().ChangeState.Subscribe([&] { ++changes; });
    game.Run(50);
    EXPECT_EQ(changes, 0);
    EXPECT_EQ(game.Get<Backend>().Count("in.anonymous_authorization"), 1);
    EXPECT_EQ(uses_of_the_network, 0);
}

// Removes the public sites and the time server of the shipped config, so that the test uses no network.
void StayOnThisMachine(server::RlvClientBuilder& builder) {
    server::Config config = builder.GetConfig();
    config.ntp_host = "";
    config.request_settings.PingSites = {};
    builder.SetConfig(config);
}

TEST(GameAndBackend, TheServerThatAProjectConfigNamesIsUsed) {
    Backend real;
    const stand_ins::backend::ServedBackend served(real);
    uses_of_the_network = 0;
    PlayedGame game([&](engine::application::Application& application) {
        WriteProjectConfig(R"({"ServerUrl": ")" + served.Address() + "\"}");
        ConfigureModule<server::RlvClientController>(application.services, StayOnThisMachine);
    });
    EXPECT_TRUE(game.RunUntil([&] { return IsSignedIn(game); }));
    EXPECT_EQ(real.Count("in.anonymous_authorization"), 1);
    EXPECT_EQ(game.Get<Backend>().Count("in.anonymous_authorization"), 0);
    EXPECT_GT(uses_of_the_network, 0);
}

} // namespace

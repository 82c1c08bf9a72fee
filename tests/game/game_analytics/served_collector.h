// The stand-in collector behind a real socket on the loopback address, for a game that is played.
//
//     ServedCollector served;
//     PlayedGame game(served.InPlaceOfTheShippedOne());
//     game.RunUntil([&] { return !served.collector.Events("level_ended").empty(); });
#pragma once

#include "game/app/api/library_modules.h"
#include "library/analytics_clients/ulvo/module/controller.h"
#include "stand_ins/collector/collector.h"
#include "stand_ins/collector/room.h"
#include "tests/game/played_game.h"
#include "tests/stand_ins/backend/served_backend.h"

// It must outlive the game, and remembers across its starts.
class ServedCollector {
public:
    PlayedGame::Begin InPlaceOfTheShippedOne() {
        return [this](engine::application::Application& application) {
            application.services.AddExisting(*this);
            app::library_modules::ConfigureModule<ulvo::UlvoClientController>(application.services, SendHere);
        };
    }

    // For tests that compute a signature themselves.
    const std::string secret = PackagedSecret();
    stand_ins::collector::Collector collector{secret};
    // `Requests` has them as they came over the wire.
    stand_ins::backend::ServedBackend wire{collector};

private:
    static std::string PackagedSecret() {
        engine::assets::Assets resources(CONTENT_FOLDER);
        return stand_ins::collector::SharedSecret(resources);
    }
    static void SendHere(ulvo::UlvoClientBuilder& builder, ServedCollector& served) {
        std::string address = served.wire.Address();
        address.pop_back();
        builder.GetOptions().settings.server_url_live = builder.GetOptions().settings.server_url_test = address;
    }
};

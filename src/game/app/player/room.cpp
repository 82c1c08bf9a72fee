/*
 * Registers the session counter and the progress choice, each with its own startup entry. Both are
 * also offered as IMementoController, through which their state is saved and restored. One entry
 * adds a session, the other gives the choice its config.
 */
#include "game/app/player/room.h"

#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/app/player/choose_progress_facade.h"
#include "game/app/player/session_number_storage.h"

namespace app::player {
namespace {

void ChooseProgressInit(server_configs::IServerConfigsManager& configs,
                        choose_progress::ChooseProgressModuleFacade& choice) {
    // The config is fetched when the entry runs and not at registration, so the facade works with
    // its defaults until then.
    choice.Init(configs.GetConfig<choose_progress::ChooseProgressConfigModel>("choose_progress_config"));
}

} // namespace

void RegisterServices(engine::Container& services) {
    using core::serialize::IMementoController;
    using startup::Entry;

    services.Add<sessions::SessionNumberStorage>().As<sessions::ISessionNumberStorage>().As<IMementoController>();
    AddEntry(services, Entry::IncSessionNumber,
             [](sessions::ISessionNumberStorage& sessions) { sessions.IncSessionNumber(); });

    services.Add<choose_progress::ChooseProgressModuleFacade>()
        .As<choose_progress::IChooseProgressModuleFacade>()
        .As<IMementoController>();
    AddEntry(services, Entry::ChooseProgressInit, ChooseProgressInit);
}

} // namespace app::player

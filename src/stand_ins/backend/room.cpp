/*
 * Registers a factory that builds the backend out of the packaged bundles and the texts of the
 * other games, and two in-process hosts that pass their requests on to it.
 */
#include "stand_ins/backend/room.h"

#include "engine/assets/assets.h"
#include "engine/base/container.h"
#include "stand_ins/backend/requests/requests.h"
#include "stand_ins/common/own_files.h"
#include "stand_ins/store/other_games.h"

namespace stand_ins::backend {

void RegisterServices(engine::Container& services) {
    services.Add<Backend>([](engine::Container& services) {
        auto backend = std::make_unique<Backend>(FolderOf("Backend"));
        auto& assets = services.Get<engine::assets::Assets>();
        AddBundles(*backend, assets.PackagedFiles() / "external");
        AddOtherGames(*backend, [&assets](const OtherGame& game) {
            const auto banner = assets.Resource<engine::assets::TextAsset>("StandIns/Games/" + std::string(game.id));
            return banner ? banner->text : "";
        });
        return backend;
    });
    // The backend is looked up anew for each request, so the hosts hold none themselves. The
    // container is captured by reference and must outlive them.
    const auto answer = [&services](const net::Request& request) { return services.Get<Backend>().Answer(request); };
    for (const char* const host : {Backend::release_host, Backend::test_host})
        services.AddShared(std::make_shared<net::InProcessHost>(host, answer));
}

} // namespace stand_ins::backend

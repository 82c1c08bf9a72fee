/*
 * Puts the collector and its two hosts into the container, and reads the signing secret from the
 * game's packaged settings. The secret is fetched when the factory builds the collector, while the
 * hosts look the collector up at each request.
 */
#include "stand_ins/collector/room.h"

#include "engine/assets/assets.h"
#include "engine/base/base64.h"
#include "engine/base/container.h"
#include "engine/base/text.h"
#include "engine/data/json.h"
#include "stand_ins/collector/collector.h"
#include "stand_ins/common/own_files.h"

namespace stand_ins::collector {

using engine::assets::Assets;

void RegisterServices(engine::Container& services) {
    services.Add<Collector>([](engine::Container& services) {
        // Few records: they take the memory of the player's device.
        return std::make_unique<Collector>(SharedSecret(services.Get<Assets>()),
                                           Collector::Keeping{.folder = FolderOf("Collector"), .records = 100});
    });
    // Both hosts lead to the same lookup, and refer to the container, which must outlive them.
    for (const char* const host : {Collector::live_host, Collector::test_host})
        services.AddShared(std::make_shared<engine::net::InProcessHost>(
            host,
            [&services](const engine::net::Request& request) { return services.Get<Collector>().Answer(request); }));
}

std::string SharedSecret(Assets& resources) {
    const auto settings = resources.Resource<engine::assets::TextAsset>("SubmodulesConfigs/UlVOClient/Settings");
    if (!settings) return "";
    // The secret is stored in pieces that are Base64 only as a whole, so they are joined before
    // decoding: "YW" and "Jj" make "YWJj", which is "abc".
    const auto parts =
        engine::FromValue<std::vector<std::string>>(engine::ReadJson(settings->text).Entries()["signing_secret"]);
    return engine::FromBase64(engine::Joined(parts, "")).value_or("");
}

} // namespace stand_ins::collector

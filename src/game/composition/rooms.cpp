/*
 * Puts the application together from its rooms, each of which offers a function for its types, one
 * for its services, or both. Assemble first lists the types that content can name, then adds the
 * assets and the services of the rooms in table order, then the dynamic properties. Last, it looks
 * up the first scene, so that missing content stops the program before the launch. A new room
 * takes part only once it has a row in the table.
 */
#include "engine/animation/room.h"
#include "engine/assets/assets.h"
#include "engine/audio/room.h"
#include "engine/graphics/room.h"
#include "engine/input/room.h"
#include "engine/scene/room.h"
#include "engine/texts/room.h"
#include "engine/ui/room.h"
#include "game/ads/room.h"
#include "game/app/room.h"
#include "game/composition/composition.h"
#include "game/composition/dynamic_properties.h"
#include "game/composition/first_scene.h"
#include "game/crosspromo/room.h"
#include "game/debug_menu/room.h"
#include "game/economy/room.h"
#include "game/events/room.h"
#include "game/feature_windows/room.h"
#include "game/game_analytics/room.h"
#include "game/game_foundation/room.h"
#include "game/packs/room.h"
#include "game/render/room.h"
#include "game/screens/room.h"
#include "game/shop/room.h"
#include "game/social/room.h"
#include "game/sound/room.h"
#include "game/sudoku/level_map/room.h"
#include "game/sudoku/room.h"
#include "game/tutorial/room.h"
#include "game/window_layer/room.h"
#include "library/accounts/room.h"
#include "library/analytics/room.h"
#include "library/analytics_clients/apps_flyer/room.h"
#include "library/analytics_clients/firebase/room.h"
#include "library/analytics_clients/ulvo/room.h"
#include "library/bundles/room.h"
#include "library/consent/room.h"
#include "library/core/room.h"
#include "library/crosspromo/room.h"
#include "library/device_services/room.h"
#include "library/diagnostics/room.h"
#include "library/profile/room.h"
#include "library/remote_configs/room.h"
#include "library/server/room.h"
#include "library/shader_effects/room.h"
#include "library/store_library/room.h"
#include "library/ui_framework/audio/room.h"
#include "library/ui_framework/pool/room.h"
#include "library/ui_framework/windows/room.h"
#include "stand_ins/room.h"

namespace composition {
namespace {

// One row of the table. Either pointer may be null when a room has nothing of that kind, so both
// loops test it before the call.
struct Room {
    void (*register_types)(engine::TypeList&);
    void (*register_services)(engine::Container&);
};

// Both loops go from top to bottom, so a row's place decides when its services are added. Keep to
// the order that the comments between the rows ask for: device_services and apps_flyer come before
// server, and ulvo comes after it. The engine's rows have only types, while rows such as shop have
// only services.
constexpr Room rooms[]{
    {engine::scene::RegisterTypes, nullptr},
    {engine::animation::RegisterTypes, nullptr},
    {engine::audio::RegisterTypes, nullptr},
    {engine::graphics::RegisterTypes, nullptr},
    {engine::input::RegisterTypes, nullptr},
    {engine::ui::RegisterTypes, nullptr},
    {engine::texts::RegisterTypes, nullptr},
    {nullptr, stand_ins::RegisterServices},
    {core::RegisterTypes, core::RegisterServices},
    {firebase::RegisterTypes, firebase::RegisterServices},
    // Before the backend client, so that its first sign-in has the ids of these two.
    {device_services::RegisterTypes, device_services::RegisterServices},
    {apps_flyer::RegisterTypes, apps_flyer::RegisterServices},
    {server::RegisterTypes, server::RegisterServices},
    {remote_configs::RegisterTypes, remote_configs::RegisterServices},
    {profile::RegisterTypes, profile::RegisterServices},
    {store_library::RegisterTypes, store_library::RegisterServices},
    // After the backend client: the first web client says which sites tell whether there is any internet.
    {ulvo::RegisterTypes, ulvo::RegisterServices},
    {analytics::RegisterTypes, analytics::RegisterServices},
    {diagnostics::RegisterTypes, diagnostics::RegisterServices},
    {consent::RegisterTypes, consent::RegisterServices},
    {accounts::RegisterTypes, accounts::RegisterServices},
    {cross_promo::RegisterTypes, cross_promo::RegisterServices},
    {bundles::RegisterTypes, nullptr},
    {ui_framework::audio::RegisterTypes, nullptr},
    {shader_effects::RegisterTypes, shader_effects::RegisterServices},
    {ui_framework::pool::RegisterTypes, nullptr},
    {ui_framework::windows::RegisterTypes, nullptr},
    {app::RegisterTypes, app::RegisterServices},
    {game_foundation::RegisterTypes, game_foundation::RegisterServices},
    {packs::RegisterTypes, packs::RegisterServices},
    {render::RegisterTypes, render::RegisterServices},
    {sound::RegisterTypes, sound::RegisterServices},
    {sudoku::RegisterTypes, sudoku::RegisterServices},
    {sudoku::level_map::RegisterTypes, sudoku::level_map::RegisterServices},
    {window_layer::RegisterTypes, window_layer::RegisterServices},
    {ads::RegisterTypes, ads::RegisterServices},
    {economy::RegisterTypes, economy::RegisterServices},
    {nullptr, shop::RegisterServices},
    {events::RegisterTypes, events::RegisterServices},
    {tutorial::RegisterTypes, tutorial::RegisterServices},
    {screens::RegisterTypes, screens::RegisterServices},
    {feature_windows::RegisterTypes, feature_windows::RegisterServices},
    {social::RegisterTypes, social::RegisterServices},
    {nullptr, crosspromo::RegisterServices},
    {nullptr, game_analytics::RegisterServices},
    {debug_menu::RegisterTypes, debug_menu::RegisterServices},
};

// A build has the content beside the program. An installation has it where shared data belongs.
std::filesystem::path ContentFolder() {
    // Linux gives the path of the running program here. Resolving it fully means that a start
    // through a symbolic link still finds the content that belongs to the real program. If the
    // path can't be resolved, this throws.
    const auto programs = std::filesystem::canonical("/proc/self/exe").parent_path();
    // For a program in /usr/bin this gives /usr/share/number_grove/content. If there is no such
    // folder, the answer is /usr/bin/content, which is not checked here.
    const auto installed = programs.parent_path() / "share/number_grove/content";
    return std::filesystem::is_directory(installed) ? installed : programs / "content";
}

} // namespace

// Assemble calls this itself. As the list is common to the whole process and is to be filled once,
// code that uses Assemble should not call this as well.
void RegisterTypes() {
    for (const Room& room : rooms)
        if (room.register_types) room.register_types(engine::TypeList::Common());
    // This component belongs to the composition, which has no row in the table, so it is added by
    // hand. The first scene names it.
    engine::TypeList::Common().Add<ProjectContextInitializer>();
}

// Expects a container to which neither the assets nor the rooms' services have been added yet.
// Throws StateError when the content has no first scene; by then the types and services are
// already registered.
void Assemble(engine::application::Application& application) {
    RegisterTypes();
    engine::Container& services = application.services;
    using engine::assets::Assets;
    // Uses a factory because the folder has to be worked out from where the program is.
    services.Add<Assets>([](auto&) { return std::make_unique<Assets>(ContentFolder()); });
    for (const Room& room : rooms)
        if (room.register_services) room.register_services(services);
    RegisterDynamicProperties(services);
    // Checked here, where it is reported as a broken installation. During the launch it would count as a crash.
    if (!services.Get<Assets>().Resource(first_scene_path)) throw engine::StateError("The first scene is missing!");
}

} // namespace composition

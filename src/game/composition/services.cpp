/*
 * Fills the container by calling the registration of the rooms one after another, in a fixed
 * order, on top of what the caller has already put there.
 */
#include "game/composition/services.h"

#include "game/app/services.h"
#include "game/bundles/api/installer.h"
#include "game/game_foundation/services.h"
#include "game/not_yet/services.h"
#include "game/render/services.h"
#include "game/sudoku/services.h"

void composition::RegisterServices(engine::Container& services) {
    not_yet::RegisterServices(services);
    app::RegisterServices(services);
    game_foundation::RegisterServices(services);
    bundles::BundlesModuleInstaller(services);
    render::RegisterServices(services);
    sudoku::RegisterServices(services);
}

/*
 * Fills the one common type list with the records and components of the engine, the shared library
 * and the game. Each room has its own function that adds to the list it is handed, so this code
 * knows rooms but no single type. A new room with types that content names needs its header above
 * and a call below.
 */
#include "game/app/types.h"

#include "engine/animation/types.h"
#include "engine/audio/types.h"
#include "engine/graphics/types.h"
#include "engine/input/types.h"
#include "engine/scene/types.h"
#include "engine/texts/types.h"
#include "engine/ui/types.h"
#include "game/bundles/api/types.h"
#include "game/game_foundation/api/types.h"
#include "game/render/api/types.h"
#include "game/sudoku/api/types.h"
#include "library/core/modules/catalogue.h"
#include "library/ui_framework/pool/types.h"
#include "library/ui_framework/windows/types.h"

namespace app {

void RegisterTypes() {
    auto& types = engine::TypeList::Common();
    engine::scene::RegisterTypes(types);
    engine::animation::RegisterTypes(types);
    engine::audio::RegisterTypes(types);
    engine::graphics::RegisterTypes(types);
    engine::input::RegisterTypes(types);
    engine::ui::RegisterTypes(types);
    engine::texts::RegisterTypes(types);
    core::modules::RegisterTypes(types);
    ui_framework::pool::RegisterTypes(types);
    // Adds the bundle configs, among them the one that the installer of that room offers as the
    // provider of windows.
    bundles::RegisterTypes(types);
    ui_framework::windows::RegisterTypes(types);
    game_foundation::RegisterTypes(types);
    render::RegisterTypes(types);
    sudoku::RegisterTypes(types);
}

} // namespace app

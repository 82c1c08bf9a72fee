/*
 * Adds the three views of the HUD to the engine's type list in one call.
 */
#include "game/window_layer/hud/room.h"

#include "game/window_layer/hud/currency_panel.h"
#include "game/window_layer/hud/energy_panel.h"

namespace window_layer::hud {

void RegisterTypes(engine::TypeList& types) { types.Add<CurrencyPanelView, HudPanelView, EnergyPanelView>(); }

} // namespace window_layer::hud

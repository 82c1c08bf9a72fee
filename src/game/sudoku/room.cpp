/*
 * Gathers the registrations of the sudoku rooms behind one call for types and one for services.
 * Types come from the level data and the board, services from level data, level, campaign and two
 * debug pages.
 */
#include "game/sudoku/room.h"

#include "game/sudoku/board/room.h"
#include "game/sudoku/campaign/room.h"
#include "game/sudoku/debug/campaign_page.h"
#include "game/sudoku/debug/game_page.h"
#include "game/sudoku/level/room.h"
#include "game/sudoku/level_data/room.h"

namespace sudoku {

void RegisterTypes(engine::TypeList& types) {
    level_data::RegisterTypes(types);
    board::RegisterTypes(types);
}

void RegisterServices(engine::Container& services) {
    level_data::RegisterServices(services);
    level::RegisterServices(services);
    campaign::RegisterServices(services);
    debug::AddGamePage(services);
    debug::AddCampaignPage(services);
}

} // namespace sudoku

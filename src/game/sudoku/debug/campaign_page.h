// The debug menu's page that shows the campaign's levels, and completes and starts them.
#pragma once

#include "engine/base/room.h"

namespace sudoku::debug {

void AddCampaignPage(engine::Container& services);

} // namespace sudoku::debug

// What analytics hears of name, avatar, login and achievements.
#pragma once

#include "game/game_analytics/api/raisers.h"
#include "game/social/api/user_presentation.h"

namespace social {

void AddRaisers(engine::Container& services);

// For `Trigger::PlayerAvatarReceived`. `AddRaisers` leaves it out: the events description has no such event.
void PlayerAvatarReceivedEventRaiser(game_analytics::raisers::EventRaiser& raiser,
                                     user_presentation::IUserPresentationFacade& presentation);

} // namespace social

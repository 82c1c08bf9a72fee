// What conditions may ask about boosters and offers.
#pragma once

#include <optional>

#include "game/economy/api/boosters.h"
#include "game/economy/api/offers.h"

namespace economy {

// The subgroup of these two is the name of a `BoosterType`. Any other text gives 0 and false.
int BoostersCountDynamicProperty(boosters::IBoosterStorageFacade& boosters, std::string_view subgroup);
bool IsBoosterUnlockedDynamicProperty(boosters::IBoostersUnlockModuleFacade& boosters, std::string_view subgroup);

// The subgroup is the id of an offer, "Any", or "Any,ExceptDaily,ExceptWeekly" for any offer outside the groups
// "Daily" and "Weekly".
std::optional<bool> IsOfferActiveDynamicProperty(offers::IOffersFacade& offers, std::string_view subgroup);
// The subgroup is "ToLocal" or "ToUtc", a comma, and the id of a group of offers.
std::optional<engine::DateTime> LastOfferFromGroupActivationDateTimeDynamicProperty(offers::IOffersFacade& offers,
                                                                                    std::string_view subgroup);
std::optional<int> OfferFromGroupPurchasedCountDynamicProperty(offers::IOffersFacade& offers,
                                                               std::string_view subgroup);
std::optional<int> OfferPurchasedCountDynamicProperty(offers::IOffersFacade& offers, std::string_view subgroup);

} // namespace economy

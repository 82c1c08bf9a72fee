// What conditions may ask about boosters and offers.
#pragma once

#include <optional>

#include "game/economy/api/boosters.h"
#include "game/economy/api/offers.h"

namespace economy {

// Their subgroup is a `BoosterType`; what is none gives 0 and false.
int BoostersCountDynamicProperty(boosters::IBoosterStorageFacade& boosters, std::string_view subgroup);
bool IsBoosterUnlockedDynamicProperty(boosters::IBoostersUnlockModuleFacade& boosters, std::string_view subgroup);

// "Any", the id of an offer, or "Any,ExceptDaily,ExceptWeekly" for any that does not belong to these groups.
std::optional<bool> IsOfferActiveDynamicProperty(offers::IOffersFacade& offers, std::string_view subgroup);
// "ToLocal" or "ToUtc", a comma and a group.
std::optional<engine::DateTime> LastOfferFromGroupActivationDateTimeDynamicProperty(offers::IOffersFacade& offers,
                                                                                    std::string_view subgroup);
std::optional<int> OfferFromGroupPurchasedCountDynamicProperty(offers::IOffersFacade& offers,
                                                               std::string_view subgroup);
std::optional<int> OfferPurchasedCountDynamicProperty(offers::IOffersFacade& offers, std::string_view subgroup);

} // namespace economy

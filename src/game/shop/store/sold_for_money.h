// What every price in money buys. A payment may arrive days after its product has left the shop.
#pragma once

#include "game/shop/store/configs.h"

namespace shop {

// Remembers on this device what the config sells for money. Returns the products that it has stopped selling, each with
// its price in money alone: those of earlier configs, and those that only the packaged one has.
std::vector<StoreProductModel> RememberSoldForMoney(const StoreConfigModel& config, const StoreConfigModel& packaged);

} // namespace shop

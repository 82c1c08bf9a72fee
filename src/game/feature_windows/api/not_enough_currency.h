#pragma once

#include <string>

namespace feature_windows {

// What "NotEnoughGems" and "NotEnoughCoins" are opened with.
struct NotEnoughCurrencyModel {
    // The token of the scenario that opens it.
    std::string source;
};
using NotEnoughGemsWindowScenarioModel = NotEnoughCurrencyModel;
using NotEnoughCoinsWindowScenarioModel = NotEnoughCurrencyModel;

} // namespace feature_windows

/*
 * Settles a purchase on the spot, from a balance in the profile or from a free unit. Each payment
 * calls `Succeed`, inside which the store manager grants the rewards, and only afterwards lowers
 * the balance or uses up the unit. Changes of the balance or of the free units are passed on as
 * `AvailabilityChanged`, so that listeners can ask again whether the price can be paid.
 */
#include "game/shop/prices/instant_prices.h"

#include "engine/base/text.h"

namespace shop {

using game_foundation::user_data::UserProfileItemType;

ProfilePriceController::ProfilePriceController(const PriceRequest& price, Currency& currency)
    : BasePriceController(price.price_type),
      currency_(currency),
      price_(price),
      balance_(currency.Updated.Subscribe([this](const auto&) { AvailabilityChanged.Raise(); })) {}

std::string ProfilePriceController::GetProfileItemPrice(UserProfileItemType type) {
    return "profile." + engine::Lowered(engine::ToText(type));
}

std::string ProfilePriceController::GetPriceString() const {
    switch (currency_.ProfileItemType()) {
        case UserProfileItemType::Coins:
            return "<sprite=1> " + std::to_string(Price());
        case UserProfileItemType::Gems:
            return "<sprite=2> " + std::to_string(Price());
        default:
            return "";
    }
}

void ProfilePriceController::InitiatePurchaseInternal() {
    Succeed();
    currency_.ChangeValue(-Price(), Context());
}

void ChestKeyPriceController::InitiatePurchaseInternal() {
    // The number of keys is kept before `Succeed`, because `RewardsCount` is read during that
    // call. With 3 keys the rewards are granted three times, and then the balance is set to 0.
    rewards_count_ = currency_.Value();
    Succeed();
    currency_.SetValue(0, Context());
}

FreePriceController::FreePriceController(IFreeProductController& product,
                                         app::localization::ILocalizationModuleFacade& texts)
    : BasePriceController(product.DataModel().product_id),
      product_(product),
      texts_(texts),
      units_(product.Changed.Subscribe([this] { AvailabilityChanged.Raise(); })) {}

void FreePriceController::InitiatePurchaseInternal() {
    Succeed();
    product_.FreeProductReceived();
}

bool CanAfford(game_foundation::user_data::IUserProfileDataProvider& wallet, const PriceRequest& price) {
    return price.price_type == ProfilePriceController::GetProfileItemPrice(UserProfileItemType::Coins) &&
           wallet.Coins().IsEnough(price.amount);
}

} // namespace shop

// Stands in for the player's boosters, rewards and offers until they are built.
#pragma once

#include "game/app/api/logger.h"
#include "game/economy/api/boosters.h"
#include "game/economy/api/offers.h"

namespace not_yet {

// One object answers both the storage and the unlock interface and keeps no state: whatever is
// added, used or unlocked, the amount stays 0 and the booster stays locked.
class Boosters final : public economy::boosters::IBoosterStorageFacade,
                       public economy::boosters::IBoostersUnlockModuleFacade {
public:
    int GetAmount(economy::boosters::BoosterType) const override { return 0; }
    // Returns normally, so the warning in the log is the only sign that the boosters were dropped.
    void Add(economy::boosters::BoosterType, int, const economy::boosters::BoostersModificationContextModel&) override {
        app::logger::ProjectLogger::LogWarning("Boosters are not available yet: none was added.");
    }
    // Spends nothing and, unlike `Add`, leaves no line in the log.
    void Use(economy::boosters::BoosterType, const economy::boosters::BoostersModificationContextModel&) override {}
    bool IsBoosterUnlocked(economy::boosters::BoosterType) const override { return false; }
    void UnlockBooster(economy::boosters::BoosterType) override {}
};

class Rewards final : public economy::rewards::IRewardsManager {
public:
    std::vector<economy::rewards::RewardModel> ProcessReward(const economy::rewards::RewardModel& reward,
                                                             const economy::rewards::ProcessRewardMetaModel&) override {
        app::logger::ProjectLogger::LogWarning("Rewards are not available yet: " + reward.HandlerKey() +
                                               " was not granted.");
        // An empty list rather than an exception: the caller goes on, and has to cope with a
        // reward that yielded nothing.
        return {};
    }
};

// The lists are empty, so no offer id can come from here. Asking about a single offer therefore
// throws, while the purchased count of a group is 0 for any name.
class Offers final : public economy::offers::IOffersFacade {
public:
    std::vector<economy::offers::OfferModel> ActiveOffers() const override { return {}; }
    std::vector<economy::offers::OfferModel> GetOffersFromGroupModels(std::string_view) const override { return {}; }
    int GetOfferFromGroupPurchasedCount(std::string_view) const override { return 0; }
    int GetOfferPurchasedCount(std::string_view offer_id) const override { ThrowUnknown(offer_id); }
    int GetOfferActivationCount(std::string_view offer_id) const override { ThrowUnknown(offer_id); }
    economy::offers::OfferUserDataModel GetOfferUserDataModel(std::string_view offer_id) const override {
        ThrowUnknown(offer_id);
    }

private:
    // `[[noreturn]]` lets the callers above end without a return statement although they promise a
    // value. The id "a" gives the message "Invalid offer id: a".
    [[noreturn]] static void ThrowUnknown(std::string_view offer_id) {
        throw engine::ArgumentError("Invalid offer id: " + std::string(offer_id));
    }
};

} // namespace not_yet

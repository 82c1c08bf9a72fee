// The player's boosters: how many there are, and which are unlocked.
#pragma once

#include <array>

#include "game/economy/api/rewards.h"
#include "library/core/serialize/memento.h"

namespace game_foundation::user_data {
class IUserProfileDataProvider;
}

namespace economy::boosters {

NAMED_ENUM(BoosterType, std::int32_t, None, Hint, MagicLamp, QuickPick, CellCheck, MagicEye)

struct BoosterUtils {
    static constexpr std::array AllBoosterTypes{BoosterType::Hint, BoosterType::MagicLamp, BoosterType::QuickPick,
                                                BoosterType::CellCheck, BoosterType::MagicEye};
};

NAMED_ENUM(BoosterModificationReason, std::int32_t, Add, Use, Reset)

// Why a count changes.
struct BoostersModificationContextModel {
    rewards::RewardModificationReason reason = rewards::RewardModificationReason::Unknown;
    std::string description;

    static BoostersModificationContextModel Cheats() { return {rewards::RewardModificationReason::CheatMenu, ""}; }
    static BoostersModificationContextModel GameUsual() { return {rewards::RewardModificationReason::Game, ""}; }
};

struct BoosterCountChangedArgs {
    BoosterType booster_type = BoosterType::None;
    BoosterModificationReason reason = BoosterModificationReason::Add;
    int old_value = 0;
    int new_value = 0;
    BoostersModificationContextModel modification_context;
};

// See booster_configs.h.
struct BoosterPriceDataModel;
struct BoosterLocalizationDataModel;
struct BoosterViewDataModel;
struct BoostersDataConfigModel;
struct BoosterUnlockDataModel;
struct BoostersUnlockDataProvider;

class IBoosterStorageFacade : public core::serialize::IMementoController {
public:
    // Gives a new player his first boosters. Before this call every count is -1.
    virtual void Init(const BoostersDataConfigModel& config) = 0;

    // Raised after every `Add`, `Use` and `Reset`. A `Use` in unlimited mode, or with a count of 0, changes nothing and
    // raises nothing.
    engine::Event<const BoosterCountChangedArgs&> BoosterCountChanged;
    // `GetAmount`, `Add`, `Use` and `Reset` throw `ArgumentError` for a type that is none of the five boosters.
    virtual int GetAmount(BoosterType type) const = 0;
    virtual void Add(BoosterType type, int amount, const BoostersModificationContextModel& context) = 0;
    virtual void Use(BoosterType type, const BoostersModificationContextModel& context) = 0;
    virtual void Reset(BoosterType type, const BoostersModificationContextModel& context) = 0;

    // The price, texts and picture of a booster; null when the config says nothing about it.
    virtual const BoosterPriceDataModel* GetBoosterPriceData(BoosterType type) const = 0;
    virtual const BoosterLocalizationDataModel* GetBoosterLocalizationData(BoosterType type) const = 0;
    virtual const BoosterViewDataModel* GetBoosterViewData(BoosterType type) const = 0;

    // In unlimited mode a use costs nothing. The mode is not saved: it ends with the program.
    virtual void SetUnlimitedModeEnable(BoosterType type, bool is_enabled) = 0;
    virtual bool IsUnlimitedModeEnabled(BoosterType type) const = 0;

    // Whether the player buys this booster without being asked first. Every call of `Change...` adds an entry, which
    // needs a call of `Remove...` of its own.
    virtual bool DoNotAskBeforeBuyBooster(BoosterType type) const = 0;
    virtual void ChangeDoNotAskBeforeBuyBooster(BoosterType type) = 0;
    virtual void RemoveDoNotAskBeforeBuyBooster(BoosterType type) = 0;
};

// Buys one booster. False, and nothing changes, when the player has too little money or the price is in no currency.
bool BuyBooster(BoosterType type, const BoosterPriceDataModel& price,
                game_foundation::user_data::IUserProfileDataProvider& wallet, IBoosterStorageFacade& boosters);

// A booster is unlocked when all its features are open. One that the config does not name stays locked.
class IBoostersUnlockModuleFacade {
public:
    virtual ~IBoostersUnlockModuleFacade() = default;

    virtual void Initialize(const BoostersUnlockDataProvider& config) = 0;
    virtual const std::vector<BoosterUnlockDataModel>& BoostersUnlockData() const = 0;
    // Null when the config says nothing about the booster.
    virtual const BoosterUnlockDataModel* GetBoosterUnlockData(BoosterType type) const = 0;

    // Raised when the player already has the boosters to try.
    engine::Event<BoosterType> BoosterUnlocked;
    virtual bool IsBoosterUnlocked(BoosterType type) const = 0;
    // Gives the player some of them to try.
    virtual void UnlockBooster(BoosterType type) = 0;
    // For a player who has skipped levels: unlocks the boosters of all levels below this one, and gives him none.
    virtual void UnlockBoostersBelow(int level_index) = 0;
};

} // namespace economy::boosters

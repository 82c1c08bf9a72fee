// The player's boosters: how many there are, and which are unlocked.
#pragma once

#include <array>

#include "game/economy/api/rewards.h"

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
};

struct BoosterCountChangedArgs {
    BoosterType booster_type = BoosterType::None;
    BoosterModificationReason reason = BoosterModificationReason::Add;
    int old_value = 0;
    int new_value = 0;
    BoostersModificationContextModel modification_context;
};

class IBoosterStorageFacade {
public:
    virtual ~IBoosterStorageFacade() = default;

    // After every add, use and reset. A use in unlimited mode changes nothing and tells nobody.
    engine::Event<const BoosterCountChangedArgs&> BoosterCountChanged;
    virtual int GetAmount(BoosterType type) const = 0;
    virtual void Add(BoosterType type, int amount, const BoostersModificationContextModel& context) = 0;
    virtual void Use(BoosterType type, const BoostersModificationContextModel& context) = 0;
};

class IBoostersUnlockModuleFacade {
public:
    virtual ~IBoostersUnlockModuleFacade() = default;

    engine::Event<BoosterType> BoosterUnlocked;
    virtual bool IsBoosterUnlocked(BoosterType type) const = 0;
    virtual void UnlockBooster(BoosterType type) = 0;
};

} // namespace economy::boosters

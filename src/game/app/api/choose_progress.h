// A player who was at quite another level in the game's previous edition is asked once where to go on.
#pragma once

#include "game/economy/api/rewards.h"

namespace app::choose_progress {

// `MaxMsNo` is the level of the previous edition.
NAMED_ENUM(ChooseProgressTypes, std::int32_t, Unknown, MaxMsNo, Current)
// Only the player's own choice earns the reward.
enum class Chosen { ByPlayer, Automatically };

class IChooseProgressModuleFacade {
public:
    virtual ~IChooseProgressModuleFacade() = default;

    virtual bool IsChoosingProgressAvailable() const = 0;
    virtual void ChooseProgress(ChooseProgressTypes type, Chosen how) = 0;
    virtual bool IsProgressChosen() const = 0;
    virtual bool IsAuto() const = 0;
    virtual ChooseProgressTypes ChosenProgressType() const = 0;

    virtual const economy::rewards::RewardModel& Reward() const = 0;
    virtual bool IsRewardAvailable() const = 0;
    virtual bool IsRewardClaimed() const = 0;
    // Grants the reward, but never twice. It does not ask `IsRewardAvailable`: the caller does.
    virtual void ClaimReward() = 0;

    // Forgets the choice and its reward, so that the player is asked again.
    virtual void Reset() = 0;
};

} // namespace app::choose_progress

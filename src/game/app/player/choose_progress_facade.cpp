/*
 * Settles which of two progresses a player keeps and pays a reward for the decision.
 * IsChoosingProgressAvailable tells whether the question makes sense, ChooseProgress records the
 * answer and may move the campaign, and ClaimReward pays. Each change of the choice raises
 * MementoChanged, except loading it in SetMemento.
 */
#include "game/app/player/choose_progress_facade.h"

namespace app::choose_progress {

using core::serialize::IDataRepository;

bool ChooseProgressModuleFacade::IsChoosingProgressAvailable() const {
    // 0 stands for a player who never had the previous edition. One tap would cost him all his levels.
    const int earlier = campaign_.CocosMaxMsNo();
    if (IsProgressChosen() || earlier <= 0) return false;
    // The previous edition was longer: whoever was past the last level would go on there.
    const int last = int(campaign_.Levels().size()) - 1;
    // With 200 levels the last index is 199. An earlier progress of 250 counts as 199, so a player
    // at 100 is 99 apart and is asked if the limit is 49. A distance of exactly 49 is not enough,
    // and the direction does not matter.
    return config_.levels_difference < std::abs(campaign_.MaxLevelIndex() - std::min(earlier, last));
}

void ChooseProgressModuleFacade::ChooseProgress(ChooseProgressTypes type, Chosen how) {
    // The whole record is replaced, so an earlier claim is forgotten as well.
    choice_ = {.is_progress_chosen = true,
               .chosen_type = type,
               .is_auto = how == Chosen::Automatically,
               .is_reward_available = how == Chosen::ByPlayer};
    if (type == ChooseProgressTypes::MaxMsNo) {
        campaign_.ResetToLevel(campaign_.CocosMaxMsNo());
        // This has to follow the reset, so that the boosters are unlocked by the new level and not
        // by the old one.
        boosters_.UnlockBoostersBelow(campaign_.MaxLevelIndex());
    }
    MementoChanged.Raise(*this);
}

void ChooseProgressModuleFacade::ClaimReward() {
    // The mark is set before the reward is paid, so a call that comes back during the payment ends
    // here.
    if (std::exchange(choice_.is_reward_claimed, true)) return;
    choice_.is_reward_available = false;
    rewards_.ProcessReward(config_.reward, {economy::rewards::RewardModificationReason::ChooseProgress, "sync_alert"});
    MementoChanged.Raise(*this);
}

void ChooseProgressModuleFacade::Reset() {
    choice_ = {};
    MementoChanged.Raise(*this);
}

IDataRepository ChooseProgressModuleFacade::GetMemento() {
    IDataRepository memento;
    memento.Put("is_progress_chosen", choice_.is_progress_chosen);
    memento.Put("chosen_type", choice_.chosen_type);
    memento.Put("is_auto", choice_.is_auto);
    memento.Put("is_reward_available", choice_.is_reward_available);
    memento.Put("is_reward_claimed", choice_.is_reward_claimed);
    return memento;
}

void ChooseProgressModuleFacade::SetMemento(const IDataRepository& memento) {
    // Keys absent from the save take the same values as a fresh Choice, which means that nothing
    // has been chosen.
    choice_ = {.is_progress_chosen = memento.Get("is_progress_chosen", false),
               .chosen_type = memento.Get("chosen_type", ChooseProgressTypes::Unknown),
               .is_auto = memento.Get("is_auto", false),
               .is_reward_available = memento.Get("is_reward_available", false),
               .is_reward_claimed = memento.Get("is_reward_claimed", false)};
}

} // namespace app::choose_progress

/*
 * Holds the chests from the config and opens them for the player. Initialize has to come first;
 * until then the lookups log an error and return nothing. OpenChest has the opener draw the
 * rewards, then counts the opening, then tells the listeners. Changes in the user data reach the
 * listeners and the save through the subscription made in Run.
 */
#include "game/economy/chests/chests_manager.h"

#include "engine/base/first_with.h"
#include "game/game_foundation/logger/project_logger.h"

namespace economy::chests {

using game_foundation::logger::ProjectLogger;

void ChestsManager::Initialize(game_foundation::expressions::IExpressionsEvaluator& evaluator, ChestsConfigModel chests,
                               RewardRatingsConfigModel ratings,
                               std::unique_ptr<game_foundation::random::IRandomProvider> random) {
    // A second call changes nothing: the chests, ratings and random provider of the first one
    // stay.
    if (IsReady()) return ProjectLogger::LogError("Chests manager was already initialized!");
    for (ChestModel& chest : chests.chests)
        if (engine::FirstWith(chests_, &ChestModel::id, chest.id))
            ProjectLogger::LogError("Chests provider already contains chest with id " + chest.id + "!");
        else
            chests_.push_back(std::move(chest));
    // Its presence is what IsReady asks for, so it is created after the chests are in place and
    // before Initialized is raised.
    opener_.emplace(evaluator, std::move(ratings), std::move(random), user_data_);
    Initialized.Raise();
}

void ChestsManager::Run() {
    // Without this subscription the open counts still change, but nobody is told and the save is
    // not marked as changed.
    changes_ = user_data_.Changed.Subscribe([this](const std::string& key) {
        OpenCountChanged.RaiseToEach(key);
        MementoChanged.Raise(*this);
    });
}

std::vector<std::string> ChestsManager::AvailableChests() const {
    if (!IsReadyOrComplain()) return {};
    std::vector<std::string> ids;
    for (const ChestModel& chest : chests_) ids.push_back(chest.id);
    return ids;
}

const ChestModel* ChestsManager::GetChestData(std::string_view id) const {
    return IsReadyOrComplain() ? engine::FirstWith(chests_, &ChestModel::id, id) : nullptr;
}

std::optional<ChestRewardsModel> ChestsManager::GetPossibleRewards(std::string_view id) const {
    const ChestModel* const chest = FindOrComplain(id);
    return chest ? std::optional(opener_->GetPossibleRewards(*chest)) : std::nullopt;
}

std::optional<ChestRewardsModel> ChestsManager::OpenChest(std::string_view id,
                                                          const rewards::ProcessRewardMetaModel& meta) {
    const ChestModel* const chest = FindOrComplain(id);
    if (!chest) return std::nullopt;
    // The rewards are drawn while this is built, so the open count still excludes this opening
    // during the draw.
    const ChestOpenedArgs opened{chest->id, opener_->OpenChest(*chest), meta};
    // Counted under the type of the grant, not under the chest id; GetOpenCount asks by the same
    // type.
    user_data_.IncOpenChestCount(opened.meta.type);
    // Comes last, so a listener that calls GetOpenCount finds this opening included.
    ChestOpened.RaiseToEach(opened);
    return opened.rewards;
}

bool ChestsManager::IsReadyOrComplain() const {
    if (!IsReady()) ProjectLogger::LogError("Chests manager was not initialized!");
    return IsReady();
}

const ChestModel* ChestsManager::FindOrComplain(std::string_view id) const {
    const ChestModel* const chest = GetChestData(id);
    // When the manager is not ready, GetChestData has already logged that. The check avoids a
    // second message that would blame the id.
    if (!chest && IsReady()) ProjectLogger::LogError("Not found chest with id " + std::string(id) + "!");
    return chest;
}

} // namespace economy::chests

/*
 * Turns rewards into changes of the player's state, through one handler for each reward key. Make
 * collects the handlers group by group. A plain handler runs a stored function that changes one
 * service and has no nested rewards, whereas a chest handler opens chests and returns what was
 * inside for the caller to process. Handlers that change profile items first announce the amount
 * to the deferred storage.
 */
#include "game/economy/rewards/handlers.h"

#include "game/economy/api/reward_names.h"

namespace economy::rewards {
namespace {

using game_foundation::user_data::IUserProfileItem;
using game_foundation::user_data::UserProfileItemType;
using Kind = RewardAssociationTypes;
using Meta = ProcessRewardMetaModel;

// Holds the key and description, both fixed at construction, so that derived handlers only have to
// define how a reward is processed.
class Handler : public IRewardController {
public:
    Handler(std::string key, RewardMetaProvider description) : key_(std::move(key)), description_(description) {}
    const std::string& RewardType() const override { return key_; }
    const RewardMetaProvider& Description() const override { return description_; }

private:
    const std::string key_;
    const RewardMetaProvider description_;
};

// Of a reward with nothing inside.
class PlainRewardController final : public Handler {
public:
    using Give = std::function<void(int amount, const Meta& meta)>;
    PlainRewardController(std::string key, RewardMetaProvider description, Give give)
        : Handler(std::move(key), description), give_(std::move(give)) {}

    // The player has his reward before anybody hears of it, so nothing that a listener throws may undo or repeat it.
    std::vector<RewardModel> Process(const RewardModel& reward, const Meta& meta) override {
        try {
            // Anything thrown here is logged and goes no further, so the caller gets the same
            // empty list whether or not the function threw.
            give_(reward.amount, meta);
        } catch (...) {
            engine::LogCurrentException("economy.Rewards");
        }
        return {};
    }
    std::vector<RewardModel> GetPossibleNestedRewards() const override { return {}; }

private:
    const Give give_;
};

class ChestRewardController final : public Handler {
public:
    ChestRewardController(chests::IChestsManager& chests, const std::string& id)
        : Handler(RewardsNamesHelper::GetChestRewardType(id),
                  {.associated_reward_type = Kind::Chest, .associated_chest = chests.GetChestData(id)}),
          chests_(chests),
          id_(id) {}

    std::vector<RewardModel> Process(const RewardModel& reward, const Meta& meta) override {
        std::vector<RewardModel> inside;
        // An amount of 3 opens the chest three times and joins the contents in that order. Zero or
        // a negative amount opens nothing.
        for (int opened = 0; opened < reward.amount; ++opened) Append(chests_.OpenChest(id_, meta), inside);
        return inside;
    }
    std::vector<RewardModel> GetPossibleNestedRewards() const override {
        std::vector<RewardModel> possible;
        Append(chests_.GetPossibleRewards(id_), possible);
        return possible;
    }

private:
    static void Append(const std::optional<chests::ChestRewardsModel>& drawn, std::vector<RewardModel>& to) {
        // A chest that yields no result adds nothing, and the openings after it still count.
        if (!drawn) return;
        for (const auto& [tag, id, amount] : drawn->rewards) to.push_back({tag, id, amount});
    }

    chests::IChestsManager& chests_;
    const std::string id_;
};

void Add(RewardHandlers::List& handlers, std::string key, RewardMetaProvider description,
         PlainRewardController::Give give) {
    handlers.push_back(std::make_shared<PlainRewardController>(std::move(key), description, std::move(give)));
}

} // namespace

RewardHandlers::List RewardHandlers::Make() {
    List handlers;
    AddCurrencies(handlers);
    AddEnergy(handlers);
    AddChests(handlers);
    AddUnlimitedEnergy(handlers);
    AddBoosters(handlers);
    AddAdRemoval(handlers);
    AddAvatars(handlers);
    return handlers;
}

// Always before the change itself: a counter that heard of that first would jump ahead and back.
IUserProfileItem* RewardHandlers::Announce(UserProfileItemType type, int amount) {
    IUserProfileItem* const item = wallet_.GetItemByType(type);
    // Stored under the item type's text, so whoever reads or clears the announced amount must use
    // the same text.
    if (item) deferred_.Add(engine::ToText(type), amount);
    return item;
}

void RewardHandlers::AddCurrencies(List& handlers) {
    for (const UserProfileItemType type : game_foundation::user_data::UserProfileUtils::AllItemTypes)
        Add(handlers, RewardsDependenciesUtils::GetRewardName(type), {Kind::ProfileItem},
            [this, type](int amount, const Meta& meta) {
                // When the wallet lacks the item, nothing is announced and nothing changes.
                if (auto* const item = Announce(type, amount))
                    item->ChangeValue(amount, {meta.reason, meta.description});
            });
}

void RewardHandlers::AddEnergy(List& handlers) {
    Add(handlers, "profile.energy.refill", {Kind::ProfileItem}, [this](int amount, const Meta& meta) {
        const auto& settings = energy_settings_.EnergyRefillData();
        // A refill sets the energy to the configured maximum instead of adding to it. With a
        // maximum of 30 and a reward amount of 5, 5 is announced and SetValue gets 30.
        if (auto* const item = Announce(UserProfileItemType::Energy, amount); item && settings)
            item->SetValue(settings->max_refilled_energy_amount, {meta.reason, meta.description});
    });
    Add(handlers, "profile.energy.limited", {Kind::ProfileItem}, [this](int amount, const Meta& meta) {
        // The result is not needed: the energy goes through the flow controller, not directly to
        // the wallet item.
        Announce(UserProfileItemType::Energy, amount);
        energy_flow_.AddEnergy(amount, meta.reason, meta.description);
    });
}

void RewardHandlers::AddChests(List& handlers) {
    for (const std::string& id : chests_.AvailableChests())
        handlers.push_back(std::make_shared<ChestRewardController>(chests_, id));
}

void RewardHandlers::AddUnlimitedEnergy(List& handlers) {
    // The reward's amount is a number of minutes here, and it is announced under the ordinary
    // energy item.
    Add(handlers, "unlimited_energy", {}, [this](int minutes, const Meta& meta) {
        Announce(UserProfileItemType::Energy, minutes);
        unlimited_energy_.AddMinutes(minutes, {meta.reason, meta.description});
    });
}

void RewardHandlers::AddBoosters(List& handlers) {
    for (const boosters::BoosterType type : boosters::BoosterUtils::AllBoosterTypes)
        Add(handlers, RewardsDependenciesUtils::GetBoosterRewardName(type), {Kind::Booster, type},
            [this, type](int amount, const Meta& meta) {
                // Boosters are no profile items, so nothing is announced for them.
                boosters_.Add(type, amount, {meta.reason, meta.description});
            });
}

void RewardHandlers::AddAdRemoval(List& handlers) {
    // The amount plays no part: the reward switches ads off, whatever number it carries.
    Add(handlers, "Advertisement.ad.disable", {}, [this](int, const Meta&) { ads_.SetIsAvailable(false); });
}

void RewardHandlers::AddAvatars(List& handlers) {
    // The functions below keep this reference, so the avatar controller must outlive the handlers.
    auto& avatars = presentation_.AvatarController();
    for (const auto& avatar : presentation_.AllAvatarModels())
        if (!avatars.IsAvatarUnlocked(avatar.avatar_id))
            Add(handlers, "avatar." + avatar.avatar_id, {Kind::Avatar},
                [&avatars, id = avatar.avatar_id](int, const Meta&) { avatars.UnlockAvatar(id, "reward"); });
}

} // namespace economy::rewards

/*
 * Declares the storage that is at once the player's stock of boosters, the access to their configs
 * and a part of the save. Init brings the config and SetMemento the saved state; Init and Run both
 * fill in what the save left open. Only the counts and the do-not-ask choices are saved.
 */
#pragma once

#include <map>
#include <set>

#include "game/economy/api/booster_configs.h"
#include "game/game_foundation/saving/save_utils.h"

namespace economy::boosters {

class BoosterStorageFacade : public IBoosterStorageFacade {
public:
    BoosterStorageFacade();

    void Init(const BoostersDataConfigModel& config) override;

    int GetAmount(BoosterType type) const override;
    void Add(BoosterType type, int amount, const BoostersModificationContextModel& context) override;
    void Use(BoosterType type, const BoostersModificationContextModel& context) override;
    void Reset(BoosterType type, const BoostersModificationContextModel& context) override;

    const BoosterPriceDataModel* GetBoosterPriceData(BoosterType type) const override;
    const BoosterLocalizationDataModel* GetBoosterLocalizationData(BoosterType type) const override;
    const BoosterViewDataModel* GetBoosterViewData(BoosterType type) const override;

    void SetUnlimitedModeEnable(BoosterType type, bool is_enabled) override;
    // Independent of the count: in this mode Use takes nothing, while GetAmount still returns the
    // real number.
    bool IsUnlimitedModeEnabled(BoosterType type) const override { return unlimited_.contains(type); }

    bool DoNotAskBeforeBuyBooster(BoosterType type) const override;
    // Only switches the question off for this booster; RemoveDoNotAskBeforeBuyBooster switches it
    // on again.
    void ChangeDoNotAskBeforeBuyBooster(BoosterType type) override;
    void RemoveDoNotAskBeforeBuyBooster(BoosterType type) override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::BoosterStorageModuleSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    // Loading may have put the mark for missing counts back, so the defaults are filled in once
    // more.
    void Run() override { FillDefaults(); }
    void Stop() override {}

private:
    void FillDefaults();
    void Change(BoosterType type, int count, BoosterModificationReason reason,
                const BoostersModificationContextModel& context);

    // Empty until Init. The config getters return pointers into it, so these must not be kept
    // across another Init.
    std::optional<BoostersDataConfigModel> config_;
    // Holds the types from AllBoosterTypes; after the constructor only the counts change, not the
    // keys.
    std::map<BoosterType, int> counts_;
    // Not part of the memento, so unlimited mode has to be set again after a restart.
    std::set<BoosterType> unlimited_;
    // The numbers of the boosters that are bought without a question, as they are saved.
    std::vector<std::int32_t> do_not_ask_;
};

} // namespace economy::boosters

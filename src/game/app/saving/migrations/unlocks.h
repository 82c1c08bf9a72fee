// A player who arrives with progress from an earlier edition gets what others have unlocked by that level, without the
// lessons about it.
#pragma once

#include "game/app/saving/migrations/migration.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/features_activator/features.h"

namespace app::saving {

class UnlocksMigrationCommand : public ISaveMigrationCommand {
public:
    UnlocksMigrationCommand(game_foundation::features_activator::IFeaturesActivator& features,
                            economy::boosters::IBoostersUnlockModuleFacade& boosters)
        : features_(features), boosters_(boosters) {}

protected:
    game_foundation::features_activator::IFeaturesActivator& features_;
    economy::boosters::IBoostersUnlockModuleFacade& boosters_;
};

class BoostersUnlockModuleMigrationCommand final : public UnlocksMigrationCommand {
public:
    using UnlocksMigrationCommand::UnlocksMigrationCommand;
    engine::Task<> Migrate(IDataRepository profile, ChangedKeys& changed_keys) override;
};

class TutorialMigrationCommand final : public ISaveMigrationCommand {
public:
    explicit TutorialMigrationCommand(game_foundation::features_activator::IFeaturesActivator& features)
        : features_(features) {}
    engine::Task<> Migrate(IDataRepository profile, ChangedKeys& changed_keys) override;

private:
    game_foundation::features_activator::IFeaturesActivator& features_;
};

// A booster is offered once, at the start of its level, and the buttons of the puzzle screen open with a lesson that
// plays once. Whoever is past that has them, even if their record was damaged or a config lacked them on that day. It
// acts whenever a profile is loaded.
class PassedUnlocksMigrationCommand final : public UnlocksMigrationCommand {
public:
    using UnlocksMigrationCommand::UnlocksMigrationCommand;
    engine::Task<> Migrate(IDataRepository profile, ChangedKeys& changed_keys) override;
};

} // namespace app::saving

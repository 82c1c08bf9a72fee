#pragma once

#include "library/core/modules/module_config.h"

namespace cross_promo {

struct Config : core::modules::BaseConfig {
    // This game's name in the records of the magic bonus, which say in which game a bonus was earned.
    std::string MagicBonusProjectName;
    // The ids of two game actions: the progress of the first is the score, and finishing the second spends the bonus.
    std::string MagicBonusCollectedActionId;
    std::string MagicBonusGlobalUsedActionId = "magic_bonus_used";

    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("magic_bonus_project_name", &Config::MagicBonusProjectName);
        type.Field("magic_bonus_collected_action_id", &Config::MagicBonusCollectedActionId);
        type.Field("magic_bonus_global_used_action_id", &Config::MagicBonusGlobalUsedActionId);
    }
};

} // namespace cross_promo

/*
 * Turns a reward's visual data into the strings that a window shows for it. An amount takes one of
 * three ways: without a format the localized name stands in for it, a time format reads it as
 * minutes, and any other format prints it as a spaced number behind the prefix.
 */
#include "game/window_layer/reward_views/reward_utils.h"

#include "game/game_foundation/formatting/time_formatter.h"
#include "game/window_layer/labels/string_formatter.h"

namespace window_layer::reward_views {

using namespace economy::rewards;
using game_foundation::formatting::TimeFormatter;

std::string RewardUtils::GetRewardAmountText(const IRewardVisualDataModel& visual,
                                             const app::localization::ILocalizationModuleFacade& localization) {
    const auto& format = visual.string_format_model;
    if (!format) return visual.name_localization_key.empty() ? "" : localization.GetValue(visual.name_localization_key);
    // The amount counts minutes here, so 90 stands for an hour and a half.
    if (format->is_time)
        return format->prefix + TimeFormatter::ToItemTimeString(engine::TimeSpan::Minutes(visual.amount));
    return format->prefix + labels::StringFormatter::GetWithSpaces(engine::ToText(visual.amount));
}

std::optional<std::string> RewardUtils::GetRewardDescriptionKeyOrNull(const IRewardDependenciesManager& rewards,
                                                                      const RewardModel& reward) {
    const RewardDescriptionModel* const description = rewards.GetRewardDescription(reward);
    // A missing description and an empty key both give nullopt, so a caller needs a single test.
    if (!description || description->description_key.key.empty()) return std::nullopt;
    return description->description_key.key;
}

} // namespace window_layer::reward_views

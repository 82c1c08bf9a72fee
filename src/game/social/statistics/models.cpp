/*
 * Keeps each statistic with its lowest and highest value, and stores the collection as a plain
 * list. The map key is not saved separately, because each record carries its own kind, from which
 * loading rebuilds the map.
 */
#include "game/social/statistics/models.h"

namespace social::statistics {

void StatisticDataModel::SetCurrentValue(LargeNumber value) {
    if (value == current_value_) return;
    current_value_ = value;
    // A counter that starts at 0, goes to 5 and then to 3 ends with minimum 0 and maximum 5. All
    // three are set before `Changed` is raised.
    min_value_ = Min(min_value_, value);
    max_value_ = Max(max_value_, value);
    Changed.Raise();
}

const StatisticDataModel* CommonStatisticDataModel::Find(StatisticValueType type) const {
    const auto found = common_statistic.find(type);
    return found != common_statistic.end() ? &found->second : nullptr;
}

StatisticDataModel& CommonStatisticDataModel::GetOrCreate(StatisticValueType type) {
    // The first `type` is the key and the second builds the record. An existing record is left as
    // it is.
    return common_statistic.try_emplace(type, type).first->second;
}

void CommonStatisticDataModel::Serialize(IDataRepository& repository) const {
    std::vector<StatisticDataModel> statistics;
    for (const auto& [type, statistic] : common_statistic) statistics.push_back(statistic);
    repository.Put("statistic_data", statistics);
}

bool CommonStatisticDataModel::DeSerialize(const IDataRepository& repository) {
    const auto statistics = repository.GetArray<StatisticDataModel>("statistic_data");
    common_statistic.clear();
    for (const StatisticDataModel& statistic : statistics)
        common_statistic.insert_or_assign(statistic.ValueType(), statistic);
    return true;
}

} // namespace social::statistics

// Counters about the player, and copies of them from earlier moments.
#pragma once

#include <map>

#include "engine/base/event.h"
#include "game/game_foundation/formatting/large_number.h"
#include "library/core/serialize/saved_record.h"

namespace social::statistics {

using core::serialize::IDataRepository;
using game_foundation::formatting::LargeNumber;

// Both enumerations are saved by name.
NAMED_ENUM(StatisticValueType, std::int32_t, Unknown = 0, GoldObtainedCount = 3, GoldSpentCount = 4,
           DaysPlayedCount = 6, MagicEyeBoosterUsedCount = 10, ScoreImprovedCount = 20, SolvedPuzzlesDaysRow = 21)
NAMED_ENUM(StatisticSnapshotType, std::int32_t, Unknown)

// A copy has no listeners.
class StatisticDataModel : public core::serialize::SavedRecord<StatisticDataModel> {
public:
    explicit StatisticDataModel(StatisticValueType type = StatisticValueType::Unknown, LargeNumber value = {})
        : StatisticDataModel(type, value, value, value) {}
    StatisticDataModel(StatisticValueType type, LargeNumber current, LargeNumber min, LargeNumber max)
        : value_type_(type), current_value_(current), min_value_(min), max_value_(max) {}

    StatisticValueType ValueType() const { return value_type_; }
    LargeNumber CurrentValue() const { return current_value_; }
    // The lowest and the highest value so far.
    LargeNumber MinValue() const { return min_value_; }
    LargeNumber MaxValue() const { return max_value_; }

    void SetCurrentValue(LargeNumber value);
    // Raised only when the value has changed.
    engine::Event<> Changed;

    static void Keys(auto& key, auto& model) {
        key("value_type", model.value_type_);
        key("min_value", model.min_value_);
        key("max_value", model.max_value_);
        key("current_value", model.current_value_);
    }

private:
    StatisticValueType value_type_;
    LargeNumber current_value_, min_value_, max_value_;
};

struct CommonStatisticDataModel {
    // Holds only the kinds that were ever written.
    std::map<StatisticValueType, StatisticDataModel> common_statistic;

    // Null for a kind that was never written.
    const StatisticDataModel* Find(StatisticValueType type) const;
    // A kind that was never written begins at zero.
    StatisticDataModel& GetOrCreate(StatisticValueType type);

    void Serialize(IDataRepository& repository) const;
    bool DeSerialize(const IDataRepository& repository);
};

struct StatisticSnapshotDataModel : core::serialize::SavedRecord<StatisticSnapshotDataModel> {
    StatisticSnapshotType snapshot_type = StatisticSnapshotType::Unknown;
    CommonStatisticDataModel common_statistic_data;

    static void Keys(auto& key, auto& model) {
        key("snapshot_type", model.snapshot_type);
        key("data", model.common_statistic_data);
    }
};

} // namespace social::statistics

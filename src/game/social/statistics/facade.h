// Lifetime counters about the player, which the achievements read. Each has a controller that feeds it:
//
//     statistics.IncValue(StatisticValueType::ScoreImprovedCount, 1);
//     const int improved = statistics.GetCurrentValue<int>(StatisticValueType::ScoreImprovedCount).value_or(0);
//
// A value is given and read as a `LargeNumber`, a float or an int. An int passes through a float either way, so it is
// exact up to 16,777,216.
#pragma once

#include <cmath>

#include "engine/base/numbers.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/social/statistics/models.h"
#include "library/core/serialize/memento.h"

namespace social::statistics {

class StatisticCollectionFacade;

// Feeds one statistic while it runs. Its own keys are saved beside the statistics.
class IStatisticController : public core::serialize::ISerializableToRepository {
public:
    virtual void Initialize(StatisticCollectionFacade& facade) = 0;
    virtual void Run() = 0;
    virtual void Stop() = 0;
};

class StatisticCollectionFacade final : public core::serialize::IMementoController {
public:
    explicit StatisticCollectionFacade(const std::vector<IStatisticController*>& controllers)
        : controllers_(controllers) {}

    // The controllers collect once both this and `Run` have happened, in either order.
    void Initialize();

    // --- the present values ---
    // Raised after every write, even when the value stays the same.
    engine::Event<StatisticValueType> ValueChanged;
    void SetValue(StatisticValueType type, LargeNumber value) { Write(type, LargeNumber::Of(value.ToDouble())); }
    void SetValue(StatisticValueType type, float value) { SetValue(type, LargeNumber::Of(value)); }
    void IncValue(StatisticValueType type, LargeNumber delta);
    void IncValue(StatisticValueType type, float delta) { IncValue(type, LargeNumber::Of(delta)); }
    // For a kind that was never written, `GetCurrentValue` answers none and `GetStatisticData` null.
    template <class T = LargeNumber>
    std::optional<T> GetCurrentValue(StatisticValueType type) const {
        const StatisticDataModel* const statistic = GetStatisticData(type);
        return statistic ? std::optional(ReadAs<T>(statistic->CurrentValue())) : std::nullopt;
    }
    const StatisticDataModel* GetStatisticData(StatisticValueType type) const { return current_.Find(type); }
    // Removes all values, and all snapshots too.
    void Clear();

    // --- copies of all values, one for each kind of snapshot ---
    void CreateSnapshot(StatisticSnapshotType snapshot);
    void RemoveSnapshot(StatisticSnapshotType snapshot);
    void RemoveSnapshots();
    bool HasSnapshot(StatisticSnapshotType snapshot) const { return snapshots_.contains(snapshot); }
    // Null when the snapshot, or the kind in it, is missing.
    const StatisticDataModel* GetSnapshotStatisticData(StatisticSnapshotType snapshot, StatisticValueType type) const;
    // How much the value has grown since the snapshot, or the whole value when the snapshot lacks the kind. None for a
    // kind that was never written.
    template <class T = LargeNumber>
    std::optional<T> GetSnapshotValueDelta(StatisticSnapshotType snapshot, StatisticValueType type) const {
        const auto now = GetCurrentValue(type);
        const StatisticDataModel* const then = GetSnapshotStatisticData(snapshot, type);
        return now ? std::optional(ReadAs<T>(then ? *now + -then->CurrentValue() : *now)) : std::nullopt;
    }

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::StatisticCollectionSaveKey; }
    IDataRepository GetMemento() override;
    void SetMemento(const IDataRepository& memento) override;
    void Run() override;
    void Stop() override;

private:
    // An int is the nearest one; halves go to the even one.
    template <class T>
    static T ReadAs(LargeNumber value) {
        if constexpr (std::is_same_v<T, int>)
            return engine::Saturated<int>(std::nearbyint(ReadAs<float>(value)));
        else if constexpr (std::is_same_v<T, float>)
            return float(value.ToDouble());
        else
            return value;
    }
    void Write(StatisticValueType type, LargeNumber value);
    void RunControllers();

    const std::vector<IStatisticController*>& controllers_;
    CommonStatisticDataModel current_;
    std::map<StatisticSnapshotType, StatisticSnapshotDataModel> snapshots_;
    bool is_initialized_ = false, is_running_ = false;
};
using IStatisticCollectionFacade = StatisticCollectionFacade;

} // namespace social::statistics

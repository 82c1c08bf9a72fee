// Which advertisements the player has seen, and whether he has bought "No advertisements".
#pragma once

#include <map>

#include "library/core/serialize/saved_record.h"

namespace ads::manager {

struct AdUnitDataModel : core::serialize::SavedRecord<AdUnitDataModel> {
    std::string id;
    int current_views_count = 0;
    // When the first of the current views was counted, in UTC by the game's clock.
    engine::DateTime start_reload;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("current_views_count", model.current_views_count);
        key("start_reload", model.start_reload, engine::Clock::UtcNow());
    }
};

struct AdUserDataModel : core::serialize::SavedRecord<AdUserDataModel> {
    std::vector<AdUnitDataModel> ad_units;
    bool is_disabled = false;

    static void Keys(auto& key, auto& model) {
        key("ad_units", model.ad_units);
        key("disabled", model.is_disabled);
    }
};

class AdUserDataProvider {
public:
    // --- saved ---
    // Don't keep the reference: another unit's record, or another profile, may move this one.
    AdUnitDataModel& GetOrCreate(const std::string& id);
    bool GetIsDisabled() const { return model_.is_disabled; }
    void SetIsDisabled(bool is_disabled) { model_.is_disabled = is_disabled; }

    void Serialize(core::serialize::IDataRepository& repository) const { repository.Put("ad", model_); }
    bool DeSerialize(const core::serialize::IDataRepository& repository);

    // --- of this run only, by the device's local clock ---
    double SecondsFromStart() const { return (engine::Clock::LocalNow() - start_time_).TotalSeconds(); }
    // `DateTime()`, the earliest date, for a group without a view.
    engine::DateTime GetGroupLastViewTime(const std::string& group) const;
    void SetGroupLastViewTime(const std::string& group, engine::DateTime time) { groups_view_time_[group] = time; }

private:
    AdUserDataModel model_;
    std::map<std::string, engine::DateTime> groups_view_time_;
    const engine::DateTime start_time_ = engine::Clock::LocalNow();
};

} // namespace ads::manager

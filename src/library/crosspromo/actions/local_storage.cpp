/*
 * Keeps the records of incoming actions in memory and mirrors them as one JSON text under a single
 * storage key. The constructor fills the cache, and lookups and changes then work on the cache
 * alone, so whoever changes a record must call `Save` afterwards to keep it. Records are found by
 * a linear search for the action id.
 */
#include "library/crosspromo/actions/local_storage.h"

#include <fmt/format.h>

#include "engine/data/json.h"
#include "engine/data/type.h"

namespace cross_promo::actions {

using namespace core::logging;

IncomingActionLocalData IncomingActionLocalData::Of(const ExtendedActionInfo& info, int progress) {
    return {.action_id = info.ActionId,
            .progress = progress,
            .complete_condition = info.CompleteCondition,
            .begin_timer = info.BeginTimer,
            .complete_timer = info.CompleteTimer};
}

RawActionModel IncomingActionLocalData::ToRawAction() const {
    // The timers go back to text because the raw model carries them so; `ExtendedActionInfo`
    // parses them again. Fields not named here, such as the two remaining times, keep their
    // default of 0.
    return {.progress = progress,
            .complete_condition = complete_condition,
            .action_id = action_id,
            .begin_timer = engine::ToText(begin_timer),
            .complete_timer = engine::ToText(complete_timer)};
}

std::string IncomingActionLocalData::ToString() const {
    return fmt::format("[Local Incoming Action: id = {} | progress = {} | complete condition = {}]", action_id,
                       progress, complete_condition);
}

LocalStorageController::LocalStorageController(core::io::IDataStorage& storage, Logger logger)
    : storage_(storage), logger_(std::move(logger)) {
    try {
        const std::string text = storage_.Load(key, "{}");
        IsInfo(logger_.get(), this).Log("Loaded cache: " + text);
        // Assigned only after the text was parsed and converted, so an exception on the way leaves
        // the cache empty.
        cache_ = engine::FromValue<ExtendedCacheModel>(engine::ReadJson(text));
    } catch (const std::exception& error) {
        IsWarn(logger_.get(), this).LogFormat("Cross promo data loading error: {0}", error);
    }
}

std::optional<int> LocalStorageController::TryFindProgress(const std::string& id) const {
    const auto record = std::ranges::find(cache_.incoming, id, &IncomingActionLocalData::action_id);
    // No value means that there is no record, which differs from a stored progress of 0.
    return record == cache_.incoming.end() ? std::nullopt : std::optional(record->progress);
}

bool LocalStorageController::TrySetTargetProgress(const std::string& id, int progress) {
    const auto record = std::ranges::find(cache_.incoming, id, &IncomingActionLocalData::action_id);
    if (record == cache_.incoming.end()) return false;
    // Logged before the assignment, while the record still holds the old value.
    IsInfo(logger_.get(), this).LogFormat("Action {0} progress changed {1} -> {2}", id, record->progress, progress);
    record->progress = progress;
    return true;
}

void LocalStorageController::Replace(Records records) {
    // The new records are in place before the loop starts, so `TryFindProgress` searches them and
    // not the old ones. With old ids a and b and new ids b and c, only a is logged as deleted.
    for (const auto& old : std::exchange(cache_.incoming, std::move(records)))
        if (!TryFindProgress(old.action_id))
            IsInfo(logger_.get(), this)
                .LogFormat("Incoming Action {0} progress={1} was deleted", old.action_id, old.progress);
}

void LocalStorageController::Save() { storage_.Save(key, engine::WriteJson(engine::ToValue(cache_))); }

} // namespace cross_promo::actions

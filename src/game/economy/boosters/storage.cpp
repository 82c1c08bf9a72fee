/*
 * Keeps the booster counts and the player's choices about boosters, and looks up their config
 * records. Add, Use and Reset all end in Change, the one place where a count is altered and
 * announced. Saved data and config may arrive in either order: counts not given yet carry a mark,
 * and FillDefaults replaces it as soon as the config is there.
 */
#include "game/economy/boosters/storage.h"

#include "engine/base/first_with.h"

namespace economy::boosters {

// The count of a player who has not had his first boosters yet.
static constexpr int not_given = -1;

// Works for each kind of config record, since all have a `booster_type`. The result is null when
// no record matches; otherwise it points into the given vector and is valid only as long as that
// stays unchanged.
template <class Record>
static const Record* RecordOf(BoosterType type, const std::vector<Record>& records) {
    return engine::FirstWith(records, &Record::booster_type, type);
}

BoosterStorageFacade::BoosterStorageFacade() {
    // Every booster gets its entry here, and the other methods rely on it: GetAmount throws for a
    // type without one, and loading only walks the entries that exist.
    for (const BoosterType type : BoosterUtils::AllBoosterTypes) counts_[type] = not_given;
}

void BoosterStorageFacade::Init(const BoostersDataConfigModel& config) {
    config_ = config;
    FillDefaults();
}

// Nobody is told: they are saved with the next change, and until then every start fills them in again.
void BoosterStorageFacade::FillDefaults() {
    // Run may come before Init. The marks then stay until Init calls this method again.
    if (!config_) return;
    for (auto& [type, count] : counts_) {
        const DefaultBoosterDataModel* const start = RecordOf(type, config_->boosters);
        // Only the mark is replaced, for 0 is a real balance. With a default of 3, a new player
        // gets 3, while one who has used up his boosters keeps 0. A booster without a record
        // starts with 0.
        if (count == not_given) count = start ? start->default_count : 0;
    }
}

// --- counts ---

int BoosterStorageFacade::GetAmount(BoosterType type) const {
    const auto found = counts_.find(type);
    if (found == counts_.end())
        throw engine::ArgumentError("GameElementType ['" + engine::ToText(type) + "'] is not a booster.");
    return found->second;
}

void BoosterStorageFacade::Add(BoosterType type, int amount, const BoostersModificationContextModel& context) {
    // The sum stops at the limit of int instead of overflowing.
    Change(type, engine::SaturatedSum(GetAmount(type), amount), BoosterModificationReason::Add, context);
}

// At a count of 0 or in unlimited mode nothing changes and no event is raised. Otherwise one
// booster is taken, so 3 becomes 2.
void BoosterStorageFacade::Use(BoosterType type, const BoostersModificationContextModel& context) {
    const int count = GetAmount(type);
    if (count > 0 && !IsUnlimitedModeEnabled(type)) Change(type, count - 1, BoosterModificationReason::Use, context);
}

// Goes through Change even when the count is 0 already, so listeners are told in any case.
void BoosterStorageFacade::Reset(BoosterType type, const BoostersModificationContextModel& context) {
    Change(type, 0, BoosterModificationReason::Reset, context);
}

void BoosterStorageFacade::Change(BoosterType type, int count, BoosterModificationReason reason,
                                  const BoostersModificationContextModel& context) {
    // Must be built before the count is overwritten, because it keeps the old one. GetAmount also
    // throws here for a type that is not a booster, so the assignment below cannot create a new
    // entry.
    const BoosterCountChangedArgs change{type, reason, GetAmount(type), count, context};
    counts_[type] = count;
    // Both events come after the assignment, so a handler that asks for the amount or the memento
    // gets the new count.
    MementoChanged.Raise(*this);
    BoosterCountChanged.RaiseToEach(change);
}

// --- the config ---

const BoosterPriceDataModel* BoosterStorageFacade::GetBoosterPriceData(BoosterType type) const {
    // Null means either that Init has not run yet or that the booster has no price record.
    return config_ ? RecordOf(type, config_->prices) : nullptr;
}
const BoosterLocalizationDataModel* BoosterStorageFacade::GetBoosterLocalizationData(BoosterType type) const {
    return config_ ? RecordOf(type, config_->localization) : nullptr;
}
const BoosterViewDataModel* BoosterStorageFacade::GetBoosterViewData(BoosterType type) const {
    return config_ ? RecordOf(type, config_->view_data) : nullptr;
}

// --- choices ---

void BoosterStorageFacade::SetUnlimitedModeEnable(BoosterType type, bool is_enabled) {
    if (is_enabled)
        unlimited_.insert(type);
    else
        unlimited_.erase(type);
}

bool BoosterStorageFacade::DoNotAskBeforeBuyBooster(BoosterType type) const {
    return std::ranges::count(do_not_ask_, std::int32_t(type)) > 0;
}

void BoosterStorageFacade::ChangeDoNotAskBeforeBuyBooster(BoosterType type) {
    do_not_ask_.push_back(std::int32_t(type));
    MementoChanged.Raise(*this);
}

void BoosterStorageFacade::RemoveDoNotAskBeforeBuyBooster(BoosterType type) {
    const auto first = std::ranges::find(do_not_ask_, std::int32_t(type));
    if (first != do_not_ask_.end()) do_not_ask_.erase(first);
    MementoChanged.Raise(*this);
}

// --- saving ---

core::serialize::IDataRepository BoosterStorageFacade::GetMemento() {
    core::serialize::DataRepository memento;
    // The text of the type is the key in the save. If that text changes, the old count is no
    // longer found and the booster counts as not given.
    for (const auto& [type, count] : counts_) memento.Put(engine::ToText(type), count);
    memento.Put("do_not_ask", do_not_ask_);
    return memento;
}

void BoosterStorageFacade::SetMemento(const core::serialize::IDataRepository& memento) {
    // A booster that the save does not know, such as one added to the game later, gets the mark,
    // and the next FillDefaults gives it its first count.
    for (auto& [type, count] : counts_) count = memento.Get(engine::ToText(type), not_given);
    do_not_ask_ = memento.Get("do_not_ask", std::vector<std::int32_t>());
}

} // namespace economy::boosters

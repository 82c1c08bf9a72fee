/*
 * Keeps two lists side by side: the features of the config and the player's saved states, matched
 * by name. `Initialize` fills the first and `SetMemento` the second; `Run` then adds saved records
 * for features that have none and opens the activator for use. Questions and changes go through
 * `FindRunning`, so a feature has to be in the config even when the save knows it. Changes end in
 * `TellOfChange`, which informs the listeners and then asks for a save.
 */
#include "game/game_foundation/features_activator/features_activator.h"

#include "engine/base/first_with.h"
#include "game/game_foundation/logger/project_logger.h"

namespace game_foundation::features_activator {

using core::serialize::IDataRepository;
using engine::FirstWith;
using logger::ProjectLogger;

namespace {

// A template so that it serves both the const list of a query and the mutable list of a change. A
// missing feature gives null silently; a missing element of a known feature is logged as well.
template <class Features>
auto* FindElement(Features& features, std::string_view feature_name, std::string_view element_name) {
    auto* const feature = FirstWith(features, &FeatureUserDataModel::feature_name, feature_name);
    auto* const element =
        feature ? FirstWith(feature->feature_elements, &FeatureElementUserDataModel::feature_element_name, element_name)
                : nullptr;
    if (feature && !element)
        ProjectLogger::LogError(
            "[FeatureActivationController] Can not get feature element user data: feature element "
            "not found: '" +
            std::string(element_name) + "'!");
    return element;
}

// Keeps the first of several records with one name, and returns the names of those that were dropped.
template <class Record>
std::vector<std::string> DropDuplicates(std::vector<Record>& records, std::string Record::* name_of) {
    std::vector<std::string> dropped;
    // The list is emptied first and refilled with the records whose name it does not hold yet, so
    // their order stays. Names a, b, a leave a, b and return a.
    for (Record& record : std::exchange(records, {})) {
        if (FirstWith(records, name_of, record.*name_of))
            dropped.push_back(record.*name_of);
        else
            records.push_back(std::move(record));
    }
    return dropped;
}

void LogDuplicates(const std::vector<std::string>& names) {
    for (const std::string& name : names)
        ProjectLogger::LogError("features_activator_config: '" + name + "' is there twice");
}

} // namespace

void FeaturesActivator::Initialize(FeaturesActivatorDataSettings settings) {
    features_ = std::move(settings.features);
    // Features come first, so the elements of a dropped feature are neither checked nor logged.
    LogDuplicates(DropDuplicates(features_, &FeatureDataModel::feature_name));
    for (FeatureDataModel& feature : features_)
        LogDuplicates(DropDuplicates(feature.feature_elements, &FeatureElementDataModel::feature_element_name));
}

const FeatureDataModel* FeaturesActivator::FindRunning(std::string_view feature_name) const {
    return is_running_ ? TryGetFeatureData(feature_name) : nullptr;
}

const FeatureDataModel* FeaturesActivator::TryGetFeatureData(std::string_view feature_name) const {
    return FirstWith(features_, &FeatureDataModel::feature_name, feature_name);
}

bool FeaturesActivator::IsFeatureInFinalState(std::string_view feature_name) const {
    const FeatureDataModel* const data = FindRunning(feature_name);
    const auto* const saved = FirstWith(features_user_data_, &FeatureUserDataModel::feature_name, feature_name);
    // Goes by the saved elements, so one that is new in the config is not looked at. A saved
    // feature without elements counts as final, because `all_of` is true for an empty list.
    return data && saved && std::ranges::all_of(saved->feature_elements, [data](const auto& element) {
               const auto* const element_data =
                   FirstWith(data->feature_elements, &FeatureElementDataModel::feature_element_name,
                             element.feature_element_name);
               // An element that the config does not have any more does not count.
               return !element_data || element.is_active == element_data->final_state;
           });
}

bool FeaturesActivator::IsFeatureElementActive(std::string_view feature_name, std::string_view element_name) const {
    // Before `Run`, or for a feature that is gone from the config, the answer is false without a
    // look at the saved state.
    if (!FindRunning(feature_name)) return false;
    const auto* const element = FindElement(features_user_data_, feature_name, element_name);
    return element && element->is_active;
}

bool FeaturesActivator::ChangeElement(std::string_view feature_name, std::string_view element_name, bool is_active) {
    if (!FindRunning(feature_name)) return false;
    auto* const element = FindElement(features_user_data_, feature_name, element_name);
    // `exchange` writes the new state and returns the old one, so the result is true just when the
    // two differ.
    return element && std::exchange(element->is_active, is_active) != is_active;
}

void FeaturesActivator::ChangeFeatureState(FeatureState state, std::string_view feature_name) {
    const FeatureDataModel* const data = FindRunning(feature_name);
    if (!data) return;
    bool is_changed = false;
    // `|=` has no short circuit: the remaining elements are still changed after the first one has
    // reported a change.
    for (const FeatureElementDataModel& element : data->feature_elements)
        is_changed |= ChangeElement(feature_name, element.feature_element_name,
                                    state == FeatureState::Final ? element.final_state : element.start_state);
    if (is_changed) TellOfChange(feature_name);
}

void FeaturesActivator::ChangeFeatureElementsState(bool is_active, std::string_view feature_name,
                                                   const std::vector<std::string>& element_names) {
    bool is_changed = false;
    // Names that are not found add nothing to `is_changed`. An empty list, or one whose elements
    // are in that state already, raises no event.
    for (const std::string& name : element_names) is_changed |= ChangeElement(feature_name, name, is_active);
    if (is_changed) TellOfChange(feature_name);
}

void FeaturesActivator::ApplyFinalState() {
    // Before `Run` this has no effect, since `ChangeElement` then finds no feature.
    for (const FeatureDataModel& feature : features_)
        for (const FeatureElementDataModel& element : feature.feature_elements)
            ChangeFeatureElementsState(element.final_state, feature.feature_name, {element.feature_element_name});
}

void FeaturesActivator::TellOfChange(std::string_view feature_name) {
    // The new state is already written here, so a listener that asks the activator again gets the
    // new answer.
    FeatureChanged.RaiseToEach(std::string(feature_name));
    MementoChanged.Raise(*this);
}

void FeaturesActivator::Run() {
    // Set before the event at the end, so that its listeners can already query the features.
    is_running_ = true;
    bool is_changed = false;
    for (const FeatureDataModel& feature : features_) {
        // A saved feature is skipped as a whole. The saved data therefore has to be set before
        // this call: `SetMemento` replaces the list and adds nothing from the config.
        if (FirstWith(features_user_data_, &FeatureUserDataModel::feature_name, feature.feature_name)) continue;
        FeatureUserDataModel& saved =
            features_user_data_.emplace_back(FeatureUserDataModel{.feature_name = feature.feature_name});
        for (const FeatureElementDataModel& element : feature.feature_elements)
            saved.feature_elements.push_back(
                {.feature_element_name = element.feature_element_name, .is_active = element.start_state});
        // The event waits until the loop is done, so several new features lead to one save request
        // with the complete list.
        is_changed = true;
    }
    if (is_changed) MementoChanged.Raise(*this);
}

// --- saved data ---

IDataRepository FeaturesActivator::GetMemento() {
    core::serialize::DataRepository memento;
    memento.Put("features_user_data", features_user_data_);
    return memento;
}
void FeaturesActivator::SetMemento(const IDataRepository& memento) {
    features_user_data_ = memento.GetArray<FeatureUserDataModel>("features_user_data");
    // Keeps the first record of a name. The dropped names are not logged, unlike those of the
    // config.
    for (FeatureUserDataModel& feature : features_user_data_)
        DropDuplicates(feature.feature_elements, &FeatureElementUserDataModel::feature_element_name);
}

} // namespace game_foundation::features_activator

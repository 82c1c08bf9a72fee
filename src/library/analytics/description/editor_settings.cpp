/*
 * Lets a tool's user pick enumerations by index while the settings keep only their names. `Info`
 * builds a new `EnumInfo` from the known enumerations, the sorted candidates and the stored name;
 * `Choose` changes such a copy and writes its name back. `OnEnable` has to come first, since
 * without known enumerations there are no candidates.
 */
#include "library/analytics/description/editor_settings.h"

namespace analytics::description {

using engine::Enumeration;

// A result of 0 means either the first candidate or no match; `Name` tells the two apart.
int EnumInfo::ChosenEnumIndex() const {
    const auto chosen = std::ranges::find(candidates_, name_);
    return chosen == candidates_.end() ? 0 : int(chosen - candidates_.begin());
}

std::vector<std::string> EnumInfo::Values() const {
    const auto chosen = std::ranges::find(known_, name_, &Enumeration::Name);
    if (chosen == known_.end()) return {empty_name};
    std::vector<std::string> names;
    for (const auto& [name, number] : (*chosen)->Values()) names.push_back(name);
    return names;
}

void EnumInfo::UpdateInfoByChosenEnumIndex(int index) {
    // With three candidates, 2 picks the last one, while -1 and 3 both reset the name to
    // `empty_name`.
    name_ = index >= 0 && index < std::ssize(candidates_) ? candidates_[index] : empty_name;
}

std::vector<std::string> AnalyticsEditorSettings::EnumCandidates() const {
    std::vector<std::string> names;
    for (const Enumeration* const enumeration : known_) {
        const auto is_in_name = [&](const char* word) { return enumeration->Name().find(word) != std::string::npos; };
        if (std::ranges::any_of(std::array{"Analytic", "Property", "Event"}, is_in_name))
            names.push_back(enumeration->Name());
    }
    std::ranges::sort(names);
    return names;
}

// The deduced type lets `Info` read from const settings and `Choose` write through the same
// mapping.
static auto& StoredName(auto& settings, AnalyticsEditorSettings::Choice choice) {
    using enum AnalyticsEditorSettings::Choice;
    if (choice == Analytics) return settings.analytics_enum;
    return choice == Events ? settings.events_enum : settings.properties_enum;
}

EnumInfo AnalyticsEditorSettings::Info(Choice choice) const {
    return {known_, EnumCandidates(), StoredName(*this, choice)};
}

void AnalyticsEditorSettings::Choose(Choice choice, int candidate_index) {
    EnumInfo info = Info(choice);
    info.UpdateInfoByChosenEnumIndex(candidate_index);
    StoredName(*this, choice) = info.Name();
}

} // namespace analytics::description

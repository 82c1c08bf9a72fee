#include "library/analytics/description/editor_settings.h"

namespace analytics::description {

using engine::Enumeration;

int EnumInfo::ChosenEnumIndex() const {
    const auto chosen = std::ranges::find(candidates_, name_, &Enumeration::Name);
    return chosen == candidates_.end() ? 0 : int(chosen - candidates_.begin());
}

std::vector<std::string> EnumInfo::Values() const {
    const auto chosen = std::ranges::find(candidates_, name_, &Enumeration::Name);
    if (chosen == candidates_.end()) return {empty_name};
    std::vector<std::string> names;
    for (const auto& [name, number] : (*chosen)->Values()) names.push_back(name);
    return names;
}

void EnumInfo::UpdateInfoByChosenEnumIndex(int index) {
    name_ = index >= 0 && index < std::ssize(candidates_) ? candidates_[index]->Name() : empty_name;
}

Enumerations AnalyticsEditorSettings::EnumCandidates(Enumerations known) {
    std::erase_if(known, [](const Enumeration* enumeration) {
        const auto is_in_name = [&](const char* word) { return enumeration->Name().find(word) != std::string::npos; };
        return std::ranges::none_of(std::array{"Analytic", "Property", "Event"}, is_in_name);
    });
    std::ranges::sort(known, {}, &Enumeration::Name);
    return known;
}

} // namespace analytics::description

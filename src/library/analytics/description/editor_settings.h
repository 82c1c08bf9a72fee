// For a tool that edits the events description: the names from which its user may choose. The game never reads them.
#pragma once

#include "engine/base/enumeration.h"
#include "engine/data/asset.h"

namespace analytics::description {

using Enumerations = std::vector<const engine::Enumeration*>;

// An enumeration that the user has chosen by its name.
class EnumInfo {
public:
    static constexpr const char* empty_name = "#EMPTY";
    EnumInfo(Enumerations known, std::vector<std::string> candidates, std::string name)
        : known_(std::move(known)), candidates_(std::move(candidates)), name_(std::move(name)) {}

    const std::string& Name() const { return name_; }
    // The index of the chosen name among the candidates; 0 when it is not among them.
    int ChosenEnumIndex() const;
    // The names of the enumeration's values; only `empty_name` when the enumeration is unknown.
    std::vector<std::string> Values() const;
    void UpdateInfoByChosenEnumIndex(int index);

private:
    Enumerations known_;
    std::vector<std::string> candidates_;
    std::string name_;
};

class AnalyticsEditorSettings : public engine::Asset {
public:
    // The enumerations whose values name the back ends, the triggers and the properties.
    enum class Choice { Analytics, Events, Properties };
    std::string analytics_enum, events_enum, properties_enum;

    // `known` are all enumerations of the program.
    void OnEnable(Enumerations known) { known_ = std::move(known); }
    // The names of the enumerations that the user may choose from, sorted: those that contain "Analytic", "Property" or
    // "Event".
    std::vector<std::string> EnumCandidates() const;

    EnumInfo Info(Choice choice) const;
    void Choose(Choice choice, int candidate_index);

    static void Describe(auto& type) {
        type.Field("analytics_enum", &AnalyticsEditorSettings::analytics_enum);
        type.Field("events_enum", &AnalyticsEditorSettings::events_enum);
        type.Field("properties_enum", &AnalyticsEditorSettings::properties_enum);
    }

private:
    Enumerations known_;
};

} // namespace analytics::description

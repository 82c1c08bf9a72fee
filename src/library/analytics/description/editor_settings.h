// For a tool that edits the events description: the names from which its user may choose. The game never reads them.
#pragma once

#include "engine/base/enumeration.h"
#include "engine/data/asset.h"

namespace analytics::description {

using Enumerations = std::vector<const engine::Enumeration*>;

// One enumeration, chosen from several.
class EnumInfo {
public:
    static constexpr const char* empty_name = "#EMPTY";
    EnumInfo(Enumerations candidates, std::string name) : candidates_(std::move(candidates)), name_(std::move(name)) {}

    const std::string& Name() const { return name_; }
    // 0 for a name that no candidate has.
    int ChosenEnumIndex() const;
    std::vector<std::string> Values() const;
    void UpdateInfoByChosenEnumIndex(int index);

private:
    Enumerations candidates_;
    std::string name_;
};

struct AnalyticsEditorSettings : engine::Asset {
    // The enumerations whose values name the back ends, the triggers and the properties.
    std::string analytics_enum, events_enum, properties_enum;

    // Those whose names suggest such a use, in the order of the alphabet.
    static Enumerations EnumCandidates(Enumerations known);

    static void Describe(auto& type) {
        type.Field("analytics_enum", &AnalyticsEditorSettings::analytics_enum);
        type.Field("events_enum", &AnalyticsEditorSettings::events_enum);
        type.Field("properties_enum", &AnalyticsEditorSettings::properties_enum);
    }
};

} // namespace analytics::description

// A data asset that finds localization keys by id.
#pragma once

#include "engine/data/type.h"
#include "game/window_layer/api/localization_text.h"

namespace window_layer::labels {

struct LocalizationTextsDataModel {
    std::string group_name;
    std::vector<LocalizationTextDataModel> texts;

    static void Describe(auto& type) {
        type.Field("group_name", &LocalizationTextsDataModel::group_name);
        type.Field("texts", &LocalizationTextsDataModel::texts);
    }
};

class LocalizationTextsReferencesDictionary final : public engine::Asset {
public:
    std::vector<LocalizationTextsDataModel> groups;
    std::string default_localization_text_key;

    // The key of the first entry with exactly this id, or the default key.
    const std::string& GetLocalizationTextKey(std::string_view id) const {
        for (const LocalizationTextsDataModel& group : groups)
            for (const LocalizationTextDataModel& text : group.texts)
                if (text.id == id) return text.localization_text_key;
        return default_localization_text_key;
    }

    static void Describe(auto& type) {
        type.Field("groups", &LocalizationTextsReferencesDictionary::groups);
        type.Field("default_localization_text_key",
                   &LocalizationTextsReferencesDictionary::default_localization_text_key);
    }
};

} // namespace window_layer::labels

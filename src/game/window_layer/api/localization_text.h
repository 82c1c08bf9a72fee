#pragma once

#include "library/core/serialize/saved_record.h"

namespace window_layer {

// A localization key with an id, by which configs refer to it.
struct LocalizationTextDataModel : core::serialize::SavedRecord<LocalizationTextDataModel> {
    std::string id, localization_text_key;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("localization_text_key", model.localization_text_key);
    }
    static void Describe(auto& type) {
        type.Field("id", &LocalizationTextDataModel::id);
        type.Field("localization_text_key", &LocalizationTextDataModel::localization_text_key);
    }
};

} // namespace window_layer

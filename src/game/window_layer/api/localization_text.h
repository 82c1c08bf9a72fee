#pragma once

#include "library/core/serialize/data_repository.h"

namespace window_layer {

// The term of a text, under an id by which data chooses it.
struct LocalizationTextDataModel {
    std::string id, localization_text_key;

    void Serialize(core::serialize::IDataRepository& repository) const {
        repository.Put("id", id);
        repository.Put("localization_text_key", localization_text_key);
    }
    bool DeSerialize(const core::serialize::IDataRepository& repository) {
        id = repository.Get("id", "");
        localization_text_key = repository.Get("localization_text_key", "");
        return true;
    }
    static void Describe(auto& type) {
        type.Field("id", &LocalizationTextDataModel::id);
        type.Field("localization_text_key", &LocalizationTextDataModel::localization_text_key);
    }
};

} // namespace window_layer

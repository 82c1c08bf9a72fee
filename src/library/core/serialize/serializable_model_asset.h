#pragma once

#include "engine/data/type.h"

namespace core::serialize {

// A data asset that holds one described record, such as the configuration of a module.
template <class T>
class SerializableModelAsset : public engine::Asset {
public:
    const T& Model() const { return model_; }
    // The fields of the record by their saved names.
    engine::Dictionary Arguments() const { return engine::ToValue(model_).template As<engine::Dictionary>(); }

    static void Describe(auto& type) { type.Field("model", &SerializableModelAsset::model_); }

private:
    T model_;
};

} // namespace core::serialize

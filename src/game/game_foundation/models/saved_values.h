// Values that saved data and configs hold, each as a record of its own.
#pragma once

#include "library/bundles/references/references.h"
#include "library/core/serialize/saved_record.h"

namespace game_foundation::models {

struct SerializableId : core::serialize::SavedRecord<SerializableId> {
    std::string id;

    static void Keys(auto& key, auto& model) { key("id", model.id); }
};

struct RectModel {
    engine::Rectangle value;

    void Serialize(core::serialize::IDataRepository& repository) const {
        repository.Put("value_position", value.Corner());
        repository.Put("value_size", value.Size());
    }
    bool DeSerialize(const core::serialize::IDataRepository& repository) {
        const auto position = repository.Get("value_position", engine::Vector2());
        const auto size = repository.Get("value_size", engine::Vector2());
        value = {position.x, position.y, size.x, size.y};
        return true;
    }
};

struct AssetObjectReferenceModel : core::serialize::SavedRecord<AssetObjectReferenceModel> {
    bundles::references::AssetObjectReference value;

    static void Keys(auto& key, auto& model) { key("guid", model.value); }
};

// A time of the day.
struct TimeDataModel {
    // None when the data had no valid time.
    std::optional<engine::TimeSpan> time;

    static std::string GetDefaultTime() { return "0:00"; }
    void SetDefaultDateTime() { time = engine::TimeSpan(); }

    void Serialize(core::serialize::IDataRepository& repository) const {
        repository.Put("time", time ? engine::Format(*time, "h:mm") : "hh:mm");
    }
    bool DeSerialize(const core::serialize::IDataRepository& repository) {
        const auto read = engine::ParseDateTime(repository.Get("time", ""), "H:mm");
        time = read ? std::optional(*read - engine::DateTime()) : std::nullopt;
        return true;
    }
};

// A data asset that holds one model, under the keys in which the model is saved. The defaults of the server's configs
// are no such assets, but JSON files.
template <core::serialize::RepositoryModel T>
class SerializableModel : public engine::Asset, public core::serialize::ISerializableToRepository {
public:
    const T& Model() const { return model_; }

    void Serialize(core::serialize::IDataRepository& repository) const override { model_.Serialize(repository); }
    // True even when the model refuses the data.
    bool DeSerialize(const core::serialize::IDataRepository& repository) override {
        model_.DeSerialize(repository);
        return true;
    }

    void OnLoaded() {
        if (data_.IsDictionary()) DeSerialize(core::serialize::DataRepository(data_.SharedEntries()));
    }
    static void Describe(auto& type) { type.Field("model", &SerializableModel::data_); }

private:
    engine::Value data_;
    T model_;
};

} // namespace game_foundation::models

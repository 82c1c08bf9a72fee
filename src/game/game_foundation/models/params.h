// Named values for those who have no model of their own to hand over.
#pragma once

#include "library/ui_framework/custom_objects/custom_object.h"

namespace game_foundation::models {

// A named value as data assets have it.
struct ParamData {
    std::string key, value;

    static void Describe(auto& type) {
        type.Field("key", &ParamData::key);
        type.Field("value", &ParamData::value);
    }
};
using ParamsData = std::vector<ParamData>;

class Params {
public:
    using CustomObject = ui_framework::custom_objects::CustomObject;

    Params() = default;
    explicit Params(const ParamsData& data) {
        for (const auto& [key, value] : data) Put(key, value);
    }

    // Adds a value. An id that is there already keeps its old value, which is an error in the log.
    Params& Put(const std::string& id, CustomObject value);
    template <class T>
    Params& Put(const std::string& id, T value) {
        return Put(id, CustomObject(std::move(value)));
    }
    // Replaces a value. An id that is not there is an error in the log, and nothing is added.
    void Update(const std::string& id, CustomObject value);
    template <class T>
    void Update(const std::string& id, T value) {
        Update(id, CustomObject(std::move(value)));
    }

    bool Contains(std::string_view id) const { return Find(id) != nullptr; }
    // The value, converted as `CustomObject` does it. None for an id that is not there.
    template <class T>
    std::optional<T> TryGet(std::string_view id) const {
        const CustomObject* const value = Find(id);
        return value ? value->TryGetValue<T>() : std::nullopt;
    }
    template <class T>
    T Get(std::string_view id) const {
        return TryGet<T>(id).value_or(T());
    }

    // In the order in which they were put.
    auto begin() const { return values_.begin(); }
    auto end() const { return values_.end(); }
    // One line for each value.
    std::string ToString() const;

private:
    const CustomObject* Find(std::string_view id) const;

    std::vector<std::pair<std::string, CustomObject>> values_;
};

} // namespace game_foundation::models

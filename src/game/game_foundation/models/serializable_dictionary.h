#pragma once

#include "engine/graphics/resources/sprite.h"

namespace game_foundation::models {

// A data asset with a value for each of some keys, and one for all others.
template <class T>
class SerializableDictionary : public engine::Asset {
public:
    std::map<std::string, T> values;
    T fallback_value{};

    // Throws `KeyError` when the key is not there and there is no fallback.
    const T& GetValue(const std::string& key) const {
        const auto found = values.find(key);
        if (found != values.end()) return found->second;
        if constexpr (requires { fallback_value == nullptr; })
            if (fallback_value == nullptr)
                throw engine::KeyError("There is no value with key '" + key + "' or fallback value in dictionary " +
                                       name + "!");
        return fallback_value;
    }

    static void Describe(auto& type) {
        type.Field("values", &SerializableDictionary::values);
        type.Field("fallback_value", &SerializableDictionary::fallback_value);
    }
};

using SerializableSpriteDictionary = SerializableDictionary<std::shared_ptr<engine::graphics::Sprite>>;

} // namespace game_foundation::models

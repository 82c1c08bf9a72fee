// The keys that a record reads, for whoever checks its data without reading it:
//
//     KnownKeys<LadderModel>()  // {"steps": {"price": null, "rewards": {"reward": null, "amount": null}}}
//
// What holds records, as a list or one below another, has their keys. Those of a dictionary are free: its entries are
// described under "*". Null stands for a plain value, and for a record that reads itself by hand and has no `Keys`.
#pragma once

#include "library/core/serialize/saved_record.h"

namespace core::serialize {

template <class T>
engine::Value KnownKeys();

// The `key` of a record that is asked for its keys.
class KeyLister {
public:
    template <class T>
    void operator()(std::string_view key, const T&) {
        keys[std::string(key)] = KnownKeys<T>();
    }
    template <class T>
    void operator()(std::string_view key, const T& value, const std::type_identity_t<T>&) {
        (*this)(key, value);
    }
    void AsNumber(std::string_view key, engine::NamedEnum auto value) { (*this)(key, value); }
    void InUtc(std::string_view key, engine::DateTime date) { (*this)(key, date); }
    void When(bool, std::string_view key, const auto& value) { (*this)(key, value); }

    engine::Dictionary keys;
};

template <class T>
engine::Value KnownKeys() {
    if constexpr (SavedByGuid<T>) {
        return {};
    } else if constexpr (SavedAsDictionary<T>) {
        return engine::Dictionary{{"*", KnownKeys<typename T::value_type::second_type>()}};
    } else if constexpr (requires(KeyLister& key, T& record) { T::Keys(key, record); }) {
        KeyLister key;
        T record{};
        T::Keys(key, record);
        return key.keys;
    } else if constexpr (requires { typename T::value_type; }) {
        return KnownKeys<typename T::value_type>();
    } else {
        return {};
    }
}

} // namespace core::serialize

// One typed value in a data storage: read when it is first asked for, written whenever it is set.
#pragma once

#include "library/core/io/data_storage.h"
#include "library/core/serialize/converters.h"

namespace core::io {

template <class T>
class DataStorageParameter {
public:
    using Deserialize = std::function<T(const std::string& text)>;
    using Serialize = std::function<std::string(const T& value)>;

    // `missing` is the text that is read when nothing is stored. Flags, numbers and texts need no functions.
    DataStorageParameter(IDataStorage& data_storage, std::string key, std::string missing = "",
                         Deserialize deserialize = serialize::PrimitiveConvertControl::Convert<T>,
                         Serialize serialize = serialize::PrimitiveConvertControl::Convert<std::string>)
        : data_storage_(data_storage),
          key_(std::move(key)),
          missing_(std::move(missing)),
          deserialize_(std::move(deserialize)),
          serialize_(std::move(serialize)) {}

    const T& Value() {
        Load();
        return *value_;
    }
    void SetValue(T value) {
        value_ = std::move(value);
        Save();
    }

    void Load() {
        if (!value_) value_ = deserialize_(GetValueAsString());
    }
    // Writes the value again. Does nothing when it was neither loaded nor set.
    void Save() {
        if (value_) data_storage_.Save(key_, serialize_(*value_));
    }
    // The text as it is stored now.
    std::string GetValueAsString() const { return data_storage_.Load(key_, missing_); }

private:
    IDataStorage& data_storage_;
    std::string key_, missing_;
    Deserialize deserialize_;
    Serialize serialize_;
    std::optional<T> value_;
};

} // namespace core::io

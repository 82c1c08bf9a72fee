// A dictionary in a data storage. Its entries are stored one by one, so that one can be read or replaced without the
// others.
#pragma once

#include <map>

#include "library/core/io/data_storage.h"
#include "library/core/serialize/json.h"

namespace core::io {

template <class Key, class T>
class ISaveData {
public:
    virtual ~ISaveData() = default;
    virtual bool ExistKey(const Key& key) = 0;
    virtual void Add(const Key& key, T value) = 0;
    virtual void Remove(Key key) = 0;
    virtual void Save() = 0;
    virtual T GetValue(const Key& key, T missing) = 0;
};

// Keys are texts or numbers; values are whatever a described record can hold.
template <class Key, class T>
class PersistentSaveData final : public ISaveData<Key, T> {
public:
    // The list of keys is stored under the container key, each value under that and its own.
    PersistentSaveData(IDataStorage& data_storage, std::string save_container_key)
        : data_storage_(data_storage), save_key_(std::move(save_container_key)) {
        if (save_key_.empty()) throw engine::ArgumentError("SaveKey is null or empty");
    }

    const std::vector<Key>& Keys() {
        if (!keys_)
            keys_ = serialize::EngineJsonConverter::TryFromJson<DataKeys>(data_storage_.Load(save_key_, nothing));
        if (!keys_) {
            data_storage_.RemoveKey(save_key_);
            keys_.emplace();
        }
        return keys_->ks;
    }
    bool ExistKey(const Key& key) override { return std::ranges::count(Keys(), key) > 0; }
    // Adds or replaces. The value is stored at once, the list of keys by `Save` or the next removal.
    void Add(const Key& key, T value) override {
        if (!ExistKey(key)) {
            keys_->ks.push_back(key);
            is_list_changed_ = true;
        }
        const std::string json = serialize::EngineJsonConverter::ToJson(DataValue{value}, nothing);
        values_.insert_or_assign(key, std::move(value));
        data_storage_.Save(KeyOf(key), json);
    }
    // By value, as the caller's key may be an element of `Keys()`.
    void Remove(Key key) override {
        Keys();
        is_list_changed_ |= std::erase(keys_->ks, key) > 0;
        Forget(key);
        Save();
    }
    void RemoveAll(const std::function<bool(const Key&)>& predicate) {
        for (const Key& key : std::vector(Keys())) {
            if (!predicate(key)) continue;
            std::erase(keys_->ks, key);
            is_list_changed_ = true;
            Forget(key);
        }
        Save();
    }
    void Save() override {
        if (!is_list_changed_) return;
        data_storage_.Save(save_key_, serialize::EngineJsonConverter::ToJson(*keys_, nothing));
        is_list_changed_ = false;
    }

    T GetValue(const Key& key, T missing) override { return ExistKey(key) ? GetValue(key) : missing; }
    // Also finds a value whose key is not in the list. A default when nothing is stored.
    T GetValue(const Key& key) {
        if (const auto loaded = values_.find(key); loaded != values_.end()) return loaded->second;
        const std::string json = data_storage_.Load(KeyOf(key), nothing);
        if (json == nothing) return T();
        const auto read = serialize::EngineJsonConverter::TryFromJson<DataValue>(json);
        if (read) return values_[key] = read->v;
        data_storage_.RemoveKey(KeyOf(key));
        return T();
    }

private:
    struct DataKeys {
        std::vector<Key> ks;
        static void Describe(auto& type) { type.Field("ks", &DataKeys::ks); }
    };
    struct DataValue {
        T v{};
        static void Describe(auto& type) { type.Field("v", &DataValue::v); }
    };
    static constexpr const char* nothing = "{}";

    std::string KeyOf(const Key& key) const {
        const std::string text = serialize::ChangeType<std::string>(engine::ToValue(key)).value_or("");
        return save_key_ + (text.empty() ? "null" : text);
    }
    void Forget(const Key& key) {
        values_.erase(key);
        data_storage_.RemoveKey(KeyOf(key));
    }

    IDataStorage& data_storage_;
    std::string save_key_;
    std::optional<DataKeys> keys_;
    std::map<Key, T> values_;
    bool is_list_changed_ = false;
};

} // namespace core::io

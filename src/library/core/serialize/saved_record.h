// A record of the profile or of a config that lists its keys once, and gets `Serialize` and `DeSerialize` for it.
//
//     struct GiftModel : core::serialize::SavedRecord<GiftModel> {
//         std::string id;
//         int amount = 1;
//         bool is_new = true;
//         GiftType type = GiftType::None;
//         std::vector<RewardModel> rewards;
//
//         static void Keys(auto& key, auto& model) {
//             key("id", model.id);
//             key("amount", model.amount);         // 1 when the key is missing, as in a new record
//             key("is_new", model.is_new, false);  // false when the key is missing
//             key.AsNumber("type", model.type);    // `key("type", model.type)` would write its name
//             key("rewards", model.rewards);
//         }
//     };
//
// Keys are written in the order of the list. A key holds a flag, a number, a text, a date, a vector, a colour, an
// enumeration, a reference to an asset or a record; a list of numbers, texts, enumerations (by number) or records; or a
// dictionary of any of these: a map from texts, or a list of pairs where their order counts. When its key is missing,
// a nested record is read from nothing, and a dictionary or a list of records or enumerations is empty.
//
// The record stays an aggregate whose members are given by name, `GiftModel{.id = "hint"}`, and may default its `==`.
// One whose members are given by position, as a reward's are, can have no base: it calls `WriteKeys` and `ReadKeys`.
#pragma once

#include <compare>

#include "library/core/serialize/data_repository.h"

namespace core::serialize {

template <class T>
concept SavedByGuid = requires(T& reference) { reference.SetGuid(std::string(reference.Guid())); };
template <class T>
concept SavedAsDictionary = requires(T& entries) { std::string_view(entries.begin()->first); };

// The `key` of a record that is being written.
class KeyWriter {
public:
    explicit KeyWriter(DataRepository& repository) : repository_(repository) {}

    template <class T>
    void operator()(std::string_view key, const T& value) const {
        if constexpr (SavedByGuid<T>) {
            repository_.Put(key, value.Guid());
        } else if constexpr (SavedAsDictionary<T>) {
            DataRepository nested;
            for (const auto& [name, item] : value) KeyWriter{nested}(name, item);
            repository_.Put(key, nested);
        } else {
            repository_.Put(key, value);
        }
    }
    template <engine::NamedEnum T>
    void operator()(std::string_view key, const std::vector<T>& values) const {
        repository_.PutEnumArrayAsIntArray(key, values);
    }
    template <class T>
    void operator()(std::string_view key, const T& value, const std::type_identity_t<T>& missing) const {
        (*this)(key, value);
    }
    void AsNumber(std::string_view key, engine::NamedEnum auto value) const { repository_.PutEnumAsInt(key, value); }
    void InUtc(std::string_view key, engine::DateTime date) const { repository_.Put(key, date); }
    // For a key that only some records of a type have.
    void When(bool is_there, std::string_view key, const auto& value) const {
        if (is_there) (*this)(key, value);
    }

private:
    DataRepository& repository_;
};

// The `key` of a record that is being read. What a member holds beforehand is its value for a missing key.
class KeyReader {
public:
    explicit KeyReader(const DataRepository& repository) : repository_(repository) {}

    template <class T>
    void operator()(std::string_view key, T& value) const {
        if constexpr (SavedByGuid<T>)
            value.SetGuid(repository_.Get(key, value.Guid()));
        else if constexpr (SavedAsDictionary<T>)
            value = ReadDictionary<T>(repository_.GetNestedRepository(key));
        else if constexpr (RepositoryModel<T>)
            value = repository_.Get<T>(key);
        else
            value = repository_.Get(key, value);
    }
    template <RepositoryModel T>
    void operator()(std::string_view key, std::vector<T>& models) const {
        models = repository_.GetArray<T>(key);
    }
    template <engine::NamedEnum T>
    void operator()(std::string_view key, std::vector<T>& values) const {
        values = repository_.GetEnumArray<T>(key);
    }
    template <class T>
    void operator()(std::string_view key, T& value, const std::type_identity_t<T>& missing) const {
        value = repository_.Get(key, missing);
    }
    void AsNumber(std::string_view key, engine::NamedEnum auto& value) const { (*this)(key, value); }
    // For a date that is kept in UTC: its saved text does not name a zone.
    void InUtc(std::string_view key, engine::DateTime& date) const {
        date = engine::DateTime(repository_.Get(key, date).Ticks(), engine::TimeZone::Utc);
    }
    void When(bool is_there, std::string_view key, auto& value) const {
        if (is_there) (*this)(key, value);
    }

private:
    template <class Entries>
    static Entries ReadDictionary(const DataRepository& nested) {
        Entries entries;
        for (const std::string& name : nested.Keys()) {
            typename Entries::value_type::second_type item{};
            KeyReader{nested}(name, item);
            entries.insert(entries.end(), {name, std::move(item)});
        }
        return entries;
    }

    const DataRepository& repository_;
};

template <class Record>
void WriteKeys(const Record& record, DataRepository& repository) {
    const KeyWriter key(repository);
    Record::Keys(key, record);
}

// Replaces the whole record, members without a key too. Data that can't be read throws and changes nothing.
template <class Record>
bool ReadKeys(Record& record, const DataRepository& repository) {
    const KeyReader key(repository);
    Record read{};
    Record::Keys(key, read);
    record = std::move(read);
    return true;
}

template <class Record>
class SavedRecord {
public:
    void Serialize(IDataRepository& repository) const { WriteKeys(static_cast<const Record&>(*this), repository); }
    bool DeSerialize(const IDataRepository& repository) { return ReadKeys(static_cast<Record&>(*this), repository); }

private:
    // Private, or any two records without a comparison of their own would be equal.
    friend Record;
    auto operator<=>(const SavedRecord&) const = default;
};

} // namespace core::serialize

// What models, features and configs keep: values under text keys, in the shape of a JSON object.
//
//     DataRepository memento;
//     memento.Put("opened", 3);
//     memento.Put("reward", reward);
//
//     const int opened = memento.Get("opened", 0);
//     reward = memento.Get<RewardModel>("reward");
//
// A record lists its keys once: see saved_record.h. Only one with logic writes `Serialize` and `DeSerialize` by hand.
// A key is written once: models always write into a fresh repository.
#pragma once

#include <map>
#include <ranges>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/time.h"
#include "library/core/serialize/parse_utils.h"

namespace core::serialize {

class DataRepository;
using IDataRepository = DataRepository;

// A model that is known by what it can do. Plain records need no base: the two operations are enough.
class ISerializableToRepository {
public:
    virtual ~ISerializableToRepository() = default;
    virtual void Serialize(IDataRepository& repository) const = 0;
    // Missing keys give defaults. False when the model does not accept the data.
    virtual bool DeSerialize(const IDataRepository& repository) = 0;
};

template <class T>
concept RepositoryModel = requires(const T& model, T& read, DataRepository& repository, const DataRepository& source) {
    model.Serialize(repository);
    { read.DeSerialize(source) } -> std::convertible_to<bool>;
};

// A copy is another view of the same data, and so is a nested repository that was put or read.
class DataRepository {
public:
    DataRepository() : dictionary_(std::make_shared<Dictionary>()) {}
    explicit DataRepository(std::shared_ptr<Dictionary> dictionary) : dictionary_(std::move(dictionary)) {}
    template <RepositoryModel T>
    static DataRepository Of(const T& model) {
        DataRepository repository;
        model.Serialize(repository);
        return repository;
    }

    const std::shared_ptr<Dictionary>& GetRawDictionary() const { return dictionary_; }
    void SetRawDictionary(std::shared_ptr<Dictionary> dictionary) { dictionary_ = std::move(dictionary); }
    std::vector<std::string> Keys() const;
    bool HasKey(std::string_view key) const { return dictionary_->Has(key); }
    void Remove(std::string_view key) { dictionary_->Remove(key); }

    // The value under the key, or `missing` when there is none. What is stored but can't be read throws: see
    // `ParseUtils`. Only dates, vectors, colours and enumerations take `missing` for it.
    bool Get(std::string_view key, bool missing) const;
    std::int32_t Get(std::string_view key, std::int32_t missing) const;
    std::int64_t Get(std::string_view key, std::int64_t missing) const;
    float Get(std::string_view key, float missing) const;
    std::string Get(std::string_view key, std::string_view missing) const;
    std::string Get(std::string_view key, const char* missing) const { return Get(key, std::string_view(missing)); }
    engine::DateTime Get(std::string_view key, engine::DateTime missing) const;
    engine::Vector2 Get(std::string_view key, engine::Vector2 missing) const;
    engine::Color Get(std::string_view key, engine::Color missing) const;
    std::vector<std::int32_t> Get(std::string_view key, std::vector<std::int32_t> missing) const;
    std::vector<float> Get(std::string_view key, std::vector<float> missing) const;
    std::vector<std::string> Get(std::string_view key, std::vector<std::string> missing) const;
    template <engine::NamedEnum T>
    T Get(std::string_view key, T missing) const {
        return ParseUtils::ParseEnum(key, *dictionary_, missing);
    }
    // Reads a list of numbers. Those that are no named value of T are left out.
    template <engine::NamedEnum T>
    std::vector<T> GetEnumArray(std::string_view key) const;

    // The nested repository under the key. When the key is missing or null, an empty one that is no part of this
    // repository.
    DataRepository GetNestedRepository(std::string_view key) const;
    // The nested repositories of a list; what else is in it is left out.
    std::vector<DataRepository> GetRepositories(std::string_view key) const;
    // Reads a model. When the key is missing, the model is read from an empty repository.
    template <RepositoryModel T>
    T Get(std::string_view key) const;
    // Reads a list of models and leaves out those that refuse their data.
    template <RepositoryModel T>
    std::vector<T> GetArray(std::string_view key) const;
    // Reads models with their keys, in the order in which they are stored.
    template <RepositoryModel T>
    std::vector<std::pair<std::string, T>> GetDictionary(std::string_view key) const;

    // Throw `KeyError` when the key is there already, and `ArgumentError` for a number that is none: JSON has no text
    // for it, and it would come back as null.
    void Put(std::string_view key, bool value) { Add(key, value); }
    void Put(std::string_view key, std::int32_t value) { Add(key, value); }
    void Put(std::string_view key, std::int64_t value) { Add(key, value); }
    void Put(std::string_view key, float value);
    void Put(std::string_view key, std::string_view value) { Add(key, value); }
    void Put(std::string_view key, const char* value) { Add(key, value ? Value(value) : Value()); }
    void Put(std::string_view key, engine::DateTime value);
    void Put(std::string_view key, engine::Vector2 value);
    void Put(std::string_view key, engine::Color value);
    void Put(std::string_view key, const std::vector<std::int32_t>& values);
    void Put(std::string_view key, const std::vector<float>& values);
    void Put(std::string_view key, const std::vector<std::string>& values);
    void Put(std::string_view key, std::shared_ptr<Dictionary> value) { Add(key, std::move(value)); }
    void Put(std::string_view key, const DataRepository& value) { Add(key, value.dictionary_); }
    void Put(std::string_view key, const std::vector<DataRepository>& values);
    template <RepositoryModel T>
    void Put(std::string_view key, const T& model) {
        Put(key, Of(model));
    }
    template <std::ranges::range Models>
        requires RepositoryModel<std::ranges::range_value_t<Models>>
    void Put(std::string_view key, const Models& models);
    // `models` is a map, or a list of pairs where their order counts.
    void PutAsDictionary(std::string_view key, const auto& models);

    // Enumerations are stored by name, which stays right when their numbers change.
    template <engine::NamedEnum T>
    void Put(std::string_view key, T value) {
        Put(key, engine::ToText(value));
    }
    template <engine::NamedEnum T>
    void PutEnumAsString(std::string_view key, T value) {
        Put(key, value);
    }
    template <engine::NamedEnum T>
    void PutEnumAsInt(std::string_view key, T value) {
        Put(key, std::int32_t(value));
    }
    template <engine::NamedEnum T>
    void PutEnumArrayAsIntArray(std::string_view key, const std::vector<T>& values);

private:
    void Add(std::string_view key, Value value);

    std::shared_ptr<Dictionary> dictionary_;
};

template <engine::NamedEnum T>
std::vector<T> DataRepository::GetEnumArray(std::string_view key) const {
    std::vector<T> values;
    for (const std::int32_t number : Get(key, std::vector<std::int32_t>()))
        if (!engine::EnumerationOf<T>().NameOf(number).empty()) values.push_back(T(number));
    return values;
}

template <RepositoryModel T>
T DataRepository::Get(std::string_view key) const {
    T model;
    model.DeSerialize(GetNestedRepository(key));
    return model;
}

template <RepositoryModel T>
std::vector<T> DataRepository::GetArray(std::string_view key) const {
    std::vector<T> models;
    for (const DataRepository& repository : GetRepositories(key)) {
        T model;
        if (model.DeSerialize(repository)) models.push_back(std::move(model));
    }
    return models;
}

template <RepositoryModel T>
std::vector<std::pair<std::string, T>> DataRepository::GetDictionary(std::string_view key) const {
    std::vector<std::pair<std::string, T>> models;
    const DataRepository nested = GetNestedRepository(key);
    for (const std::string& name : nested.Keys()) models.emplace_back(name, nested.Get<T>(name));
    return models;
}

template <std::ranges::range Models>
    requires RepositoryModel<std::ranges::range_value_t<Models>>
void DataRepository::Put(std::string_view key, const Models& models) {
    std::vector<DataRepository> repositories;
    for (const auto& model : models) repositories.push_back(Of(model));
    Put(key, repositories);
}

void DataRepository::PutAsDictionary(std::string_view key, const auto& models) {
    DataRepository nested;
    for (const auto& [name, model] : models) nested.Put(name, model);
    Put(key, nested);
}

template <engine::NamedEnum T>
void DataRepository::PutEnumArrayAsIntArray(std::string_view key, const std::vector<T>& values) {
    std::vector<std::int32_t> numbers;
    for (const T value : values) numbers.push_back(std::int32_t(value));
    Put(key, numbers);
}

} // namespace core::serialize

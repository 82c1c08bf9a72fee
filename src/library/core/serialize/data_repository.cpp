/*
 * Moves typed values in and out of a dictionary that copies of a repository share. Plain values
 * and lists are read through `ParseUtils`, while dates and lists of repositories inspect the
 * stored `Value` directly. Vectors and colours travel as lists of floats, so they use the float
 * list overloads both ways. The writers end in `Add`, which refuses a key that is taken; floats
 * are checked before they get there.
 */
#include "library/core/serialize/data_repository.h"

#include <cmath>

namespace core::serialize {

// Writing and reading share this format, so changing it can make dates that are already stored
// read as `missing`. It stops at whole seconds: fractions are lost.
static constexpr std::string_view date_format = "dd.MM.yyyy HH:mm:ss";

static void CheckNumber(std::string_view key, float value) {
    if (!std::isfinite(value)) throw engine::ArgumentError("Key [" + std::string(key) + "] was given no number");
}

std::vector<std::string> DataRepository::Keys() const {
    std::vector<std::string> keys;
    for (const auto& [key, value] : *dictionary_) keys.push_back(key);
    return keys;
}

bool DataRepository::Get(std::string_view key, bool missing) const {
    return ParseUtils::Parse(key, *dictionary_, missing);
}
std::int32_t DataRepository::Get(std::string_view key, std::int32_t missing) const {
    return ParseUtils::Parse(key, *dictionary_, missing);
}
std::int64_t DataRepository::Get(std::string_view key, std::int64_t missing) const {
    return ParseUtils::Parse(key, *dictionary_, missing);
}
float DataRepository::Get(std::string_view key, float missing) const {
    return ParseUtils::Parse(key, *dictionary_, missing);
}
std::string DataRepository::Get(std::string_view key, std::string_view missing) const {
    return ParseUtils::Parse(key, *dictionary_, std::string(missing));
}

engine::DateTime DataRepository::Get(std::string_view key, engine::DateTime missing) const {
    // Three cases end in `missing`: no such key, a value that is not a text, and a text that does
    // not fit the format.
    const Value* stored = dictionary_->Find(key);
    const std::string* text = stored ? stored->If<std::string>() : nullptr;
    return text ? engine::ParseDateTime(*text, date_format).value_or(missing) : missing;
}
engine::Vector2 DataRepository::Get(std::string_view key, engine::Vector2 missing) const {
    const auto numbers = Get(key, std::vector<float>());
    // Any other length counts as no vector: three numbers give `missing`, not the first two.
    return numbers.size() == 2 ? engine::Vector2{numbers[0], numbers[1]} : missing;
}
engine::Color DataRepository::Get(std::string_view key, engine::Color missing) const {
    const auto numbers = Get(key, std::vector<float>());
    return numbers.size() == 4 ? engine::Color{numbers[0], numbers[1], numbers[2], numbers[3]} : missing;
}

std::vector<std::int32_t> DataRepository::Get(std::string_view key, std::vector<std::int32_t> missing) const {
    return ParseUtils::ParseList(key, *dictionary_, std::move(missing));
}
std::vector<float> DataRepository::Get(std::string_view key, std::vector<float> missing) const {
    return ParseUtils::ParseList(key, *dictionary_, std::move(missing));
}
std::vector<std::string> DataRepository::Get(std::string_view key, std::vector<std::string> missing) const {
    return ParseUtils::ParseList(key, *dictionary_, std::move(missing));
}

DataRepository DataRepository::GetNestedRepository(std::string_view key) const {
    return DataRepository(ParseUtils::ParseDictionary(key, *dictionary_));
}
std::vector<DataRepository> DataRepository::GetRepositories(std::string_view key) const {
    std::vector<DataRepository> repositories;
    const Value* stored = dictionary_->Find(key);
    // A value that is no list gives an empty result, as an absent key does. Positions can shift: a
    // list of a dictionary, a number and a dictionary gives two repositories.
    if (const List* list = stored ? stored->If<List>() : nullptr)
        for (const Value& item : *list)
            if (item.IsDictionary()) repositories.emplace_back(item.SharedEntries());
    return repositories;
}

void DataRepository::Put(std::string_view key, float value) {
    CheckNumber(key, value);
    Add(key, value);
}
void DataRepository::Put(std::string_view key, engine::DateTime value) { Add(key, Format(value, date_format)); }
void DataRepository::Put(std::string_view key, engine::Vector2 value) { Put(key, std::vector{value.x, value.y}); }
void DataRepository::Put(std::string_view key, engine::Color value) {
    Put(key, std::vector{value.r, value.g, value.b, value.a});
}
void DataRepository::Put(std::string_view key, const std::vector<std::int32_t>& values) {
    Add(key, List(values.begin(), values.end()));
}
void DataRepository::Put(std::string_view key, const std::vector<float>& values) {
    // All numbers are checked before anything is stored, so {1, NaN} throws and leaves the key
    // free.
    for (const float value : values) CheckNumber(key, value);
    Add(key, List(values.begin(), values.end()));
}
void DataRepository::Put(std::string_view key, const std::vector<std::string>& values) {
    Add(key, List(values.begin(), values.end()));
}
void DataRepository::Put(std::string_view key, const std::vector<DataRepository>& values) {
    List list;
    // The list refers to the same dictionaries, so a later change to one of `values` shows here
    // too.
    for (const DataRepository& value : values) list.emplace_back(value.dictionary_);
    Add(key, std::move(list));
}

void DataRepository::Add(std::string_view key, Value value) {
    // Checked before the append, so a refused value leaves the dictionary as it was. The key may
    // have come in through another copy.
    if (HasKey(key)) throw engine::KeyError("Key [" + std::string(key) + "] is in the repository already");
    dictionary_->Append(std::string(key), std::move(value));
}

} // namespace core::serialize

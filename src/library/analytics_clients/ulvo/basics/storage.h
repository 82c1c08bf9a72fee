// The client's values in the preference store. Every change is written to disk at once.
#pragma once

#include "engine/base/numbers.h"
#include "engine/files/preferences.h"

namespace ulvo {

class UMDStorage {
public:
    explicit UMDStorage(engine::files::Preferences& preferences) : preferences_(preferences) {}

    void SaveString(std::string_view key, std::string text) {
        preferences_.Set(key, std::move(text));
        preferences_.Save();
    }
    void SaveUint(std::string_view key, std::uint32_t number) { SaveString(key, engine::ToText(number)); }
    void SaveUlong(std::string_view key, std::uint64_t number) { SaveString(key, engine::ToText(number)); }
    void SaveDouble(std::string_view key, double number) { SaveString(key, engine::ToText(number)); }

    // A value that is missing or can't be parsed reads as an empty text, 0 or NaN.
    std::string GetString(std::string_view key) const { return preferences_.Text(key); }
    std::uint32_t GetUint(std::string_view key) const { return Get<std::uint32_t>(key).value_or(0); }
    std::uint64_t GetUlong(std::string_view key) const { return Get<std::uint64_t>(key).value_or(0); }
    double GetDouble(std::string_view key) const { return Get<double>(key).value_or(std::nan("")); }

private:
    template <class Number>
    std::optional<Number> Get(std::string_view key) const {
        return engine::ParseNumber<Number>(GetString(key));
    }

    engine::files::Preferences& preferences_;
};

} // namespace ulvo

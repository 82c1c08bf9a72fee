// A dynamic property with a cache, for a value that is expensive to find or whose changes others listen to.
#pragma once

#include <map>

#include "engine/base/text.h"
#include "library/analytics/dynamic_properties/dynamic_property.h"

namespace analytics::dynamic_properties {

// The cached values by subgroup. A list of subgroups is joined with dots into one key.
template <class T>
class PropertyCache {
public:
    std::vector<std::string> RegisteredSubgroups() const {
        std::vector<std::string> keys;
        for (const auto& [key, value] : values_) keys.push_back(key);
        return keys;
    }
    std::optional<T> TryGetCacheValue(std::string_view key) const {
        const auto found = values_.find(key);
        return found == values_.end() ? std::nullopt : std::optional<T>(found->second);
    }
    // Returns whether the cached value has changed.
    bool TryUpdateCacheValue(std::string key, T value) {
        if (TryGetCacheValue(key) == std::optional<T>(value)) return false;
        values_.insert_or_assign(std::move(key), std::move(value));
        return true;
    }
    void Clear() { values_.clear(); }

private:
    std::map<std::string, T, std::less<>> values_;
};

// Calls its function once for each subgroup, and again only when an update is asked for.
template <class T>
class GenericDynamicPropertyCached final : public GenericDynamicPropertyBase<T> {
public:
    using Base = GenericDynamicPropertyBase<T>;
    // Creates a cache when none is given.
    GenericDynamicPropertyCached(std::string name, Base::CollectValue collect_value,
                                 Base::CollectForList collect_for_list = {},
                                 std::shared_ptr<PropertyCache<T>> cache = nullptr)
        : Base(std::move(name), std::move(collect_value), std::move(collect_for_list)),
          cache_(cache ? std::move(cache) : std::make_shared<PropertyCache<T>>()) {}

    std::optional<engine::Value> TryGetValue(std::string_view subgroup) const override { return Read(subgroup); }
    std::optional<engine::Value> TryGetValue(const Subgroups& subgroups) const override { return Read(subgroups); }

    void Run() override { UpdateAllRegisteredValues(); }
    void Stop() override { cache_->Clear(); }

    // --- for one subgroup or a list of them ---
    // Returns whether the value has changed, and does not raise `Changed`.
    bool TryUpdateValue(const auto& subgroups) {
        auto value = this->TryCollectValue(subgroups);
        return value && cache_->TryUpdateCacheValue(KeyOf(subgroups), *std::move(value));
    }
    void UpdateRegisteredValue(const auto& subgroups) {
        if (TryUpdateValue(subgroups)) this->Changed.Raise();
    }

    // Raises `Changed` at most once, however many values have changed.
    void UpdateAllRegisteredValues() {
        bool has_changed = false;
        for (const std::string& key : cache_->RegisteredSubgroups()) {
            Subgroups pieces;
            for (const std::string_view piece : engine::Split(key, '.'))
                if (!piece.empty()) pieces.emplace_back(piece);
            has_changed |= pieces.size() == 1 ? TryUpdateValue(pieces[0]) : TryUpdateValue(pieces);
        }
        if (has_changed) this->Changed.Raise();
    }

private:
    static std::string KeyOf(std::string_view subgroup) { return std::string(subgroup); }
    static std::string KeyOf(const Subgroups& subgroups) { return engine::Joined(subgroups, "."); }

    std::optional<engine::Value> Read(const auto& subgroups) const {
        auto value = cache_->TryGetCacheValue(KeyOf(subgroups));
        if (!value) {
            value = this->CollectForReader(subgroups);
            if (value) cache_->TryUpdateCacheValue(KeyOf(subgroups), *value);
        }
        return this->AsValue(std::move(value));
    }

    const std::shared_ptr<PropertyCache<T>> cache_;
};

} // namespace analytics::dynamic_properties

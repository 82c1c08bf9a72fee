// Random numbers and choices. Whoever needs some makes a provider of his own.
#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/errors.h"

namespace game_foundation::random {

class IRandomProvider {
public:
    virtual ~IRandomProvider() = default;

    // From now on the same calls give the same results.
    virtual void Initialize(int seed) = 0;

    // `max` itself never comes, unless it equals `min`. Throws `ArgumentError` when `min` is the greater one.
    virtual int GetRange(int min, int max) = 0;
    // In steps of 0.00001. What lies beyond 21474.83647 never comes: keep sums of weights below that.
    float GetRange(float min, float max);

    // Each as likely as the others. Throws `ArgumentError` when there are none.
    template <class T>
    T GetRandomItem(const std::vector<T>& items) {
        if (items.empty()) throw engine::ArgumentError("there is nothing to choose from");
        return items[std::size_t(GetRange(0, int(items.size())))];
    }

    template <class T>
    using Weighted = std::pair<T, float>;
    // In proportion to the weights; none of no items. When no weight is above 0, the last one.
    template <class T>
    std::optional<T> GetRandomItem(const std::vector<Weighted<T>>& items) {
        if (items.empty()) return {};
        float total = 0;
        for (const auto& [item, weight] : items) total += weight;
        if (total > 0) {
            float left = GetRange(0.f, total);
            for (const auto& [item, weight] : items) {
                if (left < weight) return item;
                left -= weight;
            }
        }
        return items.back().first;
    }
    template <class T, std::invocable<const T&> Weight>
    std::optional<T> GetRandomItem(const std::vector<T>& items, Weight weight_of) {
        std::vector<Weighted<T>> weighted;
        for (const T& item : items) weighted.emplace_back(item, weight_of(item));
        return GetRandomItem(weighted);
    }
    // The same over a map, but when no weight is above 0, the first one.
    template <class T>
    std::optional<T> GetRandomItem(const std::map<T, float>& items) {
        float total = 0;
        for (const auto& [item, weight] : items) total += weight;
        const float place = GetRange(0.f, total);
        float passed = 0;
        for (const auto& [item, weight] : items)
            if (place <= (passed += weight)) return item;
        return {};
    }

    // The same items in another order.
    template <class T>
    std::vector<T> GetRandomizedList(std::vector<T> items) {
        for (auto next = items.begin(); next != items.end(); ++next) {
            const auto chosen = next + GetRange(0, int(items.end() - next));
            std::rotate(next, chosen, chosen + 1);
        }
        return items;
    }
};

class RandomProvider final : public IRandomProvider {
public:
    // Another sequence in every run.
    RandomProvider();
    explicit RandomProvider(int seed) { RandomProvider::Initialize(seed); }

    using IRandomProvider::GetRange;
    void Initialize(int seed) override { state_ = std::uint64_t(seed); }
    int GetRange(int min, int max) override;

private:
    std::uint64_t state_;
};

} // namespace game_foundation::random

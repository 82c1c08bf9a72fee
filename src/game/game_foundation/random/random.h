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

    // After this, the same calls give the same results for the same seed.
    virtual void Initialize(int seed) = 0;

    // A number from `min` up to, but not including, `max`; `min` when both are equal. Throws `ArgumentError` when `min`
    // is greater than `max`.
    virtual int GetRange(int min, int max) = 0;
    // A number in steps of 0.00001. It is never beyond 21474.83647: keep sums of weights below that.
    float GetRange(float min, float max);

    // Chooses each item with the same probability. Throws `ArgumentError` when there are no items.
    template <class T>
    T GetRandomItem(const std::vector<T>& items) {
        if (items.empty()) throw engine::ArgumentError("there is nothing to choose from");
        return items[std::size_t(GetRange(0, int(items.size())))];
    }

    template <class T>
    using Weighted = std::pair<T, float>;
    // Chooses in proportion to the weights. None when there are no items, and the last item when no weight is above 0.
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
    // Chooses in proportion to the weights of a map, and the first item when no weight is above 0.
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

    // A copy of the items in random order.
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
    // Draws other numbers in every run.
    RandomProvider();
    explicit RandomProvider(int seed) { RandomProvider::Initialize(seed); }

    using IRandomProvider::GetRange;
    void Initialize(int seed) override { state_ = std::uint64_t(seed); }
    int GetRange(int min, int max) override;

private:
    std::uint64_t state_;
};

} // namespace game_foundation::random

#pragma once

#include "game/events/api/daily_spin.h"

namespace events::daily_spin {

struct SpinUserDataModel : core::serialize::SavedRecord<SpinUserDataModel> {
    SpinPriceType price_type = SpinPriceType::Undefined;
    // Turns since the last reset.
    int spins_count = 0;
    // The time of the last turn, by the player's wall clock.
    engine::DateTime last_spin_time;

    void Reset() { *this = {.price_type = price_type}; }

    static void Keys(auto& key, auto& model) {
        key("price_type", model.price_type);
        key("spins_count", model.spins_count);
        key("last_spin_time", model.last_spin_time);
    }
};

struct DailySpinUserDataProvider : core::serialize::SavedRecord<DailySpinUserDataProvider> {
    bool is_feature_available = false;
    bool is_notifications_enabled = true;
    std::vector<SpinUserDataModel> spins;

    // The record for that way of paying, which is added when there is none.
    SpinUserDataModel& GetSpinUserDataModel(SpinPriceType type) {
        const auto found = std::ranges::find(spins, type, &SpinUserDataModel::price_type);
        return found != spins.end() ? *found : spins.emplace_back(SpinUserDataModel{.price_type = type});
    }
    void Reset() {
        is_feature_available = false;
        is_notifications_enabled = true;
        for (SpinUserDataModel& spin : spins) spin.Reset();
    }

    static void Keys(auto& key, auto& model) {
        key("is_feature_available", model.is_feature_available);
        key("is_notifications_enabled", model.is_notifications_enabled);
        key("spins", model.spins);
    }
};

} // namespace events::daily_spin

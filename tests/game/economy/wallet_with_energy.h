// The wallet of a game that has energy.
#pragma once

#include "game/game_foundation/user_data/currencies.h"

namespace economy {

// Keeps three balances in memory. Settings, saving and running do nothing, so a test sees just the
// changes made to the items.
struct WalletWithEnergy final : game_foundation::user_data::IUserProfileDataProvider {
    using Item = game_foundation::user_data::UserProfileItemInt;
    using Type = game_foundation::user_data::UserProfileItemType;

    Item& Coins() override { return coins; }
    Item& Gems() override { return gems; }
    // Never null: any type other than coins and gems gives the energy.
    Item* GetItemByType(Type type) override {
        return type == Type::Coins ? &coins : type == Type::Gems ? &gems : &energy;
    }
    // Lists coins and gems; energy is reached by its type or through the field.
    std::vector<Item*> GetAllItems() override { return {&coins, &gems}; }

    void Initialize(game_foundation::user_data::UserProfileSettings) override {}
    const game_foundation::user_data::UserProfileItemSettingsModel* GetProfileItemSettings(Type) const override {
        return nullptr;
    }
    std::string MementoName() const override { return "Wallet"; }
    core::serialize::IDataRepository GetMemento() override { return {}; }
    void SetMemento(const core::serialize::IDataRepository&) override {}
    void Run() override {}
    void Stop() override {}

    // Public, so that tests can read a balance or subscribe to it directly.
    Item coins{Type::Coins}, gems{Type::Gems}, energy{Type::Energy};
};

} // namespace economy

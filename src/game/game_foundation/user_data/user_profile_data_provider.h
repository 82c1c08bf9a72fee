#pragma once

#include "game/game_foundation/saving/save_utils.h"
#include "game/game_foundation/user_data/currencies.h"

namespace game_foundation::user_data {

class UserProfileDataProvider final : public IUserProfileDataProvider {
public:
    // Listens to its items from the first moment on, so that it hears of a change before all others.
    UserProfileDataProvider();

    void Initialize(UserProfileSettings settings) override;

    UserProfileItemInt& Coins() override { return coins_; }
    UserProfileItemInt& Gems() override { return gems_; }
    IUserProfileItem* GetItemByType(UserProfileItemType type) override {
        return type == UserProfileItemType::Coins ? &coins_ : type == UserProfileItemType::Gems ? &gems_ : nullptr;
    }
    std::vector<UserProfileItemInt*> GetAllItems() override { return {&coins_, &gems_}; }
    const UserProfileItemSettingsModel* GetProfileItemSettings(UserProfileItemType type) const override;

    std::string MementoName() const override { return saving::SaveUtils::UserProfileStorageSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override { ValidateDefaultProfileItemsValue(); }
    void Stop() override { ValidateDefaultProfileItemsValue(); }

private:
    void TellOfChange(const UserProfileItemEventArgs<std::int32_t>& change);
    void ValidateDefaultProfileItemsValue();

    UserProfileItemInt coins_{UserProfileItemType::Coins}, gems_{UserProfileItemType::Gems};
    std::optional<UserProfileSettings> settings_;
    engine::Subscriptions changes_;
};

} // namespace game_foundation::user_data

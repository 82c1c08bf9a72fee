#include "game/game_foundation/user_data/user_profile_data_provider.h"

#include "engine/base/first_with.h"

namespace game_foundation::user_data {

UserProfileDataProvider::UserProfileDataProvider() {
    for (UserProfileItemInt* const item : GetAllItems())
        changes_ += item->Updated.Subscribe(this, &UserProfileDataProvider::TellOfChange);
}

void UserProfileDataProvider::TellOfChange(const UserProfileItemEventArgs<std::int32_t>&) {
    Updated.RaiseToEach();
    MementoChanged.Raise(*this);
}

void UserProfileDataProvider::Initialize(UserProfileSettings settings) {
    settings_ = std::move(settings);
    ValidateDefaultProfileItemsValue();
}

const UserProfileItemSettingsModel* UserProfileDataProvider::GetProfileItemSettings(UserProfileItemType type) const {
    return settings_ ? engine::FirstWith(settings_->items_settings, &UserProfileItemSettingsModel::item_type, type)
                     : nullptr;
}

// Amounts below 0 come from broken saves: the wallet begins anew then.
void UserProfileDataProvider::ValidateDefaultProfileItemsValue() {
    if (!settings_ || coins_.Value() >= 0) return;
    for (UserProfileItemInt* const item : GetAllItems()) {
        const UserProfileItemSettingsModel* const settings = GetProfileItemSettings(item->ProfileItemType());
        item->Reset(settings ? settings->default_value : 0);
    }
}

core::serialize::IDataRepository UserProfileDataProvider::GetMemento() {
    core::serialize::DataRepository memento;
    memento.Put("gold", coins_.Value());
    memento.Put("cash", gems_.Value());
    return memento;
}

void UserProfileDataProvider::SetMemento(const core::serialize::IDataRepository& memento) {
    coins_.Reset(memento.Get("gold", 0));
    gems_.Reset(memento.Get("cash", 0));
}

} // namespace game_foundation::user_data

/*
 * Owns the player's data, the configs and the two controllers, and presents them to the rest of
 * the game and to saving. The controllers exist only after `Initialize`, and asking for one
 * earlier throws. A profile may be loaded before or after that, since the data lives here and not
 * in the controllers.
 */
#pragma once

#include "game/game_foundation/saving/save_utils.h"
#include "game/social/user_presentation/controllers.h"

namespace social::user_presentation {

class UserPresentationFacade final : public IUserPresentationFacade {
public:
    // Gives a player without a name or an avatar a random one. Throws `StateError` when the configs offer none.
    void Initialize(UserPresentationDataModel config, UserNameGeneratorDataModel words);
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsInitialized() override { return is_initialized_; }

    IUserPresentationController& UserController() override;
    IUserPresentationAvatarController& AvatarController() override;
    bool IsDefaultUserSettingsChanged() const override { return user_data_.IsDefaultUserSettingsChanged(); }
    // The return type is qualified because inside the class the method hides the type of the same
    // name.
    const user_presentation::UserNameFormatSettings& UserNameFormatSettings() const override {
        return config_.user_name_format_settings;
    }
    const std::vector<UserAvatarModel>& AllAvatarModels() const override { return config_.all_user_avatars; }

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::UserPresentationSaveKey; }
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(user_data_); }
    // Raises nothing and picks nothing. `Run` must follow to give a nameless profile its random
    // name.
    void SetMemento(const core::serialize::IDataRepository& memento) override { user_data_.DeSerialize(memento); }
    void Run() override;
    void Stop() override {}

private:
    void PickWhatIsMissing();

    // Members are destroyed in reverse order: the subscriptions go first, then the controllers,
    // and last the configs and data they refer to. Keep this order.
    UserPresentationDataModel config_;
    UserNameGeneratorDataModel words_;
    UserPresentationUserDataProvider user_data_;
    std::optional<UserPresentationController> user_controller_;
    std::optional<UserPresentationAvatarController> avatar_controller_;
    ui_framework::values::DynamicValueModel<bool> is_initialized_;
    engine::Subscriptions changes_;
};

} // namespace social::user_presentation

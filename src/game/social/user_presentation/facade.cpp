/*
 * Builds the controllers once the configs arrive, and asks for a save whenever the name, the
 * avatar or a lock changes. Loading a profile replaces the data alone, so `Run` afterwards fills
 * in what the new profile lacks.
 */
#include "game/social/user_presentation/facade.h"

namespace social::user_presentation {

void UserPresentationFacade::Initialize(UserPresentationDataModel config, UserNameGeneratorDataModel words) {
    // Moved into the members first, because the controllers keep references to them.
    config_ = std::move(config);
    words_ = std::move(words);
    auto& user = user_controller_.emplace(user_data_, words_, config_.user_name_format_settings);
    auto& avatars = avatar_controller_.emplace(user_data_, config_);

    const auto save = [this](const auto&) { MementoChanged.Raise(*this); };
    changes_ += user.UserAvatarChanged.Subscribe(save);
    changes_ += user.UserNameChanged.Subscribe(save);
    changes_ += avatars.UserAvatarLockChanged.Subscribe(save);
    changes_ += avatars.UserAvatarUnLockChanged.Subscribe(save);

    // Comes after the subscriptions, so that the random picks are saved, and before the flag, so
    // that its listeners find them made.
    PickWhatIsMissing();
    is_initialized_.SetValue(true);
}

// A profile that takes the place of this one may have no name yet.
void UserPresentationFacade::Run() {
    if (is_initialized_.Value()) PickWhatIsMissing();
}

void UserPresentationFacade::PickWhatIsMissing() {
    auto& user = *user_controller_;
    // The name goes through `SetName`, so one that breaks the format is not taken and the name
    // stays empty.
    if (user.Name().empty()) user.SetName(user.GetRandomUserName(), "random");
    if (user.AvatarId().empty()) user.SetAvatar(avatar_controller_->GetRandomAvatarId(), "random");
}

IUserPresentationController& UserPresentationFacade::UserController() {
    if (!user_controller_) throw engine::StateError("the player has no name yet");
    return *user_controller_;
}

IUserPresentationAvatarController& UserPresentationFacade::AvatarController() {
    if (!avatar_controller_) throw engine::StateError("there are no avatars yet");
    return *avatar_controller_;
}

} // namespace social::user_presentation

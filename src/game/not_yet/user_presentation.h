// Stands in for the player's name and avatar until they are built: there are no avatars.
#pragma once

#include "game/social/api/user_presentation.h"

namespace not_yet {

class UserPresentation final : public social::user_presentation::IUserPresentationFacade,
                               private social::user_presentation::IUserPresentationAvatarController {
public:
    IUserPresentationAvatarController& AvatarController() override { return *this; }
    const std::vector<social::user_presentation::UserAvatarModel>& AllAvatarModels() const override { return none_; }

private:
    bool IsAvatarUnlocked(std::string_view) const override { return false; }
    void UnlockAvatar(std::string_view, std::string_view) override {}

    std::vector<social::user_presentation::UserAvatarModel> none_;
};

} // namespace not_yet

// How the player appears to others.
#pragma once

#include <string>
#include <vector>

namespace social::user_presentation {

struct UserAvatarModel {
    std::string avatar_id;
};

class IUserPresentationAvatarController {
public:
    virtual ~IUserPresentationAvatarController() = default;

    // True also for one that needs no unlocking.
    virtual bool IsAvatarUnlocked(std::string_view avatar_id) const = 0;
    virtual void UnlockAvatar(std::string_view avatar_id, std::string_view source) = 0;
};

class IUserPresentationFacade {
public:
    virtual ~IUserPresentationFacade() = default;

    virtual IUserPresentationAvatarController& AvatarController() = 0;
    virtual const std::vector<UserAvatarModel>& AllAvatarModels() const = 0;
};

} // namespace social::user_presentation

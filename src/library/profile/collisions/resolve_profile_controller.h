// Puts the question of a collision to the game's resolver.
#pragma once

#include "library/profile/collisions/collision.h"
#include "library/profile/data_profile.h"

namespace profile {

class ResolveProfileController {
public:
    using Resolver = std::shared_ptr<IResolveCollisionProfileDataControl>;

    ResolveProfileController(Resolver resolver, const IProfile& local, const IProfile& remote)
        : local_(local), remote_(remote) {
        SetResolveCollision(std::move(resolver));
    }
    // Null stands for `DefaultResolveCollisionProfileDataControl`.
    void SetResolveCollision(Resolver resolver);

    // The task fails for `ValidationProblemType::None`.
    IResolveCollisionProfileDataControl::Answer ResolveCollisionData(ValidationProblemType type,
                                                                     Dictionary local_profile,
                                                                     Dictionary server_profile, DocumentOwners owners,
                                                                     std::vector<Dictionary> known_copies);

private:
    Resolver resolver_;
    const IProfile &local_, &remote_;
};

} // namespace profile

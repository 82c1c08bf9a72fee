#pragma once

#include "library/profile/collisions/collision.h"

namespace app::saving {

// Keeps one of two profiles; docs/starting.md tells which, and why. A winner with wrong values is answered as a merge:
// mended, with the device's values in their place. So is one that lacks what the player has paid for in the other.
profile::ResolveResult ResolveProfiles(const profile::ResolveProfileData& candidates);

// Answers every kind of collision by `ResolveProfiles`.
class ProfileResolver final : public profile::IResolveCollisionProfileDataControl {
public:
    using Candidates = profile::ResolveProfileData;
    Answer ResolveCollisionOnAuthorization(const Candidates& candidates) override {
        return ResolveProfiles(candidates);
    }
    Answer ResolveCollisionOnServerChange(const Candidates& candidates) override { return ResolveProfiles(candidates); }
    Answer ResolveCollisionOnOtherDevice(const Candidates& candidates) override { return ResolveProfiles(candidates); }
    Answer ResolveCollisionOnFirstLoad(const Candidates& candidates) override { return ResolveProfiles(candidates); }
};

} // namespace app::saving

#pragma once

#include "engine/files/preferences.h"
#include "library/profile/collisions/collision.h"

namespace app::saving {

// Keeps one of two profiles; docs/starting.md tells which, and why. A winner with wrong values is answered as a merge:
// mended, with the device's values in their place. So is one that lacks what the player has paid for in the other, or
// what was begun to be bought on this device, which goes by the id that the shop gives it.
profile::ResolveResult ResolveProfiles(const profile::ResolveProfileData& candidates, const std::string& device = "");

// Answers every kind of collision by `ResolveProfiles`.
class ProfileResolver final : public profile::IResolveCollisionProfileDataControl {
public:
    using Candidates = profile::ResolveProfileData;
    explicit ProfileResolver(engine::files::Preferences& preferences) : preferences_(preferences) {}

    Answer ResolveCollisionOnAuthorization(const Candidates& candidates) override { return Resolve(candidates); }
    Answer ResolveCollisionOnServerChange(const Candidates& candidates) override { return Resolve(candidates); }
    Answer ResolveCollisionOnOtherDevice(const Candidates& candidates) override { return Resolve(candidates); }
    Answer ResolveCollisionOnFirstLoad(const Candidates& candidates) override { return Resolve(candidates); }

private:
    profile::ResolveResult Resolve(const Candidates& candidates);

    engine::files::Preferences& preferences_;
};

} // namespace app::saving

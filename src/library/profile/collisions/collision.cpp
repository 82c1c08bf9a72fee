/*
 * Holds the documents between which a collision is decided, one for each profile type, and gives
 * the default answer for a sign-in.
 */
#include "library/profile/collisions/collision.h"

namespace profile {

// A replaced document keeps its place, so the order of `AllData` is that of the first additions.
void ResolveProfileData::Add(ProfileType type, Dictionary document) {
    const auto earlier = std::ranges::find(all_data_, type, &Candidate::first);
    if (earlier == all_data_.end())
        all_data_.emplace_back(type, std::move(document));
    else
        earlier->second = std::move(document);
}

Dictionary ResolveProfileData::GetData(ProfileType type) const {
    const auto candidate = std::ranges::find(all_data_, type, &Candidate::first);
    return candidate == all_data_.end() ? Dictionary() : candidate->second;
}

IResolveCollisionProfileDataControl::Answer DefaultResolveCollisionProfileDataControl::ResolveCollisionOnAuthorization(
    const ResolveProfileData& data) {
    // With nothing on the device, the server's copy is kept.
    return Return(data.GetData(ProfileType::Local).empty() ? ProfileType::Server : ProfileType::Local);
}

} // namespace profile

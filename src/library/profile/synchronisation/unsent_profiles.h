// What players have left on this device. When another account's profile takes the place of one that the server lacks
// changes of, as after a kill in the middle of a change of player, that one waits here. Its player signs in again some
// day, and then it meets the server's like the profile of a device that was offline.
#pragma once

#include "library/profile/operations/profile_operation.h"
#include "library/profile/storage/profile_storage.h"

namespace profile {

struct UnsentProfile {
    Dictionary document;
    // What the server had when this device last heard of it.
    std::vector<Dictionary> known_copies;
};

class UnsentProfiles {
public:
    explicit UnsentProfiles(ProfileStorage& storage) : storage_(storage) {}

    void Keep(const std::string& player, const UnsentProfile& profile);
    std::optional<UnsentProfile> Find(const std::string& player) const;
    void Forget(const std::string& player);

private:
    Dictionary Load() const;
    void Save(const Dictionary& profiles);

    ProfileStorage& storage_;
};

} // namespace profile

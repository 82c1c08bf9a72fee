// Has the server bring over the profile that the player had in an earlier edition, once for each id and reset key.
#pragma once

#include "library/profile/storage/profile_storage.h"
#include "library/profile/synchronisation/module_parameters.h"

namespace profile {

class ProfileMigration {
public:
    // Forgets the last migration, so that it is repeated, unless it was completed under the newest reset key.
    ProfileMigration(const ModuleParameters& parameters, ProfileStorage& storage);

    // Waits for an id in the parameters, then tries every minute until it is done.
    engine::Task<> Run();

private:
    const ModuleParameters& parameters_;
    ProfileStorage& storage_;
};

} // namespace profile

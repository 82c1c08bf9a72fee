// The services and settings with which a profile is made.
#pragma once

#include "engine/device/device.h"
#include "library/profile/collisions/collision.h"
#include "library/profile/config.h"
#include "library/profile/requests/profile_server.h"
#include "library/profile/storage/profile_files.h"

namespace profile {

// Moved into RlvProfile, which hands references to its copy to the validation and the migration,
// so an id set there later is seen by both.
struct ModuleParameters {
    std::shared_ptr<IProfileServer> server;
    std::shared_ptr<IProfileFiles> files;
    std::shared_ptr<IResolveCollisionProfileDataControl> resolver;
    std::shared_ptr<core::logging::ILogging> logger;
    std::string migration_uid;
    // An empty key, or one already recorded, adds no new reset.
    std::string reset_migration_key;
    Config config;
    std::string application_version{engine::device::application_version};
};

} // namespace profile

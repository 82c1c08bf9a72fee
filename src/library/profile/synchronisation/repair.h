// Makes the files of the profile agree again after one was damaged. The local document is the server's copy with the
// queues applied to it, so either side can be made anew from the other.
#pragma once

#include "library/profile/storage/profile_storage.h"

namespace profile {

// To be called before anybody reads the files. A damaged file is logged, and a copy of it is kept for repairs by hand.
void RepairFiles(ProfileStorage& storage, core::logging::ILogging* logger);

} // namespace profile

// The windows around the download of a pack of content.
#pragma once

#include "engine/base/room.h"

namespace screens::content_loading {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace screens::content_loading

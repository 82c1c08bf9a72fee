// What analytics hears of advertisements and of the consent popup.
#pragma once

#include "engine/base/container.h"

namespace ads {

void AddRaisers(engine::Container& services);

} // namespace ads

/*
 * Declares the call that lets content name the bundle configs.
 */
#pragma once

#include "engine/base/type.h"

namespace bundles {

void RegisterTypes(engine::TypeList& types);

} // namespace bundles

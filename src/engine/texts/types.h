/*
 * Adds `LocalizedText` to a type list, along with two names.
 */
#pragma once

#include "engine/texts/localized_text.h"

namespace engine::texts {

inline void RegisterTypes(TypeList& types) { types.Add<LocalizedText>("texts", {"LocalizedText"}); }

} // namespace engine::texts

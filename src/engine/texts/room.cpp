/*
 * Adds `LocalizedText` to the list of types it is given.
 */
#include "engine/texts/room.h"

#include "engine/texts/localized_text.h"

namespace engine::texts {

void RegisterTypes(TypeList& types) { types.Add<LocalizedText>(); }

} // namespace engine::texts

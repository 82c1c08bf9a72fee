/*
 * Adds the resource collection to the type list passed in.
 */
#include "library/bundles/room.h"

#include "library/bundles/references/references.h"

namespace bundles {

void RegisterTypes(engine::TypeList& types) { types.Add<references::ResourceCollection>(); }

} // namespace bundles

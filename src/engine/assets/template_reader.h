// Templates as they are stored:
//   the types of component they use: name, then the names of the fields that have values
//   the objects, each after its parent: parent (-1 for the root), name, tag, layer, is active, position, rotation,
//   scale,
//     and its components: type, is enabled
//   the values, component by component: field, value
// Objects and components count together, in this order; a reference inside the template is such a number.
#pragma once

#include "engine/scene/world.h"

namespace engine::assets {

// What this program does not know is left out with a log line: content may be newer than the program.
// Throws `FormatError` when the bytes are damaged.
std::shared_ptr<scene::Template> ReadTemplate(std::string_view bytes, ReferenceSource& assets);

} // namespace engine::assets

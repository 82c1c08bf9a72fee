// What the door of a room, its `room.h`, speaks of. A room declares those of the two that it has a use for:
//
//     void RegisterTypes(TypeList& types);        // what content can name
//     void RegisterServices(Container& services); // what others can ask for
#pragma once

namespace engine {

class Container;
class TypeList;

} // namespace engine

/*
 * Enters the types for pictures in the caller's type list: the two dictionaries, then the views
 * that show sprites.
 */
#include "game/window_layer/pictures/room.h"

#include "game/window_layer/pictures/sprite_views.h"

namespace window_layer::pictures {

void RegisterTypes(engine::TypeList& types) {
    types.Add<SpriteReferencesDictionary, SceneObjectReferencesDictionary>();
    types.Add<ImageFromSpriteDictionaryView, SpriteFromSpriteDictionaryView, SpriteReferenceView>();
}

} // namespace window_layer::pictures

#include "game/app/types.h"

#include "engine/scene/types.h"

namespace app {

void RegisterTypes() {
    auto& types = engine::TypeList::Common();
    engine::scene::RegisterTypes(types);
}

} // namespace app

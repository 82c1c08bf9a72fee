/*
 * Registers the skins as a type and the localization and deferred animations as services; the
 * localization is also an IMementoController, so that the chosen language can be saved.
 */
#include "game/app/presentation/room.h"

#include "engine/base/container.h"
#include "game/app/api/deferred_animations.h"
#include "game/app/api/skins.h"
#include "game/app/presentation/localization_facade.h"

namespace app::presentation {

void RegisterTypes(engine::TypeList& types) { types.Add<skins::SkinsProvider>(); }

void RegisterServices(engine::Container& services) {
    services.Add<localization::LocalizationModuleFacade>()
        .As<localization::ILocalizationModuleFacade>()
        .As<core::serialize::IMementoController>();
    services.Add<deferred_animations::IDeferredAnimationsManager>();
}

} // namespace app::presentation

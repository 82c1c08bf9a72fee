/*
 * Registers the cross-promotion module: its settings go to the type list, its controller to the
 * service container.
 */
#include "library/crosspromo/room.h"

#include "library/core/modules/catalogue.h"
#include "library/crosspromo/module.h"

namespace cross_promo {

void RegisterTypes(engine::TypeList& types) { types.Add<core::modules::ModuleConfig<Config>>(); }

void RegisterServices(engine::Container& services) { core::modules::AddModule<CrossPromoController>(services); }

} // namespace cross_promo

/*
 * Makes the library known to the engine: its two configs and the popup component as types, its
 * controllers for tracking and for consent as modules in the container, tracking first.
 */
#include "library/consent/room.h"

#include "library/consent/module.h"
#include "library/consent/popup/popup.h"
#include "library/consent/tracking/module.h"
#include "library/core/modules/catalogue.h"

namespace consent {

void RegisterTypes(engine::TypeList& types) {
    using core::modules::ModuleConfig;
    types.Add<ModuleConfig<Config>, ModuleConfig<tracking::Config>, popup::PersonalDataConsentPopup>();
}

void RegisterServices(engine::Container& services) {
    core::modules::AddModule<tracking::AppTrackingTransparencyController>(services);
    core::modules::AddModule<PersonalDataConsentController>(services);
}

} // namespace consent

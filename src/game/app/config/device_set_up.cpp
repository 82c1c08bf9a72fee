/*
 * Supplies three library modules with the device services they use. Each Build function takes its
 * module's builder first and then the services to put into it, and ConnectDeviceModules ties each
 * function to its controller. A further dependency of a module is added as one more parameter of
 * its Build function and passed on to the builder there.
 */
#include "game/app/config/device_set_up.h"

#include "game/app/api/library_modules.h"
#include "library/analytics_clients/firebase/module.h"
#include "library/device_services/push_tokens/module.h"
#include "library/device_services/system_helper/module.h"

namespace app::library_modules {

using namespace device_services;
using namespace engine::outside;

static void BuildFirebase(firebase::FirebaseWrapperBuilder& builder, IFirebase& sdk, ICrashlytics& crashlytics) {
    builder.SetSdk(sdk, crashlytics);
}

static void BuildPushTokens(push_tokens::PushTokensBuilder& builder, IFirebaseMessaging& messaging) {
    builder.SetMessaging(messaging);
}

static void BuildSystemHelper(system_helper::SystemHelperBuilder& builder, ISystemPlugin& plugin) {
    builder.SetPlugin(plugin);
}

void ConnectDeviceModules(engine::Container& services) {
    ConfigureModule<firebase::FirebaseWrapperController>(services, BuildFirebase);
    ConfigureModule<push_tokens::PushTokensController>(services, BuildPushTokens);
    ConfigureModule<system_helper::SystemHelperController>(services, BuildSystemHelper);
}

} // namespace app::library_modules

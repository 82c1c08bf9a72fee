#include "stand_ins/room.h"

#include "engine/base/container.h"
#include "stand_ins/backend/room.h"
#include "stand_ins/cloud_diagnostics.h"
#include "stand_ins/crashlytics.h"
#include "stand_ins/in_app_review.h"
#include "stand_ins/native_watcher/native_watcher.h"
#include "stand_ins/reports/room.h"

namespace stand_ins {

void RegisterServices(engine::Container& services) {
    backend::RegisterServices(services);
    reports::RegisterServices(services);
    services.Add<CloudDiagnostics>().As<engine::outside::ICloudDiagnostics>();
    services.Add<Crashlytics>().As<engine::outside::ICrashlytics>();
    services.Add<native_watcher::NativeWatcher>().As<engine::outside::INativeWatcher>();
    services.Add<InAppReview>().As<engine::outside::IInAppReview>();
}

} // namespace stand_ins

// The raisers for packs of bundles that are loaded and unloaded.
#include <fmt/format.h>

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/files/files.h"
#include "game/game_analytics/raisers/bundle_events_controller.h"
#include "game/game_analytics/raisers/families.h"
#include "game/game_foundation/logger/project_logger.h"

namespace game_analytics::raisers {
namespace {

using namespace packs::loading;
using game_foundation::logger::ProjectLogger;
using PackNames = std::set<std::string>;

// The duration in seconds, with the decimal separator of the device's language.
std::string DurationOf(const BundlesLoadEndArgs& end) {
    using enum engine::device::Language;
    constexpr std::array with_point{
        Arabic, Chinese, ChineseSimplified, ChineseTraditional, English, Hebrew, Japanese, Korean, Thai, Unknown};
    const std::string text = engine::ToFixedText(end.duration_in_seconds, 2);
    // A duration of 3.14159 gives "3.14" in a listed language and "3,14" in the others. An unknown
    // language keeps the point.
    return std::ranges::count(with_point, engine::device::SystemLanguage()) ? text : engine::Replaced(text, ".", ",");
}

const char* ResultOf(const BundlesLoadEndArgs& end) { return end.error.empty() ? "success" : "failure"; }

// Lists every bundle of the operation, repeated ones included. The references of a load are
// narrower: they leave out bundles that are not external and name each id once.
std::string ReferencesOf(const BundleParameters& operation) {
    std::vector<std::string> guids;
    for (const auto& bundle : operation.bundle_references) guids.push_back(bundle.Guid());
    return engine::Joined(guids, ", ");
}

// Shifting by 20 bits turns bytes into units of 1024 * 1024: 5368709120 becomes 5120. The error
// code keeps a failed query from throwing and gives 0 instead, so 0 can mean a full disk or an
// unreadable one. A figure too large for 32 bits is capped.
std::int32_t FreeMegabytes() {
    std::error_code error;
    const auto space = std::filesystem::space(engine::files::DataFolder(), error);
    return error ? 0 : engine::Saturated<std::int32_t>(space.available >> 20);
}

// Reports only the first load of each pack.
void BundlesLoadStartEventRaiser(EventRaiser& raiser, BundleEventsController& loads) {
    // The set of reported names belongs to this listener, which has to be mutable to change it.
    // Each run of the raiser makes a new listener, so a pack can be reported again after a
    // restart.
    raiser.On(loads.LoadStart, [&, told = PackNames()](const BundleEventArgs& load) mutable {
        if (!told.insert(load.PackName()).second) return;
        raiser.Raise({{"bundle_id", load.PackName()},
                      {"loading_type", load.loading_type},
                      {"isDownload", load.is_download},
                      {"references", load.references},
                      {"size", load.size}});
    });
}

// Reports every failure, but only the first success of each pack.
void BundlesLoadStopEventRaiser(EventRaiser& raiser, BundleEventsController& loads) {
    raiser.On(loads.LoadEnd, [&, told = PackNames()](const BundleEventArgs& load) mutable {
        // The controller fills in the end arguments before it raises this event, so the optional
        // has a value here. A raiser for the start must not read it.
        const BundlesLoadEndArgs& end = *load.load_end_args;
        // The error is tested first, so a failure does not enter its pack in the set. For one
        // pack, the sequence failure, success, success, failure reports the first, second and
        // fourth.
        if (end.error.empty() && !told.insert(load.PackName()).second) return;
        raiser.Raise({{"bundle_id", load.PackName()},
                      {"duration", DurationOf(end)},
                      {"error", end.error},
                      {"loading_type", load.loading_type},
                      {"result", ResultOf(end)},
                      {"isDownload", load.is_download},
                      {"references", load.references},
                      {"size", load.size},
                      {"free_disk_space", FreeMegabytes()}});
    });
}

// Listens to the loading facade itself, because the events controller drops unloads and would pass
// nothing on. There is no set of reported names here, so a pack that is unloaded repeatedly is
// reported each time.
void BundlesUnloadStartEventRaiser(EventRaiser& raiser, IBundlesLoadingFacade& loading) {
    raiser.On(loading.LoadStart, [&](const BundleParameters& operation) {
        // The facade announces loads through the same event, and those are left to the raisers
        // above.
        if (operation.op_type != BundleOperationType::Unload) return;
        raiser.Raise({{"bundle_id", operation.pack_name}, {"references", ReferencesOf(operation)}});
        ProjectLogger::Log("[Bundles] Bundles unload start. bundle_id: " + operation.pack_name);
    });
}

void BundlesUnloadStopEventRaiser(EventRaiser& raiser, IBundlesLoadingFacade& loading) {
    raiser.On(loading.LoadEnd, [&](const BundlesLoadEndArgs& end) {
        // The end arguments carry the parameters of their operation, so no start has to be
        // remembered to tell an unload from a load.
        if (end.parameters.op_type != BundleOperationType::Unload) return;
        raiser.Raise({{"bundle_id", end.parameters.pack_name},
                      {"duration", DurationOf(end)},
                      {"error", end.error},
                      {"result", ResultOf(end)},
                      {"references", ReferencesOf(end.parameters)}});
        // The log line writes True or False where the event has "success" or "failure".
        ProjectLogger::Log(
            fmt::format("[Bundles] Bundles unload end. bundle_id: {}; duration: {}; error: {}; result: {}",
                        end.parameters.pack_name, DurationOf(end), end.error, end.error.empty() ? "True" : "False"));
    });
}

} // namespace

void AddBundleRaisers(engine::Container& services) {
    // The two load raisers take this controller as a parameter, so it has to be registered along
    // with them.
    services.Add<BundleEventsController>();
    AddRaiser(services, Trigger::BundlesLoadStart, BundlesLoadStartEventRaiser);
    AddRaiser(services, Trigger::BundlesLoadEnd, BundlesLoadStopEventRaiser);
    AddRaiser(services, Trigger::BundlesUnloadStart, BundlesUnloadStartEventRaiser);
    AddRaiser(services, Trigger::BundlesUnloadEnd, BundlesUnloadStopEventRaiser);
}

} // namespace game_analytics::raisers

/*
 * Pairs the start of each load with its end, so that both are reported with the same figures. A
 * start works out the figures once, keeps them in the pending list and passes them on. The
 * matching end takes them out again, adds the result and passes them on.
 */
#include "game/game_analytics/raisers/bundle_events_controller.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace game_analytics::raisers {

using namespace packs::loading;

BundleEventsController::BundleEventsController(IBundlesLoadingFacade& loading) {
    subscriptions_ += loading.LoadStart.Subscribe(this, &BundleEventsController::HearStart);
    subscriptions_ += loading.LoadEnd.Subscribe(this, &BundleEventsController::HearEnd);
}

void BundleEventsController::HearStart(const BundleParameters& operation) {
    if (operation.op_type == BundleOperationType::Unload) return;
    // An end finds its start by comparing the whole operation, so two equal ones must not be
    // pending together.
    if (std::ranges::count(pending_, operation, &BundleEventArgs::load_start_args))
        throw engine::KeyError("the pack " + operation.pack_name + " has started twice");

    BundleEventArgs load{.loading_type = operation.queue_type == LoadQueueType::Silent ? "Background" : "Agreed",
                         .load_start_args = operation};
    std::vector<std::string> guids;
    for (const auto& bundle : operation.bundle_references) {
        if (!GetBundleDetails(bundle) || !IsExternal(bundle, bundles::references::Dependencies::Included)) continue;
        // A bundle that is listed twice counts once: with a size of 5 it adds 5, not 10.
        if (std::ranges::count(guids, bundle.Guid())) continue;
        guids.push_back(bundle.Guid());
        load.size = engine::SaturatedSum(load.size, GetBundleFileSize(bundle));
    }
    load.is_download = !guids.empty();
    load.references = engine::Joined(guids, ", ");

    // Stored before the event is raised, so that a listener which ends the load at once finds it
    // in the list.
    pending_.push_back(load);
    LoadStart.Raise(load);
}

void BundleEventsController::HearEnd(const BundlesLoadEndArgs& end) {
    const auto started = std::ranges::find(pending_, end.parameters, &BundleEventArgs::load_start_args);
    // Unloads are not stored at their start, so their ends are dropped here.
    if (started == pending_.end()) return;
    // Taken out of the list before the event is raised, so a listener may start the same operation
    // again.
    BundleEventArgs load = std::move(*started);
    pending_.erase(started);
    load.load_end_args = end;
    LoadEnd.Raise(load);
}

} // namespace game_analytics::raisers

/*
 * Registers the scenarios and views around a download from a single list, so a new one has to be
 * added only there. LoadBundlesErrorScenario is listed without a view class; it opens its window
 * with no view model.
 */
#include "game/screens/content_loading/room.h"

#include "game/screens/content_loading/download_needed.h"
#include "game/screens/content_loading/load_bundles.h"
#include "game/screens/content_loading/load_error.h"
#include "game/window_layer/scenarios/window_list.h"

namespace screens::content_loading {

using Windows =
    window_layer::WindowList<LoadBundlesScenario, LoadBundlesWindowView, BundlesDownloadNeededWindowScenario,
                             BundlesDownloadNeededWindowView, LoadBundlesErrorScenario>;

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }

void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace screens::content_loading

#include "game/debug_menu/room.h"

#include "engine/assets/registration.h"
#include "game/app/api/project_config.h"
#include "game/app/api/startup.h"
#include "game/debug_menu/menu.h"
#include "game/debug_menu/pages/fps.h"
#include "game/debug_menu/pages/utils.h"

namespace debug_menu {
namespace {

// Pages of other names come after these.
// clang-format off
constexpr std::string_view order_of_pages[]{
    "Fps", "Time", "Localization", "Advertisement", "UserInfo", "Personal Data Consent", "Utils", "Sudoku game",
    "Boosters", "UserProfile", "Tutorial", "Sound", "Bundles", "ProjectConfig", "Log", "Campaign", "Authorization",
    "DailySpin", "LadderedOffer", "OneTimeReward", "DailySudoku", "Offers", "DeepLinks", "ChooseProgress",
    "StaticCrossPromo", "Notifications"};
// clang-format on

void DebugMenuStart(app::project_config::IProjectConfig& config, IMainSceneDebugMenu& menu,
                    const std::vector<IDebugMenu*>& registered) {
    if (!config.IsDebugMenuEnabled()) return;
    std::vector<IDebugMenu*> pages = registered;
    std::ranges::sort(pages, {}, [](const IDebugMenu* page) {
        return std::pair(std::ranges::find(order_of_pages, page->Name()), page->Name());
    });
    menu.Initialize(pages);
}

void CheckFpsInit(FpsDebugMenu& page) { page.Initialize(); }

} // namespace

void RegisterTypes(engine::TypeList& types) { types.Add<MainSceneDebugMenu>(); }

void RegisterServices(engine::Container& services) {
    using namespace engine::assets;
    RegisterComponentInNewTemplateResource<MainSceneDebugMenu>(services, services.Get<Assets>(),
                                                               "Debug/MainSceneDebugMenu")
        .As<IMainSceneDebugMenu>()
        .As<IDebugMenuHolder>();
    services.Add<FpsDebugMenu>().As<IDebugMenu>();
    services.Add<UtilsDebugMenu>().As<IDebugMenu>();

    using namespace app::startup;
    AddEntry(services, Entry::DebugMenuStart, DebugMenuStart);
    AddEntry(services, Entry::CheckFpsInit, CheckFpsInit);
}

} // namespace debug_menu

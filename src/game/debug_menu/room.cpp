#include "game/debug_menu/room.h"

#include "engine/assets/registration.h"
#include "engine/graphics/debug_gui.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/project_config.h"
#include "game/app/api/startup.h"
#include "game/debug_menu/menu.h"
#include "game/debug_menu/pages/fps.h"
#include "game/debug_menu/pages/log.h"
#include "game/debug_menu/pages/utils.h"
#include "library/diagnostics/controller.h"
#include "library/diagnostics/lags/lags_module.h"
#include "library/diagnostics/logs/log_module.h"

namespace debug_menu {
namespace {

using namespace app::library_modules;

// The first pages of the menu, in this order. All other pages follow.
// clang-format off
constexpr std::string_view order_of_pages[]{
    "Fps", "Time", "Localization", "Advertisement", "UserInfo", "Personal Data Consent", "Utils", "Sudoku game",
    "Boosters", "UserProfile", "Tutorial", "Sound", "Bundles", "ProjectConfig", "Log", "Campaign", "Authorization",
    "DailySpin", "LadderedOffer", "OneTimeReward", "DailySudoku", "Offers", "DeepLinks", "ChooseProgress",
    "StaticCrossPromo", "Notifications"};
// clang-format on

void DebugMenuStart(app::project_config::IProjectConfig& config, IMainSceneDebugMenu& menu,
                    const std::vector<IDebugMenu*>& registered, engine::assets::Assets& assets,
                    engine::scene::World& world) {
    if (!config.IsDebugMenuEnabled()) return;
    if (const auto font = assets.Resource<engine::assets::TextAsset>("Debug/Font"))
        world.Part<engine::graphics::DebugFont>().bytes = font->text;
    std::vector<IDebugMenu*> pages = registered;
    std::ranges::sort(pages, {}, [](const IDebugMenu* page) {
        return std::pair(std::ranges::find(order_of_pages, page->Name()), page->Name());
    });
    menu.Initialize(pages);
}

void CheckFpsInit(FpsDebugMenu& page, IMasterModuleController& registry) {
    page.Initialize();
    const auto center = FindModule<diagnostics::IDiagnosticCenter>(registry);
    if (center && center->MonitorLags) center->MonitorLags->SetActiveDetect(true);
}

void ListenToTheLog(diagnostics::DiagnosticCenterBuilder& builder, DebugMenuLogsListener& listener) {
    builder.Node<diagnostics::logs::LogsBuilder>().AddLogOutput(listener.shared_from_this());
}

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
    services.Add<LogDebugMenu>().As<IDebugMenu>();
    services.AddShared(std::make_shared<DebugMenuLogsListener>());
    ConfigureModule<diagnostics::DiagnosticCenterController>(services, ListenToTheLog);

    using namespace app::startup;
    AddEntry(services, Entry::DebugMenuStart, DebugMenuStart);
    AddEntry(services, Entry::CheckFpsInit, CheckFpsInit);
}

} // namespace debug_menu

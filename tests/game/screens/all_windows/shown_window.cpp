/*
 * Starts a game on a phone of given size and brings it to one listed state. The screen, the staged
 * services and the state's own preparation are in place before the start; ads, language, the
 * state's steps and a pause follow. Root then finds what that staging left on show.
 */
#include "engine/graphics/screen.h"
#include "game/app/api/localization.h"
#include "tests/game/screens/all_windows/steps.h"
#include "tests/game/screens/all_windows/window_states.h"
#include "tests/game/screens/staged_games.h"

namespace screens {

ShownWindow::ShownWindow(const WindowState& state, const Phone& phone, const std::string& language)
    : PlayedGame([phone, prepare = state.prepare](engine::application::Application& application) {
          auto& screen = application.world.Part<engine::graphics::Screen>();
          screen.SetPhone(phone.width, phone.height);
          // A 1440 by 3088 phone with 140 and 64 taken leaves a height of 2884, starting at 64.
          screen.SetSafeArea(
              {0, float(phone.bottom), float(phone.width), float(phone.height - phone.top - phone.bottom)});
          WithAdsAndGames(application);
          application.services.Add<steps::BareScenario>().As<ui_framework::navigation::BaseScenario>();
          if (prepare) prepare(application);
      }) {
    Get<StagedAds>().is_ready = false;
    SetLanguage(language);
    state.stage(*this);
    Run(1.7f); // until its prices are awake
    // Kept from here on, so Root still means this window when another one opens above it.
    root_ = state.root.empty() ? TopWindow() : state.root;
}

void ShownWindow::SetLanguage(const std::string& language) {
    Get<app::localization::ILocalizationModuleFacade>().SetLanguage(language);
    Step();
}

engine::scene::SceneObject& ShownWindow::Root() {
    if (auto* const root = root_.empty() ? nullptr : Find(root_)) return *root;
    throw engine::KeyError("the window '" + root_ + "' is not shown");
}

} // namespace screens

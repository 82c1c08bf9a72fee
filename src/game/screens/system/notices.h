// Small windows with a text and one or two buttons.
#pragma once

#include "game/ads/api/support_center.h"
#include "game/app/api/coming_soon.h"
#include "game/app/api/quit.h"
#include "game/app/api/saving.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "game/window_layer/views/bound_view.h"

namespace screens::system {

using namespace window_layer;

// Offers the player a conversation with support. The window needs no model, as nothing in it
// depends on data.
class ServerConnectionProblemsWindowScenario final : public BaseWindowScenario {
public:
    explicit ServerConnectionProblemsWindowScenario(ads::support_center::ISupportCenterManager& support)
        : BaseWindowScenario(ScenarioType::ServerConnectionProblems), support_(support) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::ServerConnectionProblems); }

    ads::support_center::ISupportCenterManager& support_;
};

struct QuitGameWindowViewModel final : IViewModelMarkup {
    // Taken as saved until the first look at the disk. From then on the scenario's routine
    // overwrites it.
    DynamicValueModel<bool> is_progress_saved{true};
};

// Asks before the game quits. Closing the window completes the scenario, and just the quit button
// calls the quit manager.
class QuitGameWindowScenario final : public BaseWindowScenario {
public:
    QuitGameWindowScenario(app::quit::IApplicationQuitManager& quit, app::saving::ISaveProgress& saves)
        : BaseWindowScenario(ScenarioType::QuitGame), quit_(quit), saves_(saves) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    // Shares ownership of the model, which must last as long as the routine goes on writing to it.
    engine::Routine LookWhetherSaved(std::shared_ptr<QuitGameWindowViewModel> model);

    app::quit::IApplicationQuitManager& quit_;
    // Asked for one thing here: whether the disk refuses the saves. The scenario itself saves
    // nothing.
    app::saving::ISaveProgress& saves_;
};

// Warns the player in time if quitting would lose progress. It listens to the model, since the
// answer may change while the window is open.
class QuitGameWindowView final : public BaseSpecificUiElementView<QuitGameWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("saved", &QuitGameWindowView::saved_);
        type.Field("not_saved", &QuitGameWindowView::not_saved_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // One of the two texts is shown.
    Ref<SceneObject> saved_, not_saved_;
};

// Tells the player that what he wins is not kept.
class NothingSavedWindowScenario final : public BaseWindowScenario {
public:
    NothingSavedWindowScenario() : BaseWindowScenario(ScenarioType::NothingSaved) {}

private:
    void InitActionsStorage() override { CompleteOnClose(WindowType::NothingSaved); }
    // Opened without a model: the text is fixed.
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::NothingSaved); }
};

// Tells the player that more levels will come.
class ComingSoonWindowScenario final : public BaseWindowScenario {
public:
    explicit ComingSoonWindowScenario(app::coming_soon::IComingSoonManager& coming_soon)
        : BaseWindowScenario(ScenarioType::ComingSoon), coming_soon_(coming_soon) {}

private:
    void InitActionsStorage() override { CompleteOnClose(WindowType::ComingSoon); }
    // Also reports to the manager that the notice has been shown, which sets it apart from the
    // other plain notices.
    engine::Routine OnExecute() override;

    app::coming_soon::IComingSoonManager& coming_soon_;
};

// The view for a window that no scenario opens.
class CookieStartWindowView final : public EmptyUiElementView {};

} // namespace screens::system

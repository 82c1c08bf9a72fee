/*
 * Runs the start window and decides where the player goes from it. A tap or a deep link goes
 * through Choose, which records a single wish. TryToLoadGame then waits until the game has
 * started, asks before a saved level would be lost, and completes with the main menu or a level.
 * The wish stays in wish_ during the waits and while a modal window is open; Resume takes that
 * window's answer and either starts TryToLoadGame again or drops the wish.
 */
#include "game/screens/start/start_game_scenario.h"

#include "engine/input/input.h"
#include "game/screens/api/connection_lost.h"
#include "game/screens/api/game_window.h"
#include "game/screens/api/main_menu.h"
#include "game/screens/start/give_up_window.h"
#include "game/social/api/facebook_config.h"
#include "game/sudoku/api/game_progress.h"
#include "game/window_layer/api/action_type.h"
#include "library/profile/data_profile.h"
#include "library/server/http/connectivity/observers.h"

namespace screens::start {

void StartGameWindowScenario::InitActionsStorage() {
    using enum UiElementActionType;
    constexpr auto window = WindowType::StartGame;
    AddAction(window, StartGameWindowPlayButtonClicked, [this] { Choose(Wish::Play); });
    AddAction(window, StartGameWindowContinueButtonClicked, [this] { Choose(Wish::Continue); });
    AddAction(window, StartGameWindowPrivacyPolicyButtonClicked, [this] { privacy_policy_.Show(); });
    AddAction(window, StartGameWindowFacebookButtonClicked,
              [this] { AddModalScenario(ScenarioType::FacebookConnection); });
    AddAction(window, close_window, [this] {
        // While a wish is being carried out, closing does nothing.
        if (!wish_) AddModalScenario(ScenarioType::QuitGame);
    });
}

engine::Routine StartGameWindowScenario::OnExecute() {
    wish_.reset();
    // Must exist before the update and the subscriptions below, which write into it.
    facebook_button_ = std::make_shared<StartGameWindowButtonFacebookViewModel>();
    UpdateFacebookButton();
    subscriptions += facebook_.IsInitializedToken().ModelChanged.Subscribe([this] { UpdateFacebookButton(); });
    subscriptions += facebook_.LoginState().ModelChanged.Subscribe([this] { UpdateFacebookButton(); });
    StartRoutine(UpdateButtons());

    co_await AddWindow(
        WindowType::StartGame,
        StartGameWindowViewModel{.facebook_button_data = facebook_button_,
                                 .can_continue = can_continue_,
                                 .play_keeps_saved_level = play_keeps_saved_level_,
                                 .version_params = std::make_shared<labels::CommonLocalizationParamsViewModel>(
                                     versions_.CurrentVersion().ToString())});
    // The loading screen may have been shown for the way here.
    cover_.Hide();

    subscriptions += deep_links_.DeepLinksParsed.Subscribe([this](auto&) {
        // Under another window it waits until that is closed.
        if (IsRunning() && State() != ScenarioState::Pause) FollowLink();
    });
    // A link that was parsed before the subscription raises no event for it, so it is looked for
    // once here.
    FollowLink();
}

void StartGameWindowScenario::FollowLink() {
    const auto link = deep_links_.CurrentDeepLinkController();
    // Links of other types are left unhandled for the menu, and PlayKeepsSavedLevel takes them
    // into account.
    if (link->IsHandled() || link->Type() != app::deep_links::DeepLinksType::SagaMap) return;
    link->MarkAsHandled();
    Choose(Wish::SeeMap);
}

void StartGameWindowScenario::UpdateFacebookButton() {
    // Before that, neither the reward nor the login state is read. The subscription to this token
    // calls again when it changes.
    if (!facebook_.IsInitializedToken().Value()) return;
    facebook_button_->gems_count.SetValue(
        facebook_.IsFirstLoginRewardClaimed() ? 0 : facebook_.DataProvider().FirstLoginGems());
    facebook_button_->login_state.SetValue(facebook_.LoginState().Value());
}

// The saved level may be another player's, which shows when the profile is loaded, and again after a login. Until the
// game has started it is not known whether Play keeps the level, and the button warns that it does not. No button is
// replaced under a finger, whose tap would be lost.
engine::Routine StartGameWindowScenario::UpdateButtons() {
    const auto& saved = campaign_.CampaignGameProgressController();
    const auto& input = engine::scene::World::Current()->Part<engine::input::Input>();
    // The first values are set without waiting for the touches to end, so the window has something
    // to show at once.
    can_continue_.SetValue(saved.HasProgress());
    play_keeps_saved_level_.SetValue(false);
    while (true) {
        co_await engine::Until([&] { return input.Touches().empty(); });
        can_continue_.SetValue(saved.HasProgress());
        play_keeps_saved_level_.SetValue(HasGameStarted() && PlayKeepsSavedLevel());
        // Keeps the loop to one pass a frame, even when the wait above is met at once.
        co_await engine::NextFrame();
    }
}

bool StartGameWindowScenario::PlayKeepsSavedLevel() const {
    // The menu will follow the link, which must not cost the player his saved level.
    const auto link = deep_links_.CurrentDeepLinkController();
    // Wider than the check in FollowLink, which takes only SagaMap: a link of any known type
    // counts here. With the menu still locked, Play leads to a campaign level and not to the menu,
    // which counts as keeping the level too.
    const bool follows_link = !link->IsHandled() && link->Type() != app::deep_links::DeepLinksType::Unknown;
    return follows_link || !start_flow_.IsMainMenuUnlocked();
}

void StartGameWindowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    if (const auto* const answer = model.Result<GiveUpPuzzleWindowScenarioResult>()) {
        if (!answer->gives_up) {
            // The wish has to go first, because Choose ignores a link while one is set.
            wish_.reset();
            return FollowLink();
        }
        // The wish is still Play. With the progress cleared, the next run finds nothing to ask
        // about and goes on.
        campaign_.CampaignGameProgressController().ClearProgress();
        return StartRoutine(TryToLoadGame());
    }
    // Other windows may have lain over this one. They don't change where the player wants to go.
    if (!model.IsFrom(ScenarioType::ConnectionLost)) return FollowLink();
    const auto* const answer = model.Result<ConnectionLostWindowScenarioResult>();
    // Without a wish there is nothing to retry. Any answer but Retry, or none, drops the wish, and
    // the buttons work again.
    if (wish_ && answer && answer->type == ConnectionLostWindowResultType::Retry)
        StartRoutine(TryToLoadGame());
    else
        wish_.reset();
}

engine::Task<> StartGameWindowScenario::Finish() {
    // Holds back the end of the window until the game has started, whichever action completed it.
    co_await engine::Until([this] { return HasGameStarted(); });
    co_await BaseWindowScenario::Finish();
}

// --- leaving ---

void StartGameWindowScenario::Choose(Wish wish) {
    // The first choice wins. A second tap during the wait would otherwise start a second routine.
    if (wish_) return;
    wish_ = wish;
    StartRoutine(TryToLoadGame());
}

engine::Routine StartGameWindowScenario::TryToLoadGame() {
    auto* const network = app::library_modules::NetworkObserver(modules_);
    // A connection is needed only while the profile is awaited. Without an observer the check is
    // skipped and the wait begins.
    if (WaitsForPreviousEdition() && network && !network->IsInternet()) {
        AddModalScenario(
            ScenarioType::ConnectionLost,
            ConnectionLostWindowScenarioModel{ConnectionLostStateType::WithRetry, ConnectionLostWindowType::Bundles});
        co_return;
    }
    if (State() != ScenarioState::Pause) cover_.Show();
    co_await engine::Until([this] { return !WaitsForPreviousEdition() && HasGameStarted(); });
    // Checked after the wait, since the saved level and the answer of PlayKeepsSavedLevel can
    // change while the game starts. The wish stays set during the question, so that Resume can go
    // on with it.
    if (wish_ == Wish::Play && !PlayKeepsSavedLevel() && campaign_.CampaignGameProgressController().HasProgress()) {
        cover_.Hide();
        co_return AddModalScenario(ScenarioType::GiveUpPuzzle);
    }
    // SeeMap goes to the menu if that is unlocked, and otherwise acts like Continue. If the wish
    // was dropped during the wait, neither branch runs.
    try {
        // Without a menu there is no map yet.
        if (wish_ == Wish::Continue || (wish_ == Wish::SeeMap && !start_flow_.IsMainMenuUnlocked()))
            ContinueCampaignLevel();
        else if (wish_)
            GoToMainMenu();
    } catch (...) {
        engine::LogCurrentException("screens.StartGameWindowScenario");
    }
    // Still running means that nothing was opened, after a failure or a dropped wish, so the
    // window must take taps again.
    if (!IsRunning()) co_return;
    wish_.reset();
    cover_.Hide();
}

bool StartGameWindowScenario::WaitsForPreviousEdition() const {
    if (!migration_.IsMigrationNeeded()) return false;
    const auto profile = app::library_modules::FindModule<profile::IDataProfile>(modules_);
    // Relies on the order of the enum: each state before WaitValidation means waiting. Without a
    // profile module there is no wait.
    return profile && profile->SyncInfo().GetState() < profile::ProfileState::WaitValidation;
}

bool StartGameWindowScenario::HasGameStarted() const {
    const auto* const model = TryGetModel<StartGameWindowScenarioModel>();
    // A window opened without a model counts as started.
    return !model || model->initialization_completed_token->Value();
}

void StartGameWindowScenario::GoToMainMenu() {
    // A locked menu sends the player to the level at MaxLevelIndex instead.
    if (!start_flow_.IsMainMenuUnlocked()) return StartCampaignLevel(campaign_.MaxLevelIndex());
    CompleteScenario(ScenarioType::MainMenu, MainMenuWindowScenarioModel{});
}

void StartGameWindowScenario::ContinueCampaignLevel() {
    const auto& saved = campaign_.CampaignGameProgressController();
    // The campaign, which starts after this window, drops a level that it does not have.
    saved.HasProgress() ? StartCampaignLevel(saved.SavedLevelIndex()) : GoToMainMenu();
}

// Every path here comes from TryToLoadGame, so an exception is logged there and the player can
// choose again.
void StartGameWindowScenario::StartCampaignLevel(int level_index) {
    CompleteScenario(ScenarioType::Game, GameWindowScenarioModel{game_flow_.CreateGameFlowController(
                                             sudoku::campaign::GameModeType::Campaign,
                                             campaign_.Levels().at(level_index).id, level_index)});
}

} // namespace screens::start

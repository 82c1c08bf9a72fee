/*
 * Runs one level in the game window, from loading to leaving. OnExecute opens the level and plays
 * the intro; after that the scenario reacts to button actions, level events and the bus. Shop,
 * settings and result windows are modal scenarios whose answers come back through Resume, which
 * picks the handler by their type. The level, its boosters, the statistics and the window are set
 * while opening and dropped in Finish, so handlers that can run outside that span check for null.
 * A restart keeps the level object but replaces the boosters' controllers. The ways out meet in
 * Leave.
 */
#include "game/screens/puzzle/game_scenario.h"

#include "engine/application/close_button.h"
#include "engine/base/guarded.h"
#include "game/feature_windows/api/buy_booster.h"
#include "game/screens/api/level_end.h"
#include "game/screens/api/settings.h"
#include "game/screens/puzzle/view_models.h"
#include "game/shop/api/shop_window.h"
#include "game/sudoku/api/game_progress.h"
#include "game/window_layer/api/action_type.h"

namespace screens::puzzle {

using engine::Routine;
using game_foundation::user_data::UserProfileItemType;
using sudoku::campaign::GameModeType;

// What can block the level at the same time, beside its pause. Each of them unblocks it independently.
static constexpr auto intro = "intro", running_booster = "booster", victory = "victory";
static constexpr std::string_view log_sender = "puzzle.GameWindowScenario";

// For a call that reaches other features or their listeners: their failure must not cost the player the level.
static void TellOthers(const auto& call) { engine::Guarded(log_sender, call); }

static float RealTime() { return engine::scene::World::Current()->RealTime(); }

GameWindowScenario::GameWindowScenario(
    sudoku::ISudokuModuleFacade& sudoku_game, sudoku::campaign::ICampaignGameModeFacade& campaign,
    sudoku::level::IGameStatisticsModuleFacade& statistics, economy::boosters::IBoostersUnlockModuleFacade& unlocking,
    tutorial::simple::ITutorialsFacade& tutorials, tutorial::graph::ITutorialGraphVisualController& tutorial_visuals,
    game_foundation::custom_events::ICustomEventsManager& bus,
    game_foundation::engine_events::IEngineEventRaiser& engine_events, ILoadingScreenWindowController& loading_screen,
    GameWindowViewModels& view_models, BoosterTill& till, LevelAds& ads, LevelExits& exits)
    : BaseWindowScenario(ScenarioType::Game),
      sudoku_game_(sudoku_game),
      campaign_(campaign),
      statistics_module_(statistics),
      unlocking_(unlocking),
      tutorials_(tutorials),
      tutorial_visuals_(tutorial_visuals),
      bus_(bus),
      engine_events_(engine_events),
      loading_screen_(loading_screen),
      view_models_(view_models),
      till_(till),
      ads_(ads),
      exits_(exits) {}

void GameWindowScenario::InitActionsStorage() {
    using enum UiElementActionType;
    const auto on = [this](UiElementActionType action, ActionHandler handler) {
        AddAction(WindowType::Game, action, std::move(handler));
    };
    // Registered without `on`, which binds to the game window: this click comes from the window of
    // the explanation.
    AddAction(WindowType::TutorialOverlap, close_window, [this] { StartRoutine(CloseExplanation()); });
    on(GameWindowSettingsButtonClicked, [this] {
        HandlePauseClicked();
        Throw(Trigger::GameWindowSettingsButtonClicked);
    });
    on(GameWindowNumberButtonClicked,
       [this](const ICustomObject& number) { level_->HandleNumberClicked(number.GetValue<int>()); });
    on(GameWindowDraftButtonClicked, [this] { level_->ChangeDraftMode(); });
    // The undo is a task of its own, and the handler does not wait for it.
    on(GameWindowRevertButtonClicked, [this] { level_->UndoPreviousAction().Detach(); });
    on(GameWindowColoredCellsButtonClicked, [this] { level_->ChangeColoredCellsState(); });
    on(GameWindowBoosterButtonClicked,
       [this](const ICustomObject& type) { HandleBoosterButtonClicked(type.GetValue<BoosterType>()); });
    on(GameWindowBoosterLockedViewHidden, [this](const ICustomObject& type) {
        auto& shown = boosters_->locked_booster_view_token;
        // The bubble of booster A may end because B was tapped. The token then names B already and
        // must stay, or the bubble of B would vanish too.
        if (shown.Value() == type.GetValue<BoosterType>()) shown.SetValue(BoosterType::None);
    });
    on(HudAddCurrencyClicked,
       [this](const ICustomObject& currency) { OpenShopWindow(currency.GetValue<UserProfileItemType>()); });
}

// --- beginning ---

Routine GameWindowScenario::OnExecute() {
    // Stays true until the end of the intro. Meanwhile a change of focus is only noted in
    // `has_come_back_`, as the pause window must not open over a level that is still loading.
    is_starting_ = true;
    has_come_back_ = is_explaining_ = has_warned_ = false;
    subscriptions +=
        engine_events_.EngineApplicationFocus.Subscribe(this, &GameWindowScenario::HandleApplicationFocusChanged);
    subscriptions += engine::scene::World::Current()->Part<engine::application::CloseButton>().Clicked.Subscribe(
        this, &GameWindowScenario::WarnBeforeClosing);
    try {
        co_await OpenLevel();
    } catch (...) {
        // There is no scenario below this one to which a failure could lead.
        engine::LogCurrentException(log_sender);
        loading_screen_.Hide();
        co_return Leave(exits_.AfterGivingUp());
    }
    loading_screen_.Hide();
    co_await PlayIntro();
    co_await ExplainOverlap();
    ThrowWithStatistics(Trigger::LevelStartedInternal);
    // Requests to restart or stop are heard from here on, when the level is open and its first
    // intro is over.
    subscriptions +=
        bus_.CustomEvent.Subscribe([this](const auto& event, auto&) { HandleCustomEvent(event.event_type); });
    // Replays a return to the game that was noted during the start, which normally opens the pause
    // window. The exchange clears the note, so it counts once.
    if (std::exchange(has_come_back_, false)) HandleApplicationFocusChanged(true);
}

Routine GameWindowScenario::OpenLevel() {
    flow_ = Model<GameWindowScenarioModel>().game_flow_controller;
    level_ = co_await sudoku_game_.CreateSudokuGameLevelController(*flow_);
    // Hidden until PlayIntro has put the board at its start position; otherwise it would be seen
    // at a wrong place while the window opens.
    level_->Board().Hide();
    boosters_ = std::make_shared<LevelBoosters>();
    // Has to come before the window is made, as its buttons read the controllers when they start.
    NewBoosters();
    ListenToLevel();

    co_await AddWindow(WindowType::Game, view_models_.Make(*flow_, level_, boosters_, ads_.BannerIsVisible()));
    // Remembered for blocking, and to tell later whether another window lies over the level.
    window_ = CurrentWindowController();
    TellOthers([this] { ads_.StartBanner(level_->Board()); });
    StartOrRestore();
    Throw(Trigger::SudokuGameStarted);
}

void GameWindowScenario::ListenToLevel() {
    subscriptions += level_->WinLevel.Subscribe([this] { StartRoutine(WinLevel()); });
    subscriptions += level_->LoseLevel.Subscribe([this] { StartRoutine(OfferMoreTime()); });
    subscriptions +=
        level_->WrongCellNumberSet.Subscribe([this](auto&) { Throw(Trigger::SudokuGameWrongCellNumberSet); });
    subscriptions +=
        level_->SelectedCell().ModelChanged.Subscribe(this, &GameWindowScenario::HandleSelectedCellChanged);
}

void GameWindowScenario::StartOrRestore() {
    auto& autosave = flow_->GameProgressController();
    statistics_ = statistics_module_.CreateGameStatisticsController(flow_, level_);
    autosave.WithStatisticsController(statistics_);

    // The save may belong to another level: with a saved index of 12, level 12 is restored and
    // level 13 starts afresh. StartGameWithSavedProgress can still return false, which also leads
    // to a fresh start.
    const bool is_saved =
        autosave.HasProgress() && campaign_.CampaignGameProgressController().SavedLevelIndex() == flow_->LevelIndex();
    const bool is_restored = is_saved && autosave.StartGameWithSavedProgress(*level_);
    if (!is_restored) level_->StartGame(Model<GameWindowScenarioModel>().additional_time);
    // A pause that came before `level_` existed had nothing to act on, so it is repeated now that
    // the game has started.
    if (State() == ScenarioState::Pause) PauseGame();

    boosters_->notifications.Value()->Start();
    // Tracking begins after the saved progress has been read and applied, not before.
    autosave.StartTrackingProgress(level_);
    TellOthers([this] { flow_->StartLevel(); });
    is_restored ? statistics_->Continue() : statistics_->Start();
}

Routine GameWindowScenario::PlayIntro() {
    // Already true on the first start, but not when the intro is played again after a restart.
    is_starting_ = true;
    Block(intro);
    auto& board = level_->Board();
    board.UpdateScrollRectForBanner(ads_.BannerIsVisible().Value());
    board.SetStartPosition();
    // The window has already placed the board. It is shown in this frame, or the screen would flicker.
    board.Show();
    co_await engine::EndOfFrame();
    // A tutorial step that is in progress takes the place of the opening animation.
    if (!tutorial_visuals_.StepInProgress()) co_await board.StartAnimation();
    Unblock(intro);
    is_starting_ = false;
}

Routine GameWindowScenario::ExplainOverlap() {
    constexpr auto name = tutorial::simple::TutorialNamesHelper::GridOverlapTutorialName;
    if (level_->GridOverlapType() == sudoku::shapes::SudokuLevelGridOverlapType::None) co_return;
    if (tutorials_.IsTutorialPassed(name)) co_return;
    // Set before the level is paused: as long as it is true, ResumeGame leaves the level paused.
    is_explaining_ = true;
    level_->Pause();
    // Marked before the window opens, so a window that fails to open is not tried again at the
    // next level.
    tutorials_.SetTutorialPassed(name);
    try {
        co_await AddWindow(WindowType::TutorialOverlap);
    } catch (...) {
        engine::LogCurrentException(log_sender);
        // Cleared first, or ResumeGame would return early and the level would stay paused.
        is_explaining_ = false;
        ResumeGame();
    }
}

Routine GameWindowScenario::CloseExplanation() {
    co_await CloseWindow();
    // Not before the window has closed: if the player left the game meanwhile, the level would stay paused.
    is_explaining_ = false;
    ResumeGame();
}

void GameWindowScenario::RestartLevel() {
    // The order matters for the statistics. The end of the old try is reported while they still
    // describe it; the start of the new one is reported after Restart.
    statistics_->BeforeRestart();
    ThrowWithStatistics(Trigger::LevelEndedInternal);
    // The old controllers are cleared and removed before new ones are made for the same level, so
    // the buttons never follow both.
    ClearBoosters();
    NewBoosters();
    auto& autosave = flow_->GameProgressController();
    autosave.Stop();
    autosave.StartTrackingProgress(level_);

    level_->RestartGame();
    // A request from the bus can restart a level that is already won and blocked by WinLevel.
    // After a loss there is no such block.
    Unblock(victory);
    ResumeGame();
    TellOthers([this] { flow_->StartLevel(); });
    statistics_->Restart();
    ThrowWithStatistics(Trigger::LevelStartedInternal);
    boosters_->notifications.Value()->Start();

    // During an intro the one that is running goes on; a second must not play beside it.
    if (!is_starting_) StartRoutine(PlayIntroAgain());
}

Routine GameWindowScenario::PlayIntroAgain() {
    co_await PlayIntro();
    if (std::exchange(has_come_back_, false)) HandleApplicationFocusChanged(true);
}

// --- pausing ---

void GameWindowScenario::Pause() {
    BaseWindowScenario::Pause();
    // The base class skips a window that is blocked already. But an intro or a booster may unblock it during the pause.
    if (const auto window = CurrentWindowController()) window->Block();
    PauseGame();
}

void GameWindowScenario::PauseGame() {
    // There is no level before OpenLevel has created it, nor after Finish.
    if (!level_) return;
    // The scenario itself is the holder here, so lifting this block leaves those of the intro, a
    // booster or a victory in place.
    level_->BlockGameLevel(this);
    level_->Pause();
    TellOthers([this] { ads_.PauseBanner(); });
}

void GameWindowScenario::ResumeGame() {
    if (!level_) return;
    // RestartLevel can be called from the bus during a pause. The restarted game is then paused
    // again instead of running under the window above it.
    if (State() == ScenarioState::Pause) return PauseGame();
    if (is_explaining_) return;
    level_->UnblockGameLevel(this);
    // A level that is won or lost loses the scenario's block but does not run on.
    if (level_->State() == SudokuGameLevelStateType::InProgress) level_->Resume();
    TellOthers([this] { ads_.ResumeBanner(); });
}

void GameWindowScenario::HandlePauseClicked() {
    Throw(Trigger::PauseButtonClicked);
    // A listener of the event may have ended the scenario, and Finish sets the pointers used below
    // to null.
    if (!IsRunning()) return;
    statistics_->Pause();
    // WarnBeforeClosing measures from here how long the pause window has been open.
    paused_at_ = RealTime();
    const bool may_restart = flow_->GameModeType() == GameModeType::Campaign;
    AddModalScenario(ScenarioType::SettingsGame, SettingsGameWindowScenarioModel{level_, may_restart});
}

void GameWindowScenario::HandleApplicationFocusChanged(bool has_focus) {
    // The countdown itself waits while the player is away.
    if (is_starting_) {
        // The latest change wins: leaving after a return clears the note again.
        has_come_back_ = has_focus;
        return;
    }
    // Leaving pauses the level without a window; the pause window opens at the return.
    if (!has_focus) return PauseGame();

    // A window over the level resumes it when it closes. If the pause window opened now, it would be given that
    // window's result.
    const bool is_covered =
        State() != ScenarioState::Active || IsChangingWindows() || CurrentWindowController() != window_;
    if (is_covered || level_->State() != SudokuGameLevelStateType::InProgress) return;
    // A tutorial step must not be covered by the pause window, so the level simply goes on.
    tutorial_visuals_.StepInProgress() ? ResumeGame() : HandlePauseClicked();
}

// The pause window, which also comes up for a player who returns to the game, says that today's try would be over.
void GameWindowScenario::WarnBeforeClosing(bool& stays_open) {
    const bool loses_try = flow_ && flow_->GameModeType() == GameModeType::DailySudoku && level_ &&
                           level_->State() == SudokuGameLevelStateType::InProgress;
    // In the other modes, or once the level is over, `stays_open` keeps the value that the caller
    // gave it.
    if (!loses_try) return;
    // The click itself may have brought the player back, or be the second half of a double click.
    constexpr float seconds_to_read = 1;
    // With the pause at 10.0, a click at 10.4 keeps the game open, while a click at 11.5 lets it
    // close.
    stays_open = State() == ScenarioState::Pause && RealTime() - paused_at_ < seconds_to_read;
    if (State() != ScenarioState::Active || has_warned_) return;
    stays_open = true;
    // The pause window comes after the intro.
    if (is_starting_) return HandleApplicationFocusChanged(true);
    // One warning per run of the scenario: if the player closes the pause window and clicks again,
    // the game may close. A restart of the level does not reset this.
    has_warned_ = true;
    HandlePauseClicked();
}

void GameWindowScenario::Block(const Holder& holder) {
    // Window and level are blocked together under the same name and have to be unblocked with that
    // name. Both must exist, so this may not be called before the window has opened.
    window_->Block(holder);
    level_->BlockGameLevel(holder);
}

void GameWindowScenario::Unblock(const Holder& holder) {
    window_->Unblock(holder);
    level_->UnblockGameLevel(holder);
}

void GameWindowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    // Another scenario may have paused this one again. The result counts nevertheless.
    if (!IsRunning() || !level_) return;
    // The bubble of a locked booster may have ended during the pause, in which the scenario hears no actions.
    boosters_->locked_booster_view_token.SetValue(BoosterType::None);

    // Has to stand before the check for a won level: the level is still won when its own window
    // reports back, and the check would swallow the answer.
    if (model.IsFrom(ScenarioType::WinLevel)) return AfterWin(model);
    if (level_->State() == SudokuGameLevelStateType::Win) return; // its window comes next
    if (model.IsFrom(ScenarioType::SettingsGame)) return AfterSettings(model);
    if (model.IsFrom(ScenarioType::TimeExpired)) return AfterTimeExpired(model);
    if (model.IsFrom(ScenarioType::LoseLevel)) return AfterLoss(model);
    // What remains are windows such as the shop, after which the level just goes on.
    ResumeGame();
    const auto* const purchase = model.Result<feature_windows::BuyBoosterWindowScenarioResult>();
    // The booster runs right after its purchase, without a second tap. RunBooster asks the till
    // again, as for a tap.
    if (purchase && purchase->bought) StartRoutine(RunBooster(purchase->booster_type));
}

// --- boosters ---

void GameWindowScenario::NewBoosters() {
    const auto controller = sudoku_game_.CreateSudokuGameBoostersController(level_);
    boosters_->controller.SetValue(controller);
    // Built on the same controller that the buttons use, so the two are always made and replaced
    // as a pair.
    boosters_->notifications.SetValue(sudoku_game_.CreateSudokuGameBoosterNotificationsController(level_, controller));
}

void GameWindowScenario::ClearBoosters() {
    // Both are cleared while the models still hold them. Setting the models to null then makes the
    // buttons drop their subscriptions. Either may be missing if the level failed to open.
    if (const auto controller = boosters_->controller.Value()) controller->Clear();
    if (const auto notifications = boosters_->notifications.Value()) notifications->Clear();
    boosters_->notifications.SetValue(nullptr);
    boosters_->controller.SetValue(nullptr);
}

void GameWindowScenario::HandleBoosterButtonClicked(BoosterType type) {
    auto& shown = boosters_->locked_booster_view_token;
    const bool is_unlocked = unlocking_.IsBoosterUnlocked(type);
    // A tap on a locked booster shows its bubble, a second tap hides it, and a tap on another
    // locked one moves the token there. An unlocked booster clears it.
    shown.SetValue(is_unlocked || shown.Value() == type ? BoosterType::None : type);
    if (is_unlocked) StartRoutine(RunBooster(type));
}

Routine GameWindowScenario::RunBooster(BoosterType type) {
    // A copy of the pointer, so the controller outlives the wait below even if a restart replaces
    // it meanwhile.
    const auto controller = boosters_->controller.Value();
    // One booster at a time: a tap during a run is dropped before anything is paid.
    if (controller->IsBoosterRunning().Value()) co_return;
    const bool is_useless = controller->IsBoosterUseless(type);
    // A cell check answers also on a board without numbers, as whoever has just got it tries it there.
    if (is_useless && type != BoosterType::CellCheck) co_return level_->EntryRefused.Raise();
    // A cell check on a board where it is useless gets this far but is free; the till is not
    // asked.
    const bool costs = !is_useless && controller->NeedToPurchaseBooster(type);
    if (costs && (!TryToPurchaseBooster(type) || !IsRunning())) co_return;
    Block(running_booster);
    boosters_->Used.Raise(type);
    try {
        const engine::Task<> run = controller->RunBooster(type);
        // Saved without waiting for the run to end, which may take a while after the booster has
        // been paid for.
        if (flow_) flow_->GameProgressController().Save();
        co_await run;
    } catch (...) {
        engine::LogCurrentException(log_sender);
    }
    // Reached after a failed run too, so an error in a booster does not leave the level blocked.
    Unblock(running_booster);
}

bool GameWindowScenario::TryToPurchaseBooster(BoosterType type) {
    // For AskFirst and TooLittleMoney nothing has been taken, and the caller stops. A purchase in
    // the window that opens for AskFirst returns through Resume, which starts the booster anew.
    const BoosterTill::Payment payment = till_.Pay(type);
    if (payment == BoosterTill::Payment::AskFirst)
        AddModalScenario(ScenarioType::BuyBooster, feature_windows::BuyBoosterWindowScenarioModel{type});
    if (payment == BoosterTill::Payment::TooLittleMoney) OpenShopWindow(till_.CurrencyOf(type));
    return payment == BoosterTill::Payment::Done;
}

void GameWindowScenario::OpenShopWindow(UserProfileItemType currency) {
    AddModalScenario(ScenarioType::Shop, shop::ShopWindowScenarioModel{"BuyBooster", currency});
}

// --- ending ---

Routine GameWindowScenario::WinLevel() {
    Block(victory);
    // A copy, so the values passed on stay the same whatever the listeners do to the level.
    const sudoku::level::SudokuGameLevelResultDataModel result = *level_->Result();
    TellOthers([&] { flow_->CompleteLevel(result.TotalScore(), result.stars_count, result.time_spent); });
    // Comes before the event, which carries the statistics as they are at that moment.
    statistics_->Complete();
    ThrowWithStatistics(Trigger::LevelEndedInternal);
    // A booster that goes on in a continued level may win it after the time is up.
    CompleteModalScenario(ScenarioType::TimeExpired);
    CompleteModalScenario(ScenarioType::LoseLevel);
    co_await engine::Until(
        [this] { return !level_->IsSuccessAnimationInProgress() && State() == ScenarioState::Active; });
    // A restart during the wait has put the level back into play; then there is no victory to
    // show.
    if (level_->State() == SudokuGameLevelStateType::Win)
        AddModalScenario(ScenarioType::WinLevel, WinLevelScenarioModel{level_, flow_});
}

Routine GameWindowScenario::OfferMoreTime() {
    // A booster that was tapped in time may yet win the level.
    co_await engine::Until([this] { return !boosters_->controller.Value()->IsBoosterRunning().Value(); });
    // The level may have been won or restarted during the wait, and then no time is offered.
    if (level_->State() == SudokuGameLevelStateType::Lose)
        AddModalScenario(ScenarioType::TimeExpired, TimerExpiredWindowScenarioModel{level_});
}

void GameWindowScenario::AfterSettings(const ResumeScenarioModel& model) {
    const auto* const result = model.Result<SettingsGameWindowScenarioResult>();
    // A settings window that closes without a result counts as a wish to play on.
    if (result && result->restart) {
        TellOthers([this] { ads_.ShowBeforeRestart(); });
        RestartLevel();
    } else if (result && result->quit) {
        TellOthers([this] { ads_.ShowBeforeExit("level_quit"); });
        ReturnToMainMenu();
    } else {
        ResumeGame();
    }
}

void GameWindowScenario::AfterWin(const ResumeScenarioModel& model) {
    const auto* const result = model.Result<WinLevelResultModel>();
    // Without a result the player goes back as if they had chosen to quit.
    const bool goes_on = result && result->play_next_level;
    TellOthers([&] { ads_.ShowBeforeExit(goes_on ? "level_win_next" : "level_win_quit"); });
    Leave(exits_.After(*flow_, goes_on ? NextLevel::Yes : NextLevel::No));
}

void GameWindowScenario::AfterTimeExpired(const ResumeScenarioModel& model) {
    const auto* const result = model.Result<TimerExpiredWindowScenarioResult>();
    // Declining more time does not leave the level yet: the window of the loss comes next, and its
    // answer goes to AfterLoss.
    if (!result || !result->continue_level)
        return AddModalScenario(ScenarioType::LoseLevel, LoseLevelWindowScenarioModel{level_});
    ResumeGame();
}

void GameWindowScenario::AfterLoss(const ResumeScenarioModel& model) {
    const auto* const result = model.Result<LoseLevelWindowScenarioResult>();
    result && result->restart_level ? RestartLevel() : ReturnToMainMenu();
}

void GameWindowScenario::ReturnToMainMenu() {
    // Statistics first, so that the event reports the level as quit.
    statistics_->Quit();
    ThrowWithStatistics(Trigger::LevelEndedInternal);
    Leave(exits_.AfterGivingUp());
}

void GameWindowScenario::Leave(const Exit& exit) {
    // The first exit wins: once the scenario has ended, later requests to leave are ignored.
    if (!IsRunning()) return;
    // A paused scenario leaves when the one above it ends. Until then the loading screen would hide that one's window.
    if (exit.scenario == ScenarioType::MainMenu && State() != ScenarioState::Pause) loading_screen_.Show();
    CompleteScenario(exit.scenario, exit.model);
}

engine::Task<> GameWindowScenario::Finish() {
    // The checks are needed because a level that failed to open may have set up only some of
    // these. The boosters' controllers are cleared before the level they were made for is
    // destroyed.
    if (flow_) flow_->GameProgressController().Stop();
    TellOthers([this] { ads_.StopBanner(); });
    if (boosters_) ClearBoosters();
    if (statistics_) statistics_->Clear();
    if (level_) level_->Destroy();
    // From here on Pause, Resume and late events find no level and do nothing with it.
    flow_ = nullptr;
    level_ = nullptr;
    boosters_ = nullptr;
    statistics_ = nullptr;
    window_ = nullptr;
    return BaseWindowScenario::Finish();
}

// --- the bus ---

void GameWindowScenario::HandleCustomEvent(Trigger type) {
    if (!IsRunning()) return;
    if (type == Trigger::SudokuGameRestartRequest) RestartLevel();
    // Leaves without reporting a quit to the statistics, unlike ReturnToMainMenu.
    if (type == Trigger::SudokuGameStopRequest) Leave(exits_.After(*flow_, NextLevel::No));
}

void GameWindowScenario::HandleSelectedCellChanged() {
    // The level selects its first cell by itself.
    auto& timer = level_->TimerController();
    // With a total of 300 seconds and 299.5 left, the difference is 0.5 and the change is not
    // reported; with 297 left it is 3 and it is.
    if (timer.Interrupted() || (timer.TotalTime() - timer.TimeToPlay()).TotalSeconds() <= 1) return;

    const std::optional<CellContent> selected = level_->Board().SelectedCell();
    // When nothing is selected, listeners get an index of -1 together with `is_null`.
    const CellContent cell = selected.value_or(CellContent{.index = -1});
    const engine::Dictionary details{
        {"cell", selected ? engine::Value(std::make_shared<CellContent>(cell)) : engine::Value()},
        {"is_null", !selected},
        {"cell_index", cell.index},
        {"is_prefilled", cell.is_prefilled},
        {"is_filled", cell.IsFilled()},
        {"is_draft", cell.is_draft},
        {"numbers", engine::ToValue(cell.numbers)}};
    TellOthers([&] { bus_.ThrowEvent(Trigger::SudokuGameSelectedCellChanged, details); });
}

void GameWindowScenario::Throw(Trigger type) {
    TellOthers([&] { bus_.ThrowEvent(type); });
}

void GameWindowScenario::ThrowWithStatistics(Trigger type) {
    // Sends nothing as long as there are no statistics. They are read at the moment of the call,
    // so callers update them first.
    if (statistics_) TellOthers([&] { bus_.ThrowEvent(type, {{"Data", statistics_->GetGameStatistics()}}); });
}

} // namespace screens::puzzle

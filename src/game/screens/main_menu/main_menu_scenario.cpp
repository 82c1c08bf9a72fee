/*
 * Runs the main menu, from which the player opens other windows and enters levels. OnExecute
 * prepares the map, opens the window, hides the cover and then lets start_up_pass_ work. When a
 * modal window has ended, Resume reads its result and starts a level, returns to the start window
 * or goes on with the pass. The ways into a level meet in Play, where is_leaving_ keeps a second
 * departure from starting.
 */
#include "game/screens/main_menu/main_menu_scenario.h"

#include "engine/base/guarded.h"
#include "engine/input/input.h"
#include "game/screens/api/daily_sudoku.h"
#include "game/screens/api/offer.h"
#include "game/screens/api/settings.h"
#include "game/screens/api/start_game.h"
#include "game/screens/api/start_level.h"
#include "game/shop/api/shop_window.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/controls/finger_guard.h"
#include "library/ui_framework/navigation/navigation_manager.h"

namespace screens::main_menu {

using engine::Routine;
using engine::Task;
using sudoku::campaign::GameModeType;

static constexpr std::string_view log_sender = "screens.MainMenuWindowScenario";
// The daily puzzle can't be lost by time. There is room left for the level's own limit.
static constexpr int endless_seconds = std::numeric_limits<std::int32_t>::max() - 10000;

void MainMenuWindowScenario::InitActionsStorage() {
    using enum UiElementActionType;
    constexpr auto window = WindowType::MainMenu;
    // The type is copied into the handler, because the arguments of this helper are gone when a
    // click comes.
    const auto open = [this](UiElementActionType action, ScenarioType type) {
        AddAction(window, action, [this, type] { AddModalScenario(type); });
    };
    open(MainMenuWindowSettingsButtonClicked, ScenarioType::SettingsMainMenu);
    open(MainMenuWindowLeaderboardsButtonClicked, ScenarioType::SocialFeatures);
    open(MainMenuWindowDailySpinButtonClicked, ScenarioType::DailySpin);
    open(MainMenuWindowLadderedOfferButtonClicked, ScenarioType::LadderedOffer);

    AddAction(window, MainMenuWindowPlayButtonClicked, [this] { StartCampaignLevel(campaign_.MaxLevelIndex()); });
    AddAction(window, MainMenuWindowGameCenterButtonClicked, [this] { social_features_.OpenGameCenterWindow(); });
    AddAction(window, MainMenuWindowDailySudokuButtonClicked,
              [this] { AddModalScenario(DailySudokuScenario(daily_sudoku_)); });
    AddAction(window, MainMenuWindowFacebookButtonClicked, [this] {
        // Set before the window opens, so that the pass already has the flag when Resume runs it
        // again.
        start_up_pass_.is_facebook_gifts_and_invite_showed = true;
        AddModalScenario(ScenarioType::FacebookGiftsAndInvite);
    });
    AddAction(window, HudAddCurrencyClicked, [this](const ICustomObject& item) {
        AddModalScenario(ScenarioType::Shop,
                         shop::ShopWindowScenarioModel{
                             ScenarioToken(), item.GetValue<game_foundation::user_data::UserProfileItemType>()});
    });
    AddAction(window, MainMenuWindowOfferClicked, [this](const ICustomObject& offer_id) {
        AddModalScenario(ScenarioType::Offer,
                         OfferWindowScenarioModel{offer_id.GetValue<std::string>(), ScenarioToken()});
    });
}

// --- coming and going ---

Routine MainMenuWindowScenario::OnExecute() {
    visit_ = Model<MainMenuWindowScenarioModel>();
    co_await ShowMap();
    co_await AddWindow(WindowType::MainMenu, view_models_.Create(subscriptions));
    if (map_) {
        subscriptions += campaign_.LevelChanged.Subscribe([this](const auto&) { map_->Show().Detach(); });
        subscriptions += map_->LevelButtonClicked.Subscribe([this](int level_index) {
            campaign_.SetCurrentLeveIndex(level_index);
            StartCampaignLevel(level_index);
        });
        // The menu may have been paused during the waits above; then the map stays blocked until
        // Resume.
        if (State() != ScenarioState::Pause) map_->Unblock(this);
    }
    cover_.Hide();

    subscriptions += bus_.CustomEvent.Subscribe([this](const auto& event, auto&) { HandleCustomEvent(event); });
    start_up_pass_.BeginVisit();
    // The queue tells its listeners at once that popups can be shown, and their failure must not end the menu.
    engine::Guarded(log_sender, [this] { popups_.AddOpenContext(*this); });
    start_up_pass_.Run(visit_);
    // Whoever follows a link to the running game sees its window at once.
    subscriptions += deep_links_.DeepLinksParsed.Subscribe([this](const auto&) {
        if (State() == ScenarioState::Active && !is_leaving_) start_up_pass_.FollowLink();
        // Done even when the link wasn't followed here: a link to the window that is already on
        // top is dropped, so that it isn't opened a second time later.
        if (const auto* const open = ui_framework::navigation::NavigationManager::Current().CurrentScenario())
            start_up_pass_.DropLinkTo(open->ScenarioToken());
    });
    StartRoutine(WatchForPayments());
}

// The map is blocked before it appears, so that no level can be chosen until the menu window is
// there. A failure is only logged, and the menu opens all the same. If Show is what failed, map_
// is already set and stays in use.
Routine MainMenuWindowScenario::ShowMap() {
    try {
        map_ = co_await maps_.GetOrCreateSagaMapController();
        if (!map_) co_return;
        map_->Block(this);
        co_await map_->Show();
    } catch (...) {
        engine::LogCurrentException(log_sender);
    }
}

// The platform's store starts seconds after the menu has come, and may confirm a payment at any time.
Routine MainMenuWindowScenario::WatchForPayments() {
    auto& world = *engine::scene::World::Current();
    while (true) {
        co_await engine::NextFrame();
        // A finger on the screen, or one lifted too recently, puts the payments off to a later
        // frame, so that no window appears under a tap.
        const bool is_tapping = !world.Part<engine::input::Input>().Touches().empty() ||
                                !world.Part<window_layer::controls::FingerRest>().IsLongEnough();
        if (State() == ScenarioState::Active && !is_leaving_ && !is_tapping) start_up_pass_.HandOutPayments();
    }
}

void MainMenuWindowScenario::Pause() {
    BaseWindowScenario::Pause();
    if (map_) map_->Block(this);
}

void MainMenuWindowScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    // Asked after the base class has resumed, as the state may still be Pause; the map then stays
    // blocked.
    if (map_ && State() != ScenarioState::Pause) map_->Unblock(this);
    // While Play closes the windows over the menu, the menu may be resumed; their results must not
    // start anything more.
    if (is_leaving_) return;

    // Each result that leads away from the menu returns at once. A window that was merely closed
    // matches none of them, and the start-up pass goes on.
    if (const auto* const level = model.Result<StartLevelWindowScenarioResult>(); level && level->start_level)
        return PlayCampaignLevel(level->level_index, level->additional_time);
    if (const auto* const daily = model.Result<DailySudokuStartLevelWindowScenarioResult>();
        daily && daily->launch_level_needed)
        return PlayDailySudokuLevel();
    if (const auto* const settings = model.Result<SettingsMainMenuWindowScenarioResult>();
        settings && settings->is_home)
        return CompleteScenario(ScenarioType::StartGame, StartGameWindowScenarioModel{});
    start_up_pass_.Run(visit_);
}

Task<> MainMenuWindowScenario::Finish() {
    // The exchange empties map_ before Hide, so that a Pause or Resume during the clean-up doesn't
    // touch the map again.
    if (const auto map = std::exchange(map_, nullptr)) map->Hide();
    popups_.RemoveScenarios();
    popups_.RemoveOpenContext(*this);
    // Releases the lock that Play took: Play does so itself only when it fails, not when it leads
    // into a level.
    SetLeaving(false);
    return BaseWindowScenario::Finish();
}

// --- into a level ---

void MainMenuWindowScenario::HandleCustomEvent(const game_foundation::custom_events::CustomEventData& event) {
    if (event.event_type != game_foundation::custom_events::CustomEventTriggerType::SudokuGameStartRequest ||
        !event.params)
        return;
    const engine::Value* const value = event.params->Find("level_index");
    // A request without level_index, or with a value of another type, is ignored. An accepted one
    // skips the start window and brings no additional time.
    if (const auto* const level_index = value ? value->If<std::int32_t>() : nullptr) PlayCampaignLevel(*level_index, 0);
}

void MainMenuWindowScenario::StartCampaignLevel(int level_index) {
    // A click that arrives while another window is open, or after a level was chosen, is dropped.
    if (State() == ScenarioState::Active && !is_leaving_)
        AddModalScenario(ScenarioType::StartLevel, StartLevelWindowScenarioModel{level_index});
}

void MainMenuWindowScenario::PlayCampaignLevel(int level_index, int additional_time) {
    StartRoutine(Play([=, this]() -> Task<GameWindowScenarioModel> {
        // An index outside the list makes at() throw; Play catches that and brings the menu back.
        const std::string& id = campaign_.Levels().at(level_index).id;
        co_return GameWindowScenarioModel{game_flow_.CreateGameFlowController(GameModeType::Campaign, id, level_index),
                                          additional_time};
    }));
}

void MainMenuWindowScenario::PlayDailySudokuLevel() {
    StartRoutine(Play([this]() -> Task<GameWindowScenarioModel> {
        auto& game_flow = game_flow_; // this function may be gone after the wait
        const std::string id = co_await daily_sudoku_.GenerateLevelId();
        co_return GameWindowScenarioModel{game_flow.CreateGameFlowController(GameModeType::DailySudoku, id, 0),
                                          endless_seconds};
    }));
}

// Shared exit into a level; make_level differs between campaign and daily puzzle. It is taken by
// value, so the function lives in this routine's frame while its task is awaited.
Routine MainMenuWindowScenario::Play(MakeLevel make_level) {
    if (is_leaving_) co_return;
    // Set before the first wait, so that a second request in the same frame already finds it.
    SetLeaving(true);
    cover_.Show();
    try {
        // Lets the cover appear before the level is built.
        co_await engine::EndOfFrame();
        // The level is made before any window is closed, so a failure here leaves the open windows
        // as they were.
        const GameWindowScenarioModel level = co_await make_level();
        // A request from the bus may come while windows lie over the menu.
        auto& navigation = ui_framework::navigation::NavigationManager::Current();
        // Takes the windows off from the top, one for each frame: with two of them over the menu,
        // the loop runs twice. The menu must be the current scenario before it completes itself.
        while (navigation.CurrentScenario() != this) {
            navigation.CompleteCurrentScenario(nullptr);
            co_await engine::NextFrame();
        }
        CompleteScenario(ScenarioType::Game, level);
    } catch (...) {
        engine::LogCurrentException(log_sender);
        // Undoes both steps from the start of the routine, so that the player can try again.
        cover_.Hide();
        SetLeaving(false);
    }
}

void MainMenuWindowScenario::SetLeaving(bool is_leaving) {
    // Only a real change touches the lock, so adding and removing stay paired: Finish may pass
    // false although no level was started, and then nothing is removed.
    if (std::exchange(is_leaving_, is_leaving) == is_leaving) return;
    is_leaving ? AddModalScenariosLock(this) : RemoveModalScenariosLock(this);
}

} // namespace screens::main_menu

#include "tests/game/screens/random_play/random_player.h"

#include <fmt/format.h>

#include "engine/device/device.h"
#include "engine/graphics/screen.h"
#include "engine/ui/control.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/random/seeds.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/render/api/render_manager.h"
#include "game/sudoku/api/board.h"
#include "game/sudoku/api/campaign.h"
#include "game/sudoku/board/board.h"
#include "game/tutorial/api/graph_scenarios.h"
#include "game/window_layer/hud/currency_panel.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "tests/game/played_level.h"

namespace screens {

using engine::TimeSpan;
using engine::Vector2;
using engine::input::Input;
using sudoku::campaign::ICampaignGameModeFacade;

RandomPlayer::RandomPlayer(int seed) : seed_(seed), chance_(seed) {
    game_foundation::random::SetSeeds(seed);
    game_.Start();
    Watch();
}

RandomPlayer::~RandomPlayer() { game_foundation::random::SetSeeds({}); }

void RandomPlayer::SkipToLevel(int level_index) {
    game_.Get<ICampaignGameModeFacade>().ResetToLevel(level_index);
    game_.Step(); // a change is saved at the end of its frame
}

void RandomPlayer::Play(float seconds) {
    using Self = RandomPlayer;
    static const std::vector<std::pair<Deed, float>> deeds{
        {&Self::TapOnce, 40},           {&Self::TapRepeatedly, 5},
        {&Self::TapWithTwoFingers, 12}, {&Self::Drag, 5},
        {&Self::HoldMeanwhile, 4},      {&Self::PressBack, 6},
        {&Self::SolveSome, 3},          {&Self::SolveAll, 0.8f},
        {&Self::SolveAllButOne, 0.8f},  {&Self::Think, 1.5f},
        {&Self::RunShortOfTime, 2},     {&Self::ExpectLivingBoard, 2},
        {&Self::GetRich, 0.5f},         {&Self::Leave, 5},
        {&Self::Close, 0.4f},           {&Self::Kill, 0.7f},
        {&Self::LeaveForGood, 0.3f},    {&Self::ChangeNetwork, 0.5f},
        {&Self::FollowLink, 1},         {&Self::MeetTrouble, 6},
        {&Self::Explore, 1.5f},         {&Self::GoShopping, 1.5f},
        {&Self::ExpectTrueBalances, 3}, {&Self::BuyBooster, 2},
        {&Self::LookAtOtherGames, 4}};

    while (seconds_played_ < seconds && !HasFailed()) {
        EXPECT_NO_THROW((this->**chance_.GetRandomItem(deeds))());
        RunFrames(OneIn(2) ? Below(6) : Below(50));
        if (game_.World().IsQuitting() && !HasFailed()) Close();
    }
    if (!HasFailed()) return;
    ADD_FAILURE() << "seed " << seed_ << ", see pictures/random_play.png; the last deeds:\n"
                  << fmt::format("{}", fmt::join(last_deeds_, "\n"));
    game_.SavePicture("random_play");
}

void RandomPlayer::RunFrames(int count) {
    while (count-- > 0) game_.Step();
}

void RandomPlayer::Note(const std::string& deed) {
    const std::string window = game_.Get<window_layer::IOpenWindows>().CurrentWindowToken();
    if (!window.empty()) windows_met_.insert(window);
    last_deeds_.push_back(fmt::format("{:9.2f} s  {:18} {}", seconds_played_, window, deed));
    if (last_deeds_.size() > 25) last_deeds_.pop_front();
}

bool RandomPlayer::HasFailed() {
    // The game's fixture reports these lines when it ends.
    if (std::ranges::any_of(game_.log.Lines(), Mischief::IsUnplannedError)) return true;
    game_.log.Clear();
    return testing::Test::HasFailure();
}

// --- fingers ---

std::vector<RandomPlayer::Target> RandomPlayer::Controls(Reach reach) {
    std::vector<Target> targets;
    for (const auto* const root : game_.World().Roots()) {
        if (!root->IsActive()) continue;
        for (const auto* const control : root->FindAll<engine::ui::Control>()) {
            const auto& object = control->GetObject();
            const Vector2 place = game_.PlaceOf(object);
            const auto* const hit = game_.World().Part<engine::ui::Pointer>().FindGraphic(place);
            if (reach == Reach::Any || (hit && hit->GetObject().FindInParents<engine::ui::Control>() == control))
                targets.push_back({object.name, place});
        }
    }
    return targets;
}

bool RandomPlayer::SeesBehindTheWindows() {
    return game_.Get<render::IGameRenderManager>().LocationCamera().IsActiveAndEnabled();
}

RandomPlayer::Target RandomPlayer::AnyTarget() {
    if (OneIn(BoardTakesTaps(game_) ? 3 : 12)) return AnyCell();
    if (OneIn(4) && SeesBehindTheWindows()) {
        const int next = game_.Get<ICampaignGameModeFacade>().MaxLevelIndex() + 1;
        if (const auto* const level = game_.Find("SagaMap/Level" + engine::ToText(next + 1 - Below(5))))
            return {level->name, game_.PlaceOf(*level)};
    }
    // Now and then also those that are covered or on their way.
    const std::vector<Target> controls = Controls(OneIn(5) ? Reach::Any : Reach::Reachable);
    return controls.empty() || OneIn(12) ? Anywhere() : chance_.GetRandomItem(controls);
}

RandomPlayer::Target RandomPlayer::AnyCell() {
    if (!watch_->Sight() || !SeesBehindTheWindows()) return Anywhere();
    return Cell(Below(LevelOnScreen(game_).Board().CellsCount()));
}

RandomPlayer::Target RandomPlayer::Cell(int index) {
    return {"cell " + engine::ToText(index), PlaceOfCell(game_, index)};
}

RandomPlayer::Target RandomPlayer::Anywhere() {
    const auto& screen = game_.World().Part<engine::graphics::Screen>();
    const Vector2 place{float(Below(screen.Width())), float(Below(screen.Height()))};
    return {fmt::format("{} {}", place.x, place.y), place};
}

void RandomPlayer::Tap(const Target& target) {
    Note("taps " + target.name);
    Input& input = game_.World().Part<Input>();
    input.Press(target.place);
    RunFrames(Below(6));
    input.Release();
    RunFrames(2);
}

void RandomPlayer::TapRepeatedly() {
    const Target target = AnyTarget();
    for (int taps = 2 + Below(5); taps > 0; --taps) Tap(target);
}

void RandomPlayer::TapWithTwoFingers() {
    const Target first = AnyTarget(), second = AnyTarget();
    Note("taps " + first.name + " and " + second.name);
    Input& input = game_.World().Part<Input>();
    input.Press(first.place, 0);
    RunFrames(Below(3));
    input.Press(second.place, 1);
    RunFrames(1 + Below(4));
    const int sooner = Below(2);
    input.Release(sooner);
    RunFrames(Below(2));
    input.Release(1 - sooner);
    RunFrames(2);
}

void RandomPlayer::HoldMeanwhile() {
    constexpr int finger = 2;
    const Target target = AnyTarget();
    Note("holds " + target.name);
    Input& input = game_.World().Part<Input>();
    input.Press(target.place, finger);
    RunFrames(1 + Below(4));
    (this->*chance_.GetRandomItem<Deed>({&RandomPlayer::TapOnce, &RandomPlayer::PressBack, &RandomPlayer::Leave}))();
    RunFrames(Below(60));
    if (OneIn(3)) input.Move(Anywhere().place, finger);
    RunFrames(1);
    Note("lets go");
    OneIn(5) ? input.Cancel(finger) : input.Release(finger);
    RunFrames(2);
}

void RandomPlayer::Drag() {
    const Target from = OneIn(2) ? AnyTarget() : AnyCell(), to = Anywhere();
    Note("drags from " + from.name + " to " + to.name);
    game_.Drag(from.place, to.place, chance_.GetRange(0.03f, 0.5f));
}

void RandomPlayer::PressBack() {
    Note("presses back");
    game_.Playtest::PressBack();
}

void RandomPlayer::Explore() {
    for (int taps = 5 + Below(20); taps > 0 && !game_.World().IsQuitting() && !HasFailed(); --taps) {
        game_.Run(0.4f);
        const std::string window = PlaceInGame();
        std::vector<Target> controls = chance_.GetRandomizedList(Controls(Reach::Reachable));
        controls.push_back({});
        const Target target =
            std::ranges::min(controls, {}, [&](const Target& one) { return explored_[window + one.name]; });
        ++explored_[window + target.name];
        target.name.empty() ? PressBack() : Tap(target);
    }
}

std::string RandomPlayer::PlaceInGame() {
    return game_.Get<window_layer::IOpenWindows>().CurrentWindowToken() +
           (game_.Sees("StandInPanel") ? " under a panel/" : "/");
}

// --- playing well ---

// No lesson has its own plans for it.
bool RandomPlayer::IsBoardFree() {
    return BoardTakesTaps(game_) && !game_.Get<tutorial::graph::ITutorialGraphVisualController>().StepInProgress();
}

// From every screen there is a way to a board.
void RandomPlayer::GetToBoard() {
    std::map<std::string, int> tries;
    for (int step = 0; step < 400 && !game_.World().IsQuitting(); ++step) {
        if (game_.RunUntil([&] { return IsBoardFree(); }, 0.7f) || HasFailed()) return;
        const Target way = MostPromisingWay(tries);
        way.name.empty() ? PressBack() : Tap(way);
    }
    EXPECT_TRUE(game_.World().IsQuitting()) << "the screen is dead";
}

RandomPlayer::Target RandomPlayer::MostPromisingWay(std::map<std::string, int>& tries) {
    const std::string window = PlaceInGame();
    // As a person would: first a button that says "go on", then the back key, then whatever else is there.
    const auto doubt = [&](const Target& way) {
        static const std::set<std::string> words_to_go_on{"Play", "Next", "Continue", "Restart"};
        const int tried = tries[window + way.name];
        return words_to_go_on.contains(way.name) ? 2 * tried : way.name.empty() ? 2 * tried + 3 : 8 * tried + 6;
    };
    std::vector<Target> ways = Controls(Reach::Reachable);
    ways.push_back({});
    // A lesson may wait for a tap on a cell, or anywhere.
    ways.push_back({"the screen", Anywhere().place});
    if (BoardTakesTaps(game_))
        for (const int cell : UnsolvedCells(game_)) ways.push_back(Cell(cell));
    const Target way = std::ranges::min(chance_.GetRandomizedList(ways), {}, doubt);
    ++tries[window + way.name];
    return way;
}

// Long enough for a move.
bool RandomPlayer::CanPlay() {
    return IsBoardFree() && LevelOnScreen(game_).TimerController().TimeToPlay() > TimeSpan::Seconds(4) &&
           !testing::Test::HasFailure();
}

void RandomPlayer::MakeRightMove() {
    const Mischief::Truce truce(*mischief_);
    auto& level = LevelOnScreen(game_);
    const std::vector<int> cells = UnsolvedCells(game_);
    // Wrong numbers stand in the way of right ones. Entering one again takes it out.
    const auto wrong =
        std::ranges::find_if(cells, [&](int cell) { return level.SudokuGameLevelView().Cells()[cell]->HoldsNumber(); });
    const bool takes_out = wrong != cells.end();
    const int cell = takes_out ? *wrong : cells.front();
    const int number = takes_out ? level.Board().Cell(cell).Number() : SolutionOf(game_, cell);
    Note(fmt::format("{} {} in cell {}", takes_out ? "takes out" : "enters", number, cell));

    if (level.IsDraft().Value()) game_.TapOn("Game/Notes");
    const auto before = watch_->Sight();
    if (level.EnterNumbersFirst().Value() && level.SelectedNumber().Value() != number && !takes_out) {
        game_.Run(0.15f);
        game_.TapOn("Game/Tray/" + engine::ToText(number));
    }
    TapCell(game_, cell);
    if (watch_->Sight() == before) {
        game_.Run(0.15f);
        game_.TapOn("Game/Tray/" + engine::ToText(number));
    }
    EXPECT_TRUE(watch_->Sight() != before) << "the board does not take the move";
}

void RandomPlayer::Solve(int cells_left) {
    GetToBoard();
    // With numbers first, taking one out may take several taps.
    for (int moves = 0; moves < 300 && CanPlay() && std::ssize(UnsolvedCells(game_)) > cells_left; ++moves)
        MakeRightMove();
}

void RandomPlayer::SolveSome() {
    if (CanPlay()) Solve(std::max(0, int(UnsolvedCells(game_).size()) - 1 - Below(6)));
}

void RandomPlayer::ExpectLivingBoard() {
    GetToBoard();
    if (!CanPlay()) return;
    EXPECT_TRUE(SeesBehindTheWindows()) << "the board is not drawn";
    Note("looks at the clock");
    const std::string time = game_.TextOf("Game/Timer");
    game_.Run(2.1f);
    if (!CanPlay()) return;
    EXPECT_NE(game_.TextOf("Game/Timer"), time) << "the clock stands still";
    MakeRightMove();
}

// --- money ---

void RandomPlayer::TapOneOf(const std::set<std::string>& names) {
    std::vector<Target> controls = Controls(Reach::Reachable);
    std::erase_if(controls, [&](const Target& control) { return !names.contains(control.name); });
    if (!controls.empty()) Tap(chance_.GetRandomItem(controls));
    game_.Run(chance_.GetRange(0.1f, 1.5f));
}

void RandomPlayer::BuyBooster() {
    if (!CanPlay()) return;
    using namespace economy::boosters;
    const BoosterType booster = BoosterUtils::AllBoosterTypes[Below(BoosterUtils::AllBoosterTypes.size())];
    Note("has run out of " + engine::ToText(booster));
    {
        const Mischief::Truce truce(*mischief_);
        game_.Get<IBoostersUnlockModuleFacade>().UnlockBooster(booster);
        game_.Get<IBoosterStorageFacade>().Reset(booster, {});
    }
    TapOneOf({engine::ToText(booster)});
    TapOneOf({"BuyForCoins", "BuyForGems"});
}

void RandomPlayer::LookAtOtherGames() {
    if (!game_.Sees("MainMenu")) return;
    TapOneOf({"Settings"});
    TapOneOf({"GamesTab"});
    if (game_.Sees("SettingsMainMenu/Games")) windows_met_.insert("MoreGames");
    // On a card, and then on the store's page.
    for (int taps = Below(4); taps > 0; --taps) TapOneOf({"Install", "Open"});
}

void RandomPlayer::GoShopping() {
    // The panels of coins and gems lead into the shop, and two of its categories have their names.
    TapOneOf({"Coins", "Gems"});
    for (int turns = 1 + Below(4); turns > 0 && game_.Sees("Shop") && !HasFailed(); --turns) {
        TapOneOf({"Offers", "Chests", "Boosters", "Coins", "Gems"});
        // In the shop, on the store's panel, and over the rewards.
        for (int taps = 0; taps < 3; ++taps) TapOneOf({"Buy", "Shade"});
    }
}

void RandomPlayer::ExpectTrueBalances() {
    using window_layer::hud::CurrencyPanelView;
    const auto first_wrong = [this]() -> std::string {
        // A window that shows a gift lets the counters behind it wait until it closes.
        const auto* const window = game_.Find(game_.Get<window_layer::IOpenWindows>().CurrentWindowToken());
        if (!window) return "";
        for (const CurrencyPanelView* const panel : window->FindAll<CurrencyPanelView>())
            if (const auto& model = panel->SharedViewModel();
                model && panel->amount_label->Content() != engine::ToText(model->user_profile_item.Value()))
                return window->name + "/" + panel->GetObject().name + " shows " + panel->amount_label->Content();
        return "";
    };
    if (!game_.HasStarted() || game_.World().IsQuitting()) return;
    Note("counts his money");
    // Long enough for whatever flies to arrive.
    EXPECT_TRUE(game_.RunUntil([&] { return first_wrong().empty() || game_.Sees("StandInPanel"); }, 6))
        << first_wrong();
}

// --- circumstances ---

void RandomPlayer::Think() {
    Note("thinks");
    game_.Run(OneIn(2) ? 11 : chance_.GetRange(1.f, 10.f));
}

// So that the end of the time meets whatever comes next.
void RandomPlayer::RunShortOfTime() {
    if (!CanPlay()) return;
    Note("runs short of time");
    LevelOnScreen(game_).TimerController().Restart(TimeSpan::Seconds(1 + Below(2)));
    RunFrames(Below(64));
}

void RandomPlayer::GetRich() {
    using namespace economy::boosters;
    const int amount = chance_.GetRandomItem<int>({0, 45, 5000});
    Note(fmt::format("has {} coins and gems", amount));
    for (auto* const currency : game_.Get<game_foundation::user_data::IUserProfileDataProvider>().GetAllItems())
        currency->SetValue(amount, {});
    const BoosterType booster = BoosterUtils::AllBoosterTypes[Below(BoosterUtils::AllBoosterTypes.size())];
    auto& unlocking = game_.Get<IBoostersUnlockModuleFacade>();
    if (!unlocking.IsBoosterUnlocked(booster)) return unlocking.UnlockBooster(booster);
    auto& storage = game_.Get<IBoosterStorageFacade>();
    if (!storage.DoNotAskBeforeBuyBooster(booster)) storage.ChangeDoNotAskBeforeBuyBooster(booster);
}

void RandomPlayer::ChangeNetwork() {
    using enum engine::device::Reachability;
    const auto network = chance_.GetRandomItem(std::vector{None, CarrierNetwork, LocalNetwork});
    Note("has the network " + engine::ToText(network));
    engine::device::SetReachability(network);
}

// Brings the stand-ins' panel up, over whatever is going on.
void RandomPlayer::FollowLink() {
    Note("follows a link");
    engine::device::OpenAddress("https://www.numbergrove.invalid/");
    RunFrames(2);
}

void RandomPlayer::MeetTrouble() { Note("will meet " + mischief_->Plan()); }

void RandomPlayer::Leave() {
    if (game_.World().IsQuitting()) return;
    if (OneIn(3)) {
        Note("turns to another window");
        game_.Program().SetFocus(false);
        RunFrames(Below(100));
        return game_.Program().SetFocus(true);
    }
    const int seconds = chance_.GetRandomItem<int>({1, 20, 600, 100'000});
    Note(fmt::format("leaves for {} s", seconds));
    watch_->ExpectSaved();
    game_.LeaveFor(TimeSpan::Seconds(seconds));
}

void RandomPlayer::Close() {
    Note("closes the program");
    watch_->ExpectSaved();
    game_.Program().Close();
    StartAgain();
}

void RandomPlayer::Kill() {
    // Until all moves are due to be saved.
    if (OneIn(2)) Think();
    Note("kills the program");
    StartAgain();
}

void RandomPlayer::LeaveForGood() {
    Note("leaves, and the phone ends the program");
    watch_->ExpectSaved();
    game_.Program().SetPaused(true);
    StartAgain();
}

// --- the next run of the program ---

void RandomPlayer::StartAgain() {
    const OwedLevel owed = watch_->Owed();
    const int reached = game_.Get<ICampaignGameModeFacade>().MaxLevelIndex();
    StartProgram();
    // Ends that come before the level is back must not cost it either.
    while (OneIn(4)) {
        if (OneIn(2)) game_.RunUntil([&] { return game_.Sees("StartGame"); });
        if (const auto* const button = game_.Find("StartGame/Continue")) game_.Hold(game_.PlaceOf(*button), 0);
        RunFrames(Below(20));
        if (OneIn(2)) game_.Program().Close();
        StartProgram();
    }
    game_.RunUntil([&] { return game_.Sees("StartGame"); });
    if (!owed.sights.empty()) ASSERT_TRUE(game_.Sees("StartGame/Continue")) << "the level is lost";
    if (game_.Sees("StartGame/Continue") && !OneIn(8)) TakeUpLevel(owed);
    game_.RunUntil([&] { return game_.HasStarted(); });
    EXPECT_EQ(game_.Get<ICampaignGameModeFacade>().MaxLevelIndex(), reached) << "won levels are lost";
}

void RandomPlayer::StartProgram() {
    listening_.EndAll();
    watch_.reset();
    mischief_.reset();
    game_.Start(PlayedGame::StartUp::Watch);
    Watch();
    Note("starts the program");
}

void RandomPlayer::Watch() {
    watch_.emplace(game_);
    mischief_.emplace(game_, chance_);
    listening_ +=
        game_.World().On(engine::scene::Phase::Present).Subscribe([this](const auto&) { seconds_played_ += 1 / 64.; });
    listening_ += game_.Get<ICampaignGameModeFacade>().LevelCompleted.Subscribe([this](const auto&) { ++levels_won_; });
}

void RandomPlayer::TakeUpLevel(const OwedLevel& owed) {
    Note("takes up the level");
    game_.TapOn("StartGame/Continue");
    ASSERT_TRUE(game_.RunUntil([&] { return watch_->Sight().has_value(); }, 20)) << "the level does not open";
    watch_->ExpectSaved();
    if (owed.sights.empty()) return;
    ++levels_taken_up_;
    EXPECT_EQ(watch_->Sight()->level_index, owed.sights.back().level_index);
    EXPECT_TRUE(owed.was_booster_at_work || std::ranges::count(owed.sights, *watch_->Sight()) > 0)
        << "moves are lost; it was\n"
        << owed.sights.back().cells << "\nand is\n"
        << watch_->Sight()->cells;
    EXPECT_GT(LevelOnScreen(game_).TimerController().TimeToPlay().TotalSeconds(), owed.time_left.TotalSeconds() - 3)
        << "time is lost";
}

} // namespace screens

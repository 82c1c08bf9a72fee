// Plays random games with every kind of move, on a level and on a simple model of the board, and compares the two.
#include <gmock/gmock.h>

#include <numeric>

#include "tests/game/sudoku/level/bare_level.h"

namespace sudoku::level {
namespace {

using Random = game_foundation::random::RandomProvider;

// Both note lists survive under a placed number, so the cell's own notes reappear when that number
// is taken back. `entered` is what the player noted, and `notes` is the part of it that no
// neighbour's number has driven out.
struct ModelCell {
    int target = 0;
    bool is_given = false;
    int number = 0; // 0 while the cell shows notes
    bool shows_notes = false;
    std::vector<int> notes;
    std::vector<int> entered; // notes that return when no number contradicts them any more
    bool is_hinted = false;

    bool IsOpen() const { return shows_notes || number == 0; }
    bool operator==(const ModelCell&) const = default;
};

bool Has(const std::vector<int>& notes, int number) { return std::ranges::count(notes, number) > 0; }

// Applies the rules directly to `cells`. A successful entry or reveal first copies the whole board
// into `history`, so Undo copies the last board back and needs no inverse for each kind of move.
struct Model {
    explicit Model(const board::SudokuGameLevelView& board)
        : shape(shapes::ShapeOf(board.GridType(), board.GridOverlapType())) {
        for (const auto* cell : board.Cells())
            cells.push_back({cell->TargetNumber(), cell->IsPrefilled(), cell->Number()});
    }

    // Compares with the numbers on the board, not with the targets, so a wrong number blocks its
    // neighbours just as a right one does.
    bool Conflicts(int cell, int number) const {
        for (const int group : shape.cells[cell].groups)
            for (const int other : shape.groups[group])
                if (other != cell && cells[other].number == number) return true;
        return false;
    }
    // A cell adds one if it should hold the number and takes one off if it does hold it. With nine
    // 4s in the solution and seven on the board, in right or wrong places, 2 are left.
    int Left(int number) const {
        int left = 0;
        for (const ModelCell& cell : cells) left += (cell.target == number) - (cell.number == number);
        return left;
    }
    // Checks the groups and not the targets. In a group of nine, a repeated 5 leaves fewer than
    // nine values in the set, and an empty cell puts a 0 into it.
    bool IsSolved() const {
        return std::ranges::all_of(shape.groups, [&](const auto& group) {
            std::set<int> numbers;
            for (const int cell : group) numbers.insert(cells[cell].number);
            return numbers.size() == group.size() && !numbers.contains(0);
        });
    }

    // Neighbours lose the number from `notes` but keep it in `entered`, from which Take brings it
    // back.
    void Place(int cell, int number, bool is_hinted) {
        cells[cell].shows_notes = false;
        cells[cell].number = number;
        cells[cell].is_hinted = is_hinted;
        if (!removes_notes) return;
        for (const int group : shape.cells[cell].groups)
            for (const int other : shape.groups[group])
                if (cells[other].shows_notes) std::erase(cells[other].notes, number);
    }
    void Take(int cell) {
        // The number must go first, or Conflicts would still find it here and the neighbours'
        // notes would stay hidden.
        const int number = std::exchange(cells[cell].number, 0);
        for (const int group : shape.cells[cell].groups)
            for (const int other : shape.groups[group]) {
                ModelCell& near = cells[other];
                if (!near.shows_notes || !Has(near.entered, number)) continue;
                if (removes_notes && Conflicts(other, number)) continue;
                // Rebuilds the list in the order of entry instead of appending. With 3, 5, 7
                // entered and 3, 7 on show, taking a 5 away gives 3, 5, 7. A neighbour that shares
                // two groups with the cell is handled twice, with the same result.
                std::vector<int> notes;
                for (const int note : near.entered)
                    if (note == number || Has(near.notes, note)) notes.push_back(note);
                near.notes = notes;
                near.is_hinted = false;
            }
    }

    // Plays a tap on a number. Tapping the number that is already there removes it, a note is
    // switched on or off, and a different number replaces the old one. Ignored and refused taps
    // return early, so they leave nothing to undo.
    void Enter(int index, int number, bool is_note) {
        const auto before = cells;
        ModelCell& cell = cells[index];
        const int old = cell.number;
        const auto remove_note = [&] {
            std::erase(cell.notes, number);
            std::erase(cell.entered, number);
        };
        if (old == number) {
            Take(index);
            // This is decided before the tapped note is removed, so a cell that loses its last
            // note still counts as showing notes, with an empty list.
            cell.shows_notes = !cell.notes.empty();
            if (cell.shows_notes && is_note) remove_note();
        } else if (is_note && old > 0) {
            return;
        } else if (is_note && cell.shows_notes && Has(cell.notes, number)) {
            remove_note();
        } else {
            // Gives the old number back to the neighbours' notes, which Place alone would not do
            // when it overwrites the number.
            if (old > 0) Take(index);
            // A conflicting number is refused in either setting, a conflicting note only while
            // notes are removed automatically. With the removal off, a 5 may be noted beside a 5.
            const bool is_refused = Conflicts(index, number) && !(is_note && !removes_notes);
            if (is_refused) {
                if (old > 0) Place(index, old, false);
                return;
            }
            if (is_note) {
                cell.shows_notes = true;
                cell.is_hinted = false;
                // Notes kept from under an earlier number may still be in one list or both, so
                // each list is checked separately against duplicates.
                if (!Has(cell.notes, number)) cell.notes.push_back(number);
                if (!Has(cell.entered, number)) cell.entered.push_back(number);
            } else {
                Place(index, number, false);
            }
        }
        history.push_back(before);
    }

    // Reveals a cell of the model. The level may choose any possible cell: `revealed` lists its choices, the next one
    // first.
    void Reveal(const std::vector<int>& area, std::deque<int>& revealed) {
        // Copied before the whole move, so that taking a wrong number away and revealing the right
        // cell are undone in one step.
        const auto before = cells;
        const auto can_be_revealed = [&](int index) {
            const ModelCell& cell = cells[index];
            return cell.IsOpen() && Left(cell.target) > 0 && !Conflicts(index, cell.target);
        };
        const auto take_next = [&] {
            ASSERT_FALSE(revealed.empty());
            Place(revealed.front(), cells[revealed.front()].target, true);
            revealed.pop_front();
            history.push_back(before);
        };
        if (std::ranges::any_of(area, can_be_revealed)) {
            ASSERT_FALSE(revealed.empty());
            ASSERT_TRUE(Has(area, revealed.front()) && can_be_revealed(revealed.front()));
            return take_next();
        }
        // With nothing to reveal directly, the first wrong number of the area moves to where it
        // belongs. If a 4 stands where a 7 should be, the 4 is taken away and the first empty cell
        // with target 4 receives it. Cells with notes do not qualify here, and the level has no
        // free choice.
        const auto wrong = std::ranges::find_if(area, [&](int index) {
            const ModelCell& cell = cells[index];
            return !cell.IsOpen() && cell.number != cell.target;
        });
        if (wrong == area.end()) return;
        const int number = cells[*wrong].number;
        Take(*wrong);
        const auto right = std::ranges::find_if(area, [&](int index) {
            const ModelCell& cell = cells[index];
            return cell.number == 0 && !cell.shows_notes && cell.target == number && !Conflicts(index, number);
        });
        if (right == area.end()) return;
        ASSERT_FALSE(revealed.empty());
        ASSERT_EQ(revealed.front(), *right);
        take_next();
    }

    // Switching on hides the notes that conflict, and switching off shows all that were entered.
    // The setting is not in the history, so Undo leaves it as it is.
    void SetRemovesNotes(bool is_on) {
        if (std::exchange(removes_notes, is_on) == is_on) return;
        for (std::size_t i = 0; i < cells.size(); ++i) {
            ModelCell& cell = cells[i];
            if (!cell.shows_notes) continue;
            if (is_on) {
                std::erase_if(cell.notes, [&](int note) { return Conflicts(int(i), note); });
            } else {
                cell.notes = cell.entered;
                if (!cell.notes.empty()) cell.is_hinted = false;
            }
        }
    }
    bool Undo() {
        if (history.empty()) return false;
        cells = history.back();
        history.pop_back();
        return true;
    }

    const shapes::BoardShape& shape;
    std::vector<ModelCell> cells;
    std::vector<std::vector<ModelCell>> history;
    bool removes_notes = true;
};

// Plays one level and its model side by side. The seed feeds both the choice of moves and the
// level's own random numbers, so a failing game can be repeated.
class RandomGame {
public:
    RandomGame(Game& game, const shapes::BoardShape& shape, int seed) : game_(game), shape_(shape), random_(seed) {
        // The games share one module, and an earlier game may have left the setting off, while a
        // new model starts with it on.
        game_.module.ChangeAutoRemoveNotesState(true);
        NewLevel();
        level_->SudokuGameLevelView().random.Initialize(seed);
        level_->StartGame(0);
        model_ = std::make_unique<Model>(level_->SudokuGameLevelView());
    }
    ~RandomGame() {
        boosters_->Clear();
        level_->Destroy();
        level_->SudokuGameLevelView().GetObject().Destroy();
    }

    void Play(int moves) {
        for (int move = 0; move < moves && wins_ == 0; ++move) {
            const std::string what = Move();
            played_ += what + "\n";
            Compare();
            if (testing::Test::HasFailure()) {
                ADD_FAILURE() << "after\n" << played_;
                return;
            }
        }
    }
    int Wins() const { return wins_; }

private:
    void NewLevel() {
        level_ = game_.NewLevel(shape_.grid_type, shape_.overlap_type);
        boosters_ = game_.module.CreateSudokuGameBoostersController(level_);
        // Restore comes through here too. The old subscriptions end first, so the replaced level
        // can no longer add wins or reveals.
        listeners_.EndAll();
        listeners_ += level_->WinLevel.Subscribe([this] { ++wins_; });
        listeners_ += level_->GridChanged.Subscribe([this](const GridChangedEventArgs& change) {
            if (change.event_type == GridChangedEventType::CellSet && change.cell_view->IsHinted())
                revealed_.push_back(change.cell_view->Index());
        });
    }

    std::string Move() {
        // Of 100 moves about 70 are taps on a cell, 10 undo, 5 switch the notes mode, 3 the
        // colours and 3 the removal of notes, 1 saves and restores, and 8 run a booster.
        const int kind = random_.GetRange(0, 100);
        if (kind < 70) {
            const int cell = random_.GetRange(0, int(model_->cells.size()));
            const ModelCell& known = model_->cells[cell];
            if (known.is_given) return "a tap on a given cell";
            // Outside notes mode about two taps in three enter the right number, which moves the
            // game towards a win.
            const bool knows = random_.GetRange(0, 3) > 0 && !level_->IsDraft().Value();
            const int number = knows ? known.target : random_.GetRange(1, shape_.group_size + 1);
            const bool is_note = level_->IsDraft().Value();
            model_->Enter(cell, number, is_note);
            Enter(*level_, cell, number);
            return (is_note ? "note " : "number ") + std::to_string(number) + " in " + std::to_string(cell);
        }
        if (kind < 80) {
            EXPECT_EQ(level_->UndoPreviousAction().Result(), model_->Undo());
            return "undo";
        }
        if (kind < 85) {
            level_->ChangeDraftMode();
            return "notes mode";
        }
        if (kind < 88) {
            level_->ChangeColoredCellsState();
            return "colours";
        }
        if (kind < 91) {
            const bool is_on = !level_->AutoRemoveNotes().Value();
            level_->ChangeAutoRemoveNotesState(is_on);
            model_->SetRemovesNotes(is_on);
            return "removal of notes";
        }
        if (kind < 92) {
            Restore();
            return "save and restore";
        }
        const BoosterType booster =
            random_.GetRandomItem(std::vector{BoosterType::Hint, BoosterType::MagicLamp, BoosterType::QuickPick,
                                              BoosterType::CellCheck, BoosterType::MagicEye, BoosterType::MagicEye});
        // Cells from earlier moves must not pass for this booster's choices. The level runs first,
        // because the model follows the cells it reveals.
        revealed_.clear();
        EXPECT_TRUE(boosters_->RunBooster(booster).IsDone());
        std::vector<int> all(model_->cells.size());
        std::iota(all.begin(), all.end(), 0);
        // The remaining boosters have no counterpart in the model, so Compare demands that they
        // leave numbers and notes unchanged.
        if (booster == BoosterType::Hint) model_->Reveal(all, revealed_);
        if (booster == BoosterType::MagicLamp)
            for (const auto& box : shape_.boxes) model_->Reveal(box, revealed_);
        return engine::ToText(booster);
    }

    // Replaces the level with one loaded from its save but keeps the model, so the next Compare
    // finds whatever the save lost. Both texts must be read before the old level is destroyed.
    void Restore() {
        const std::string record = level_->Serialize(), commands = level_->CommandsExecutor().Serialize();
        const bool is_draft = level_->IsDraft().Value();
        boosters_->Clear();
        level_->Destroy();
        level_->SudokuGameLevelView().GetObject().Destroy();
        NewLevel();
        ASSERT_TRUE(level_->StartGameFromSave(record));
        level_->CommandsExecutor().LoadCommandsData(commands);
        EXPECT_EQ(level_->CommandsExecutor().Serialize(), commands);
        if (is_draft) level_->ChangeDraftMode();
    }

    void Compare() const {
        const bool is_lit = boosters_->TryGetBoosterController(BoosterType::MagicEye)->IsActive().Value();
        for (std::size_t i = 0; i < model_->cells.size(); ++i) {
            const auto& cell = Cell(*level_, int(i));
            const ModelCell& known = model_->cells[i];
            const std::vector<int> shown(cell.Numbers().begin(), cell.Numbers().end());
            // The order of the notes counts as well. A cell without notes must show exactly one
            // number, which is 0 when it is empty.
            ASSERT_EQ(shown, known.shows_notes ? known.notes : std::vector{known.number}) << "cell " << i;
            ASSERT_EQ(cell.IsDraft(), known.shows_notes) << "cell " << i;
            ASSERT_EQ(cell.IsHinted(), known.is_hinted) << "cell " << i;
            ASSERT_EQ(cell.IsColored(), level_->ColoredCells().Value());
            if (!is_lit) ASSERT_FALSE(cell.IsMuted() || cell.IsHighlighted()) << "cell " << i;
        }
        for (int number = 1; number <= shape_.group_size; ++number)
            ASSERT_EQ(level_->GetNumbersLeftCount(number), model_->Left(number)) << number;
        ASSERT_EQ(level_->CommandsExecutor().HasCommands(), !model_->history.empty());
        ASSERT_EQ(wins_ > 0, model_->IsSolved());
    }

    Game& game_;
    const shapes::BoardShape& shape_;
    Random random_;
    std::shared_ptr<SudokuGameLevelController> level_;
    std::shared_ptr<boosters::ISudokuGameBoostersController> boosters_;
    std::unique_ptr<Model> model_;
    std::deque<int> revealed_;
    int wins_ = 0;
    engine::Subscriptions listeners_;
    std::string played_;
};

TEST(RandomGames, MatchASimpleModelOfTheBoard) {
    engine::LogCapture log;
    Game game;
    int wins = 0;
    for (const shapes::BoardShape& shape : shapes::AllShapes())
        for (int seed = 0; seed < 20; ++seed) {
            RandomGame random_game(game, shape, seed);
            random_game.Play(150);
            wins += random_game.Wins();
            if (HasFailure()) {
                for (const engine::LogLine& line : log.Lines()) ADD_FAILURE() << line.text;
                FAIL() << shape.cells.size() << " cells, seed " << seed;
            }
        }
    // Without a win, the check for solved boards would have met unfinished ones alone.
    EXPECT_GT(wins, 0);
    EXPECT_EQ(log.Lines().size(), 0u);
}

} // namespace
} // namespace sudoku::level

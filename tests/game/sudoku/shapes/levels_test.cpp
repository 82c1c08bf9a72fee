// Checks the puzzles and levels in the content folder. It reads the files line by line, as the level tool writes them.
#include <gtest/gtest.h>

#include <fstream>

#include "game/sudoku/shapes/layout_text.h"
#include "game/sudoku/shapes/solver.h"

using namespace sudoku::shapes;

namespace {

// The value after "name: "; empty when the text has none.
std::string Field(const std::string& text, const std::string& name) {
    // The first match counts, even at the end of a longer name, so the text passed in should hold
    // just the one record that is meant.
    const size_t place = text.find(name + ": ");
    if (place == text.npos) return {};
    // Skips an opening quote. The value then runs to the next comma, quote, brace or line end, and
    // blanks at its end are cut off.
    const size_t begin = text.find_first_not_of('"', place + name.size() + 2);
    const std::string value = text.substr(begin, text.find_first_of(",\"}\n", begin) - begin);
    return value.substr(0, value.find_last_not_of(' ') + 1);
}

std::string ReadContent(const std::string& path) {
    std::ifstream file(SOURCE_FOLDER + "/content/" + path);
    EXPECT_TRUE(file) << path;
    return {std::istreambuf_iterator<char>(file), {}};
}

// Splits the text into pieces that begin with the given words.
std::vector<std::string> Split(const std::string& text, const std::string& beginning) {
    std::vector<std::string> pieces;
    // Text before the first match is dropped. For the last piece `end` is npos, and substr cuts
    // the huge length down to what is left.
    for (size_t begin = text.find(beginning), end; begin != text.npos; begin = end) {
        end = text.find(beginning, begin + 1);
        pieces.push_back(text.substr(begin, end - begin));
    }
    return pieces;
}

const BoardShape& ShapeIn(const std::string& text) {
    const std::string overlap = Field(text, "overlap_type");
    // Takes the numbers out of the names: "Grid10" gives 10, and the character at index 7 of
    // "Overlap2Grids" gives 2. A missing field throws.
    return ShapeOf(static_cast<SudokuLevelGridType>(std::stoi(Field(text, "grid_type").substr(4))),
                   static_cast<SudokuLevelGridOverlapType>(overlap == "None" ? 0 : overlap.at(7) - '0'));
}

// Maps each type's name to the raw text of its whole entry, from which the tests take the fields
// and layouts they need.
std::map<std::string, std::string> LevelTypes() {
    std::map<std::string, std::string> types;
    for (const std::string& type :
         Split(ReadContent("resources/Configs/Game/SudokuPrefilledLevelsConfig.yaml"), "  - level_type: "))
        types[Field(type, "level_type")] = type;
    return types;
}

} // namespace

TEST(PackagedLevels, EveryLayoutHasOneSolutionAndComesOnce) {
    // Shared by all types, so a puzzle that comes again under another type is found too.
    std::set<Numbers> puzzles;
    for (const auto& [name, type] : LevelTypes()) {
        SCOPED_TRACE(name);
        const BoardShape& shape = ShapeIn(type);
        const std::vector<std::string> layouts = Split(type, "{ layout_raw_data: ");
        // These two types must hold exactly one layout, the others at least 30.
        const bool has_lesson = name == "4 starter 1" || name == "6 hard 1";
        if (has_lesson)
            EXPECT_EQ(layouts.size(), 1u);
        else
            EXPECT_GE(layouts.size(), 30u);
        for (const std::string& layout : layouts) {
            Numbers givens, solution;
            for (const auto& cell : SudokuPuzzleHelper::GenerateSudokuGamePrefilledNumbersDataModel(
                     shape.grid_type, shape.overlap_type, Field(layout, "layout_raw_data"))) {
                // An open cell becomes 0 in the givens, while the solution keeps the number of
                // every cell.
                givens.push_back(cell.is_prefilled ? cell.number : 0);
                solution.push_back(cell.number);
            }
            ASSERT_EQ(solution.size(), shape.cells.size()) << layout;
            // A full board has one solution only if it keeps the rules. As the givens are part of
            // it and have one solution too, that solution must be this one.
            EXPECT_EQ(CountSolutions(shape, solution), 1) << layout;
            EXPECT_EQ(CountSolutions(shape, givens), 1) << layout;
            EXPECT_NE(givens, solution) << layout;
            EXPECT_TRUE(puzzles.insert(givens).second) << layout;
        }
    }
}

TEST(PackagedLevels, CampaignIsComplete) {
    const auto types = LevelTypes();
    // The added line break lets the search for a break, the id and a colon find the first record
    // as well.
    const std::string records = "\n" + ReadContent("levels/campaign.assets.yaml");
    const std::string list = ReadContent("resources/Configs/Game/GameLevelsConfig.yaml");
    std::set<std::string> ids, pools;
    std::vector<int> time_limits;
    std::vector<const BoardShape*> shapes;
    for (const std::string& entry : Split(ReadContent("configs/campaign_config.json"), "\"id\": ")) {
        // Each piece starts with six characters up to the blank, then a quote, so the id begins at
        // 7 and ends before the next quote.
        const std::string id = entry.substr(7, entry.find('"', 7) - 7);
        EXPECT_TRUE(ids.insert(id).second) << id;
        EXPECT_NE(list.find("{ level_id: " + id + ", level_config_reference: levels/campaign/" + id + " }"), list.npos);
        const size_t record = records.find("\n" + id + ": ");
        ASSERT_NE(record, records.npos) << id;
        // A record ends at its first closing brace, so it can't hold braces inside.
        const std::string level = records.substr(record, records.find('}', record) - record + 1);
        ASSERT_TRUE(types.contains(Field(level, "pt_level_type"))) << level;
        // Compares addresses: the level and its type must lead to the very same shape object.
        EXPECT_EQ(&ShapeIn(level), &ShapeIn(types.at(Field(level, "pt_level_type")))) << level;
        EXPECT_TRUE(pools.insert(Field(level, "pt_level_type")).second) << "no two levels share puzzles: " << level;
        EXPECT_NE(Field(level, "pt_level_id"), "") << level;
        time_limits.push_back(std::stoi(Field(level, "max_time")));
        shapes.push_back(&ShapeIn(level));
        // The daily puzzle borrows short levels again and again, but never one of the first twenty.
        if (time_limits.size() > 20 && time_limits.back() <= 600)
            EXPECT_GE(Split(types.at(Field(level, "pt_level_type")), "{ layout_raw_data: ").size(), 100u) << level;
    }
    ASSERT_EQ(ids.size(), 300u);

    // Levels 5 and 6 are the first pair that must differ in shape; the earlier ones may repeat.
    for (int index = 5; index < 300; ++index)
        EXPECT_NE(shapes[index], shapes[index - 1]) << "before level " << index + 1;
    // Every tenth level must have about the longest limit of its ten: 600 seconds there allow up
    // to 630 in the nine before. The steps of ten meet the end exactly because there are 300
    // levels.
    for (auto ten = time_limits.begin(); ten != time_limits.end(); ten += 10)
        EXPECT_GE(ten[9] * 1.05, *std::max_element(ten, ten + 9)) << "level " << ten - time_limits.begin() + 10;

    // The daily puzzle needs a level of ten minutes at most. It looks for one among ten neighbouring levels anywhere in
    // the campaign.
    const int count = static_cast<int>(time_limits.size());
    // The window shrinks at both ends of the campaign: target 0 sees indexes 0 to 4, target 100
    // sees 95 to 104. Two short levels are asked for in each, one more than needed.
    for (int target = 0; target < count; ++target) {
        const auto begin = time_limits.begin() + std::max(0, target - 5);
        const auto end = time_limits.begin() + std::min(count, target + 5);
        EXPECT_GE(std::count_if(begin, end, [](int limit) { return limit <= 600; }), 2) << "near level " << target;
    }
}

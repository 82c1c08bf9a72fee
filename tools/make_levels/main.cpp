// Makes the puzzles and the campaign, writes them into the content folder and prints what players meet there. The same
// program writes the same files.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <sstream>

#include "tools/make_levels/campaign.h"
#include "tools/make_levels/players.h"

using namespace make_levels;

namespace {

struct Level {
    std::string id;
    const LevelType& type;
    size_t number;       // in the campaign, from 1
    size_t among_equals; // how many levels of its type come before it

    // The game finds puzzles by the type that a level names, so each level names one of its own: "9 easy 3".
    std::string OwnType() const { return type.name + " " + std::to_string(among_equals + 1); }

    // The layouts are string literals, so the view stays valid. An empty view means that the level
    // is no lesson, which MaxTime and Layouts test.
    std::string_view LessonLayout() const {
        for (const auto& [level_number, layout] : lesson_puzzles)
            if (level_number == number) return layout;
        return {};
    }

    int MaxTime() const {
        const int limit = TimeLimit(type.MaxTime(), number);
        // The daily puzzle would borrow that one layout again and again. It never borrows the first twenty levels.
        const bool must_be_long = number > 20 && !LessonLayout().empty();
        // Level 44 has a lesson layout, so its limit is at least 630 seconds, just too long to be
        // borrowed. Level 1 has one too, but keeps its usual limit as one of the first twenty.
        return must_be_long ? std::max(limit, longest_short_level + 30) : limit;
    }

    std::vector<std::string> Layouts() const {
        if (!LessonLayout().empty()) return {std::string(LessonLayout())};
        std::vector<std::string> layouts;
        for (const Puzzle& puzzle : type.PuzzlesOfLevel(among_equals)) layouts.push_back(puzzle.LayoutText(type.shape));
        return layouts;
    }
};

std::string GridTypeName(const LevelType& type) { return "Grid" + std::to_string(type.shape.group_size); }

// The overlap type counts the grids, with 0 for a single one, so 2 becomes "Overlap2Grids".
std::string OverlapTypeName(const LevelType& type) {
    const int grids = static_cast<int>(type.shape.overlap_type);
    return grids == 0 ? "None" : "Overlap" + std::to_string(grids) + "Grids";
}

void Write(const std::filesystem::path& path, const std::ostringstream& text) {
    std::filesystem::create_directories(path.parent_path());
    std::ofstream file;
    // Set before opening, so that a failure to open, write or close throws and ends up in main.
    // The explicit close matters: an error while the destructor flushes would go unnoticed.
    file.exceptions(std::ios::failbit | std::ios::badbit);
    file.open(path);
    file << text.view();
    file.close();
}

// A level names its puzzles by OwnType, and Levels writes the same name as pt_level_type, so the
// two must stay alike. The quotes keep a layout of digits and a colon a string in YAML.
std::ostringstream Layouts(const std::vector<Level>& levels) {
    std::ostringstream text;
    text << "# Written by tools/make_levels.\n"
            "type: level_data.SudokuPrefilledLevelsDataProvider\n"
            "prefilled_levels_data:\n";
    for (const Level& level : levels) {
        const LevelType& type = level.type;
        text << "  - level_type: " << level.OwnType() << "\n    grid_type: " << GridTypeName(type)
             << "\n    overlap_type: " << OverlapTypeName(type) << "\n    layouts:\n";
        for (const std::string& layout : level.Layouts()) text << "      - { layout_raw_data: \"" << layout << "\" }\n";
    }
    return text;
}

// The limit belongs to the level itself, but the count of given cells comes from the middle puzzle
// of the whole type, so levels of one type show the same count.
std::ostringstream Levels(const std::vector<Level>& levels) {
    std::ostringstream text;
    text << "# Written by tools/make_levels.\n";
    for (const Level& level : levels) {
        const LevelType& type = level.type;
        text << level.id << ": { type: level_data.SudokuGameLevelDataModel, pt_level_id: \"" << level.number
             << "\", pt_level_type: " << level.OwnType() << ", points_per_cell: " << type.difficulty.points_per_cell
             << ",\n             grid_type: " << GridTypeName(type) << ", overlap_type: " << OverlapTypeName(type)
             << ", max_time: " << level.MaxTime() << ", prefilled_cells_count: " << type.GivenCells() << " }\n";
    }
    return text;
}

// Each reference ends in the id that Levels uses as the key of the level.
std::ostringstream LevelList(const std::vector<Level>& levels) {
    std::ostringstream text;
    text << "# Written by tools/make_levels.\n"
            "type: level_data.GameLevelsDataProvider\n"
            "game_levels_data:\n";
    for (const Level& level : levels)
        text << "  - { level_id: " << level.id << ", level_config_reference: levels/campaign/" << level.id << " }\n";
    return text;
}

std::ostringstream CampaignOrder(const std::vector<Level>& levels) {
    std::ostringstream text;
    text << "{\n  \"levels\": [";
    // The loop variable must be a reference, because the first level is recognised by its address.
    // The comma goes before each later entry, since JSON allows none after the last.
    for (const Level& level : levels)
        text << (&level == &levels.front() ? "" : ",") << "\n    { \"id\": \"" << level.id << "\" }";
    text << "\n  ]\n}\n";
    return text;
}

} // namespace

int main(int argument_count, char** arguments) try {
    if (argument_count != 2) {
        std::cerr << "Usage: make_levels CONTENT_FOLDER\n";
        return 2;
    }

    // Each Level refers to a LevelType in this map. Adding to a std::map doesn't move its entries,
    // so these references hold while more types are made; a vector could break them.
    std::map<std::string, LevelType> types;
    std::vector<Level> levels;
    std::map<std::string, size_t> counts;
    for (const std::string& name : CampaignTypes()) {
        if (!types.contains(name)) types.emplace(name, MakeLevelType(name));
        const size_t number = levels.size() + 1;
        // Adding 1000 and cutting off the first digit pads with zeros: 7 becomes 1007 and then
        // "level_007". The count is read before it goes up, so the first level of a type has none
        // before it.
        levels.push_back({"level_" + std::to_string(1000 + number).substr(1), types.at(name), number, counts[name]++});
    }

    const std::filesystem::path content = arguments[1];
    Write(content / "resources/Configs/Game/SudokuPrefilledLevelsConfig.yaml", Layouts(levels));
    Write(content / "levels/campaign.assets.yaml", Levels(levels));
    Write(content / "resources/Configs/Game/GameLevelsConfig.yaml", LevelList(levels));
    Write(content / "configs/campaign_config.json", CampaignOrder(levels));

    std::vector<PlayedLevel> played;
    // A lesson level passes on the puzzles of its type as well, but a layout count of 1.
    for (const Level& level : levels)
        played.push_back(
            {level.type, level.MaxTime(), level.type.PuzzlesOfLevel(level.among_equals), level.Layouts().size()});
    DescribePlayers(played, std::cout);
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}

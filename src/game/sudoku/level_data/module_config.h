// Settings that all levels share: prices of extra time, the template of each board, and the look of the cells.
#pragma once

#include "engine/scene/world.h"
#include "game/sudoku/api/module_config.h"
#include "game/sudoku/level_data/levels.h"

namespace sudoku::level_data {

using economy::boosters::BoosterType;
using engine::Color;

struct SudokuGameLevelViewTemplateDataModel {
    SudokuLevelGridType grid_type = SudokuLevelGridType::Grid4;
    SudokuLevelGridOverlapType grid_overlap_type = SudokuLevelGridOverlapType::None;
    bundles::references::SceneObjectReference grid_template_reference;

    static void Describe(auto& type) {
        type.Field("grid_type", &SudokuGameLevelViewTemplateDataModel::grid_type);
        type.Field("grid_overlap_type", &SudokuGameLevelViewTemplateDataModel::grid_overlap_type);
        type.Field("grid_template_reference", &SudokuGameLevelViewTemplateDataModel::grid_template_reference);
    }
};

// --- the look of the cells ---

// The background of a box. Neighbouring boxes differ, like the squares of a chessboard.
NAMED_ENUM(SudokuPuzzleCellBackgroundColorType, int, Dark, Light)
// `Own` is for numbers that the player entered, `Default` for given ones.
NAMED_ENUM(SudokuGameCellSymbolColorType, int, Default, Highlighted, Muted, Selected, Note, Own)

// A text that is drawn in place of a number's digits.
struct SudokuGameCellNumberSymbolDataModel {
    int number = 0;
    std::string symbol;

    static void Describe(auto& type) {
        type.Field("number", &SudokuGameCellNumberSymbolDataModel::number);
        type.Field("symbol", &SudokuGameCellNumberSymbolDataModel::symbol);
    }
};

struct SudokuGameCellBackgroundColorDataModel {
    SudokuPuzzleCellBackgroundColorType color_type = SudokuPuzzleCellBackgroundColorType::Dark;
    Color color;

    static void Describe(auto& type) {
        type.Field("color_type", &SudokuGameCellBackgroundColorDataModel::color_type);
        type.Field("color", &SudokuGameCellBackgroundColorDataModel::color);
    }
};

// The background of a cell with this number, while the option `ColoredCells` is on.
struct SudokuGameCellNumberColorDataModel {
    int number = 0;
    Color color;

    static void Describe(auto& type) {
        type.Field("number", &SudokuGameCellNumberColorDataModel::number);
        type.Field("color", &SudokuGameCellNumberColorDataModel::color);
    }
};

struct SudokuGameCellSymbolColorDataModel {
    bool is_colored_mode = false;
    SudokuGameCellSymbolColorType color_type = SudokuGameCellSymbolColorType::Default;
    Color color;

    static void Describe(auto& type) {
        type.Field("is_colored_mode", &SudokuGameCellSymbolColorDataModel::is_colored_mode);
        type.Field("color_type", &SudokuGameCellSymbolColorDataModel::color_type);
        type.Field("color", &SudokuGameCellSymbolColorDataModel::color);
    }
};

// The positions of the notes in a cell that has as many notes as there are positions here.
struct CellNumbersAlignmentDataModel {
    std::vector<engine::Vector2> positions;

    static void Describe(auto& type) { type.Field("positions", &CellNumbersAlignmentDataModel::positions); }
};

// --- everything together ---

class SudokuGameModuleDataProvider final : public engine::Asset, public ISudokuGameModuleDataProvider {
public:
    float delay_between_success_animations = 0.1f;
    BoosterType additional_booster_from_level_start = BoosterType::None;
    int additional_time_from_level_start = 3; // seconds, like the next two
    int additional_time_for_gems = 3;
    int additional_time_for_ad = 3;
    std::vector<SudokuGameAdditionalTimeCostDataModel> additional_time_costs;
    std::vector<SudokuGameCellNumberSymbolDataModel> cell_number_symbols;
    std::vector<SudokuGameCellBackgroundColorDataModel> cell_background_colors;
    std::vector<SudokuGameCellNumberColorDataModel> cell_number_colors;
    std::vector<SudokuGameCellSymbolColorDataModel> cell_symbol_colors;
    std::vector<CellNumbersAlignmentDataModel> cell_numbers_alignment_data;
    std::vector<SudokuGameLevelViewTemplateDataModel> level_templates;

    int AdditionalTimeFromLevelStart() const override { return additional_time_from_level_start; }
    BoosterType AdditionalBoosterFromLevelStart() const override { return additional_booster_from_level_start; }
    int AdditionalTimeForAd() const override { return additional_time_for_ad; }
    int AdditionalTimeForGems() const override { return additional_time_for_gems; }
    const SudokuGameAdditionalTimeCostDataModel* GetAdditionalTimeCostData(int purchases_count) const override;
    float DelayBetweenSuccessAnimations() const override { return delay_between_success_animations; }

    // Null when there is no board of this shape.
    const SudokuGameLevelViewTemplateDataModel* GetSudokuGameLevelViewTemplateData(SudokuLevelGridType,
                                                                                   SudokuLevelGridOverlapType) const;
    // Throws `KeyError` when no layout has so many positions.
    const CellNumbersAlignmentDataModel& GetCellNumbersAlignmentData(int count) const;

    std::string ToCellNumberString(int number) const;
    Color BackgroundColor(SudokuPuzzleCellBackgroundColorType) const;
    // Empty when the number has no colour of its own.
    std::optional<Color> NumberColor(int number) const;
    enum class ColorMode { Monochrome, Colored };
    Color SymbolColor(ColorMode, SudokuGameCellSymbolColorType) const;

    static void Describe(auto& type) {
        using Config = SudokuGameModuleDataProvider;
        type.Field("delay_between_success_animations", &Config::delay_between_success_animations);
        type.Field("additional_booster_from_level_start", &Config::additional_booster_from_level_start);
        type.Field("additional_time_from_level_start", &Config::additional_time_from_level_start);
        type.Field("additional_time_for_gems", &Config::additional_time_for_gems);
        type.Field("additional_time_for_ad", &Config::additional_time_for_ad);
        type.Field("additional_time_costs", &Config::additional_time_costs);
        type.Field("cell_number_symbols", &Config::cell_number_symbols);
        type.Field("cell_background_colors", &Config::cell_background_colors);
        type.Field("cell_number_colors", &Config::cell_number_colors);
        type.Field("cell_symbol_colors", &Config::cell_symbol_colors);
        type.Field("cell_numbers_alignment_data", &Config::cell_numbers_alignment_data);
        type.Field("level_templates", &Config::level_templates);
    }
};

} // namespace sudoku::level_data

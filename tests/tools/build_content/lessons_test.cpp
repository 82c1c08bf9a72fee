// What the content build refuses of a lesson.
#include "tools/build_content/lessons.h"

#include <gmock/gmock.h>

#include "game/composition/composition.h"
#include "tools/build_content/lesson_names.h"
#include "tools/list_types/list_types.h"

namespace build_content {
namespace {

// A small vocabulary stands in for the game's, so each lesson can be wrong in one known way. The
// text is refused either while its graph is made or while the graph's fields are read against
// graph.GraphConfig.
TEST(LessonFiles, AreRefusedWithFileAndLineForWhatIsNotThere) {
    composition::RegisterTypes();
    const std::string file = "lesson.yaml";
    Vocabulary words{.types = Types(list_types::ListTypes(engine::TypeList::Common(), {})), .terms = {"Tutorials/Row"}};
    words.templates["windows/game"] = ReadYaml("Tray: { use: tray }", file);
    words.templates["windows/shop"] = ReadYaml("Safe: {}", file);
    words.products = ProductIds(ReadYaml(R"({"products": [{"id": "chest"}]})", file));
    // Notes is defined here and not in windows/game, so a lesson finds it in Game only by
    // following "use: tray".
    words.templates["tray"] = ReadYaml("Notes: { windows.RegisteredButtonElement: { id: Notes } }", file);
    // Gives the message of the refusal, or an empty string when the lesson is accepted. Exceptions
    // of other types pass through and fail the test.
    const auto refusal = [&](const std::string& lesson) -> std::string {
        try {
            const Yaml text = ReadYaml(lesson, file);
            ValueReader(words).ReadFields(GraphOfLesson({"lessons/a", &text}, words),
                                          *words.types.Find("graph.GraphConfig"));
            return "";
        } catch (const Refusal& refused) {
            return refused.what();
        }
    };

    const std::string steps = "window: Game\ncells: [2]\nsteps:\n  - show: { tap: Notes }\n  - ";
    // The accepted lesson shows that the refusals below come from their faults: "cells: [2]" makes
    // Tutorial_Cell_View_2 known, and Row in a bubble is found as Tutorials/Row. In a message box
    // the same Row is looked up without that prefix and refused.
    EXPECT_EQ(
        refusal(steps + "show: { tap: Tutorial_Cell_View_2, bubble_config: { message_text_localization_key: Row } }"),
        "");
    const std::pair<std::string, std::string> faults[]{
        {steps + "WaitBlok: { time: 1 }", "5: .*did you mean blocks.WaitBlock"},
        {steps + "WaitBlock: { seconds: 1 }", "5: .*seconds"},
        {steps + "show: { tap: Nodes }", "5: Game has no element Nodes .did you mean Notes"},
        {steps + "show: { tap: Tutorial_Cell_View_3 }", "5: Game has no element Tutorial_Cell_View_3"},
        {steps + "show: { bubble_config: { message_text_localization_key: Rows } }",
         "5: there is no text Tutorials/Rows"},
        {steps + "show: { message_box_config: { message_text_localization_key: Row } }", "5: there is no text Row"},
        {steps + "OpenWindowBlock: { window_type: Offer }", "5: there is no window Offer"},
        {"window: Shop\nsteps:\n  - show: { tap: product.chest }\n  - show: { tap: product.chess }",
         "4: Shop has no element product.chess"},
        {steps + "SetTutorialStepCompletionStateBlock: { step_id: b }", "5: there is no lesson b"},
        {"steps:\n  - show: { tap: Notes }", "2: .*names its window"},
        {"nodes:\n  start: { next: second }\n  second:\n    next: ned", "4: there is no node ned"}};
    for (const auto& [lesson, expected] : faults)
        EXPECT_THAT(refusal(lesson), testing::ContainsRegex("lesson.yaml:" + expected));
}

} // namespace
} // namespace build_content

/*
 * Opens the states of the game's windows on each test phone and in each language, and collects
 * what FindFlaws reports. The list of window types that have a template is compared with the
 * windows that were opened, so a new window without a state fails as well. A second test spoils
 * one window on purpose, to prove that the inspection can still find what it looks for.
 */
#include <gmock/gmock.h>

#include "engine/texts/localized_text.h"
#include "engine/ui/text.h"
#include "game/packs/api/configs.h"
#include "tests/game/screens/all_windows/inspection.h"
#include "tests/game/screens/all_windows/window_states.h"

namespace screens {
namespace {

using testing::HasSubstr;

// The windows that have a template.
std::set<std::string> Windows(PlayedGame& game) {
    // Having a template is learned by asking: the lookup throws ArgumentError for a type without
    // one, and that type is left out. Other exceptions pass through and fail the test.
    const auto& templates = game.Get<packs::configs::WindowsBundlesBundlesConfig>();
    std::set<std::string> windows;
    for (const auto& [name, number] : engine::EnumerationOf<window_layer::WindowType>().Values()) {
        try {
            templates.GetBundleReferenceByType(name);
            windows.insert(name);
        } catch (const engine::ArgumentError&) {
        }
    }
    return windows;
}

TEST(AllWindows, HaveNoFlawOnAnyScreenInAnyLanguage) {
    std::set<std::string> windows, seen;
    for (const WindowState& state : WindowStates()) {
        // Each is told once, with the first place where it was found.
        std::set<std::string> found;
        for (const Phone& phone : phones) {
            // One game serves all languages of a phone, as the language is changed in the open
            // window. Each state and phone starts anew.
            ShownWindow game(state, phone);
            // The configs can only be read from a running game, so the first one fills the list
            // for all.
            if (windows.empty()) windows = Windows(game);
            seen.insert(game.Root().name);
            for (const std::string& language : game.World().Part<engine::texts::Texts>().Languages()) {
                game.SetLanguage(language);
                // The text of a flaw is its identity: insert gives true only for a new one, which
                // then fails. The same flaw with other measures counts as another.
                for (const std::string& flaw : FindFlaws(game.Root()))
                    EXPECT_FALSE(found.insert(flaw).second) << state.name << ", " << phone.width << " x "
                                                            << phone.height << ", " << language << ": " << flaw;
            }
        }
    }
    for (const std::string& window : windows)
        EXPECT_TRUE(seen.contains(window)) << window << " has no state in window_states.cpp";
}

TEST(AllWindows, TheInspectionFindsEachKindOfFlaw) {
    ShownWindow game(*std::ranges::find(WindowStates(), "lose", &WindowState::name), phones[1]);
    // Each change is meant for one kind of flaw: a title too long for its place, words without a
    // term, a term whose gap nobody fills, and a height of 90 where 96 are needed. Further flaws
    // that the changes cause are allowed.
    game.Find("LoseLevel/Title")->Get<engine::ui::Text>()->SetText(std::string(80, 'W'));
    game.Find("LoseLevel/Total/Points")->Get<engine::ui::Text>()->SetText("none");
    game.Find("LoseLevel/Score/Name")->Get<engine::texts::LocalizedText>()->SetTerm("StartLevel/Title");
    game.Find("LoseLevel/Restart")->Get<engine::ui::RectTransform>()->SetSize({620, 90});
    // Under the notch, and still on the screen.
    game.Find("LoseLevel/Close")->Get<engine::ui::RectTransform>()->SetAnchoredPosition({0, 560});
    EXPECT_THAT(FindFlaws(game.Root()),
                testing::IsSupersetOf({HasSubstr("Title is cut"), HasSubstr("Points has no term"),
                                       HasSubstr("Name has a gap"), HasSubstr("Restart is too small to touch"),
                                       HasSubstr("Close reaches out of the safe area")}));
}

} // namespace
} // namespace screens

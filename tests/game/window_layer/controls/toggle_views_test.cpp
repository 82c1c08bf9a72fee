/*
 * Binds toggles and input handlers to a page and checks which actions they send. A switch only
 * asks: its action carries the flag, and the knob moves after somebody else changes that flag. A
 * simple toggle changes its model itself and sends the new value. The page collects the actions in
 * one list, which is cleared where a test goes through several looks.
 */
#include "game/window_layer/controls/toggle_views.h"

#include "game/window_layer/api/action_type.h"
#include "game/window_layer/controls/input_handlers.h"
#include "tests/game/window_layer/views_page.h"

namespace window_layer::controls {
namespace {

using ToggleViews = ViewsPage;
constexpr auto sounds = UiElementActionType::MainMenuSettingsSoundsToggleClicked;

TEST_F(ToggleViews, ASwitchAsksItsScenarioAndMovesWhenThatChangesTheSetting) {
    const auto model = Show<ToggleViewModel>("Switch", sounds, true);
    const auto knob = [&] { return At("Switch/Track/Knob").LocalPosition().x; };
    Step();
    EXPECT_EQ(knob(), 28);

    TapOn("Switch");
    ASSERT_EQ(actions.size(), 1u);
    EXPECT_EQ(actions[0].action_type_token, "MainMenuSettingsSoundsToggleClicked");
    // The action holds the very flag that the switch is bound to, not a copy, so its receiver can
    // change the setting through it.
    EXPECT_EQ(actions[0].data.GetValue<std::shared_ptr<ToggleViewModel::Flag>>(), model->is_on);
    EXPECT_TRUE(model->is_on->Value());

    model->is_on->SetValue(false);
    Run(0.1f);
    // On the way from 28 to -28 the distance from the middle is below 28, which proves that the
    // knob slides and doesn't jump.
    EXPECT_LT(std::abs(knob()), 28);
    Run(0.2f);
    EXPECT_EQ(knob(), -28);
}

TEST_F(ToggleViews, ASimpleToggleChangesItsModelAndSendsTheNewValue) {
    for (const char* const look : {"Toggle", "CheckBox"}) {
        actions.clear();
        const auto model = Show<ToggleViewModel>(look, sounds, true);
        EXPECT_TRUE(At<engine::ui::Toggle>(look).IsOn());
        TapOn(look);
        ASSERT_EQ(actions.size(), 1u);
        EXPECT_EQ(actions[0].data.TryGetValue<bool>(), false);
        EXPECT_FALSE(model->is_on->Value());

        Hide(look);
        // The model is false by now, so a toggle that still listened after hiding would turn it
        // back to true.
        TapOn(look);
        EXPECT_FALSE(model->is_on->Value());
    }
}

TEST_F(ToggleViews, KeysAndTouchesBecomeActions) {
    At("Labels").Add<MousePointerHandlerView>();
    Show<MousePointerHandlerViewModel>("Labels");
    At("Sky").Add<InputKeyHandlerView>();
    Show<InputKeyHandlerViewModel>("Sky");
    Drag(PlaceOf(At("Labels")), {5, 5});
    World().Part<engine::input::Input>().ReleaseKey(engine::input::Key::Space);
    Run(0.1f);

    std::vector<std::string> tokens;
    for (const auto& action : actions) tokens.push_back(action.action_type_token);
    // The drag gives two PointerUp actions. The test below hears down, exit and up for the same
    // drag, so leaving the object counts as an up here.
    ASSERT_THAT(tokens, testing::ElementsAre("PointerDown", "PointerUp", "PointerUp", "KeyboardKeyUp"));
    // The key travels as its number, and 32 is Space.
    EXPECT_EQ(actions.back().data.GetValue<int>(), 32);
}

TEST_F(ToggleViews, APointerHandlerRaisesAnEventForEachStepOfATouch) {
    auto& handler = At("Labels").Add<MousePointerHandlerComponent>();
    std::string heard;
    // Declared after the string, so it stops listening before the string goes.
    engine::Subscriptions listening;
    listening += handler.PointerDown.Subscribe([&](auto&) { heard += "down "; });
    listening += handler.PointerExit.Subscribe([&](auto&) { heard += "exit "; });
    listening += handler.PointerUp.Subscribe([&](auto&) { heard += "up "; });
    Drag(PlaceOf(At("Labels")), {5, 5});
    EXPECT_EQ(heard, "down exit up ");
}

} // namespace
} // namespace window_layer::controls

/*
 * Drives the buttons of a page with a simulated finger and checks the order of their events, the
 * pose of their content and their colours. Listen turns the events of a button into words in one
 * string, so a single comparison proves order, number and absence at once. Presses and releases go
 * into the input, and the world is stepped before the result is read; a few tests call the pointer
 * handlers directly and need no frame.
 */
#include "engine/animation/animator.h"
#include "engine/ui/canvas.h"
#include "game/window_layer/controls/button_animation.h"
#include "game/window_layer/controls/toggle_button.h"
#include "tests/game/window_layer/views_page.h"

namespace window_layer::controls {
namespace {

using engine::ui::ControlState;

struct LivelyButtons : ViewsPage {
    // Adds to the subscriptions that are already there, so a second call for the same button would
    // write each word twice.
    ExtendedButton& Listen(std::string_view path) {
        auto& button = At<ExtendedButton>(path);
        const std::pair<engine::Event<>*, const char*> events[]{{&button.onMouseEnter, "enter "},
                                                                {&button.onPress, "press "},
                                                                {&button.onRelease, "release "},
                                                                {&button.onClick, "click "},
                                                                {&button.onClickNotInteractable, "refuse "},
                                                                {&button.onMouseExit, "exit "}};
        // The word is captured by value as a pointer to a literal, so it outlives the array and
        // the loop.
        for (const auto& [event, word] : events) listening += event->Subscribe([this, word] { heard += word; });
        return button;
    }
    engine::input::Input& finger = World().Part<engine::input::Input>();
    std::string heard;
    // Declared after the string, so the subscriptions end before the string that they write to is
    // destroyed.
    engine::Subscriptions listening;
};

TEST_F(LivelyButtons, AButtonSinksInTheFrameOfThePressAndSpringsBack) {
    ExtendedButton& button = Listen("Play");
    const SceneObject& content = At("Play/Content");
    // Taken before the press, because the later checks are relative to wherever the page puts the
    // content.
    const engine::Vector3 rest = content.LocalPosition();
    finger.Press(PlaceOf(At("Play")));
    // A single frame must be enough for the content to sink; the shrinking may take longer and is
    // checked after a run.
    Step();
    EXPECT_EQ(button.State(), ControlState::Pressed);
    EXPECT_LT(content.LocalPosition().y, rest.y);
    Run(0.2f);
    EXPECT_LT(content.LocalScale().x, 1);

    finger.Release();
    Step();
    EXPECT_EQ(heard, "enter press release click exit ");
    EXPECT_EQ(content.LocalPosition(), rest);
    // The spring must pass its resting size before it settles on exactly 1, so the test waits for
    // any frame above 1.01 instead of picking one moment.
    EXPECT_TRUE(RunUntil([&] { return content.LocalScale().x > 1.01f; }, 0.3f));
    Run(0.2f);
    EXPECT_EQ(content.LocalScale().x, 1);
}

TEST_F(LivelyButtons, ADisabledButtonShakesWhenItIsTapped) {
    Listen("Locked");
    TapOn("Locked");
    // A button that is itself disabled reports nothing but the refusal, while one in a disabled
    // group still reports enter, press, release and exit around it.
    EXPECT_EQ(heard, "refuse ");
    // A shake swings through zero, so one fixed moment could miss it.
    EXPECT_TRUE(RunUntil([&] { return std::abs(At("Locked").LocalRotation().ZDegrees()) > 2; }, 0.2f));
    Run(0.5f);
    EXPECT_EQ(At("Locked").LocalRotation().ZDegrees(), 0);
}

TEST_F(LivelyButtons, ADisabledGroupStillShowsPressesAndTheRightMouseButtonDoesNothing) {
    ExtendedButton& button = Listen("Play");
    // Nothing is checked right here: a word caused by this click would stand in front of "enter"
    // in the comparison below.
    button.OnPointerClick({.button = engine::ui::PointerButton::Secondary});
    At("Buttons").Add<engine::ui::CanvasGroup>().SetInteractable(false);
    TapOn("Play");
    EXPECT_EQ(heard, "enter press release refuse exit ");

    button.RemoveAllListeners();
    heard.clear();
    TapOn("Play");
    EXPECT_EQ(heard, "");
}

TEST_F(LivelyButtons, AButtonThatIsHiddenWhilePressedComesBackInItsRestingSize) {
    finger.Press(PlaceOf(At("Play")));
    Run(0.05f);
    // Hidden in the middle of the press animation and before the release, so neither the animation
    // nor the release can bring the button back; showing it again must.
    At("Play").SetActive(false);
    finger.Release();
    Run(0.5f);
    At("Play").SetActive(true);
    EXPECT_EQ(At("Play/Content").LocalScale().x, 1);
    EXPECT_EQ(At<ExtendedButton>("Play").State(), ControlState::Normal);
}

TEST_F(LivelyButtons, TheAnimationOfAClickCanBePlayedByCode) {
    auto& animation = At("Text").Add<ButtonClickAnimationComponent>();
    animation.content = At("Text");
    animation.scale_to = {0.5f, 0.5f, 1};
    animation.duration = 1;
    animation.OnClick();
    // The content must hold its full 0.5 at 0.9 seconds and be back at 1 by 1.6 seconds.
    Run(0.9f);
    EXPECT_EQ(At("Text").LocalScale().x, 0.5f);
    Run(0.7f);
    EXPECT_EQ(At("Text").LocalScale().x, 1);
}

TEST_F(LivelyButtons, AddedGraphicsTakeTheColoursOfTheButton) {
    auto& button = At<ExtendedButton>("Play");
    auto& label = At<engine::ui::Graphic>("Play/Content/Label");
    SceneObject& holder = World().New("Tint");
    // Keeps the component inactive until its button and graphics are set, so it doesn't start with
    // empty fields.
    holder.SetActive(false);
    auto& tint = holder.Add<AddedGraphicsExtendedButton>();
    tint.extended_button = button;
    tint.added_graphics = {label};
    holder.SetActive(true);
    button.OnPointerDown({});
    EXPECT_EQ(label.state_color, button.colors.pressed);
    button.OnPointerUp({});
    EXPECT_EQ(label.state_color, button.colors.normal);
}

TEST_F(LivelyButtons, AToggleButtonShowsOneContentAndReportsATapOnce) {
    ExtendedButton& button = Listen("Sound");
    auto& toggle = At<ToggleButton>("Sound");
    TapOn("Sound");
    EXPECT_EQ(heard, "enter press release click exit ");

    toggle.image_off = At<engine::ui::Image>("Sound/Icon/Off");
    toggle.SetIsOn(false);
    EXPECT_TRUE(Sees("Sound/Off") && !Sees("Sound/On") && !toggle.IsOn());
    // With only image_off assigned by the test, the button keeps the graphic of its own object;
    // after image_on is assigned too, the graphic follows the state.
    EXPECT_EQ(&button.graphic->GetObject(), &At("Sound"));
    toggle.image_on = At<engine::ui::Image>("Sound/Icon/On");
    toggle.SetIsOn(true);
    EXPECT_EQ(button.graphic.Get(), toggle.image_on.Get());

    heard.clear();
    // Two toggles now share one button, and a tap must still give each word once.
    At("Buttons").Add<ToggleButton>().button = button;
    Tap(PlaceOf(At("Buttons")) + engine::Vector2{0, 95});
    EXPECT_EQ(heard, "enter press release click exit ");
}

} // namespace
} // namespace window_layer::controls

/*
 * Checks the pool of button actions, the button with extra touch events, the controls that code
 * can click, and the storage that finds elements by window and name. The fixture gives each test a
 * fresh world with one object. Listeners append short texts to one shared list, so that a test can
 * compare the order of events from different senders.
 */
#include <gmock/gmock.h>

#include "engine/input/input.h"
#include "engine/scene/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "library/ui_framework/windows/buttons_pool.h"
#include "library/ui_framework/windows/registered_elements.h"

namespace ui_framework::windows {
namespace {

using engine::scene::SceneObject;
using engine::scene::World;
using engine::ui::Button;
using engine::ui::ControlState;
using engine::ui::Toggle;
using testing::ElementsAre;
using testing::IsEmpty;

// Outlives the single test, which is why the fixture empties it when it is constructed.
std::vector<std::string> heard;

struct ElementsTest : testing::Test {
    ElementsTest() { heard.clear(); }
    World world;
    SceneObject& object = world.New("object");
    // Declared after the world, so that it is destroyed first and the subscriptions end before the
    // objects they listen to.
    engine::Subscriptions notes;
    // The listener takes any arguments, so that one helper fits events of different signatures. It
    // keeps only the pointer to the text, so pass a literal.
    void Note(auto& event, const char* what) {
        notes += event.Subscribe([what](const auto&...) { heard.push_back(what); });
    }
};

TEST_F(ElementsTest, TheViewHearsOfAClickBeforeTheButtonsOwnAction) {
    ButtonsPool buttons([](Button& button) { heard.push_back("any " + button.GetObject().name); });
    auto& button = object.Add<Button>();
    buttons.Subscribe(nullptr, {});
    buttons.Subscribe(button, [] { heard.push_back("earlier"); });
    // Replaces the action set just before: one click is told once to the common listener and then
    // to the latest action, and "earlier" is not heard.
    buttons.Subscribe(button, [] { heard.push_back("click"); });
    button.onClick.Raise();
    EXPECT_THAT(heard, ElementsAre("any object", "click"));
    buttons.Unsubscribe(button);
    EXPECT_THROW(buttons.Unsubscribe(button), engine::KeyError);
    buttons.Subscribe(button, {});
    buttons.UnsubscribeAll();
    button.onClick.Raise();
    // Still the two entries of the first click, so UnsubscribeAll has also silenced the common
    // listener.
    EXPECT_EQ(heard.size(), 2u);
}

TEST_F(ElementsTest, AnExtendedButtonReportsPressReleaseEnterAndExit) {
    object.Add<engine::ui::CanvasScaler>();
    object.Add<engine::ui::Canvas>();
    object.Add<engine::ui::GraphicRaycaster>();
    SceneObject& child = object.NewChild("button");
    child.Add<engine::ui::Image>();
    auto& button = child.Add<ExtendedButton>();
    Note(button.onPress, "press");
    Note(button.onRelease, "release");
    Note(button.onMouseEnter, "enter");
    Note(button.onMouseExit, "exit");
    Note(button.onClick, "click");
    auto& finger = world.Part<engine::input::Input>();
    // Presses on the button in the middle, drags the finger to the corner and lets go there. The
    // world steps after each move so that the button can react, and the state is read while the
    // finger is still down outside.
    const auto drag_out = [&] {
        finger.Press({540, 960});
        world.Step(0.1f);
        finger.Move({0, 0});
        world.Step(0.1f);
        const ControlState outside = button.State();
        // Serves both runs: the enabled button counts as pressed even with the finger outside, the
        // disabled one does not.
        EXPECT_EQ(button.IsButtonPressed(), button.IsInteractable());
        finger.Release();
        world.Step(0.1f);
        return outside;
    };
    EXPECT_EQ(drag_out(), ControlState::Pressed);
    EXPECT_EQ(button.State(), ControlState::Normal);
    // There is no "click", because the finger was released outside the button.
    EXPECT_THAT(heard, ElementsAre("enter", "press", "exit", "release"));
    heard.clear();
    button.SetInteractable(false);
    drag_out();
    EXPECT_THAT(heard, IsEmpty());
    button.RemoveAllListeners();
    button.onPress.Raise();
    EXPECT_THAT(heard, IsEmpty());
}

TEST_F(ElementsTest, RegisteredControlsCanBeClickedByCode) {
    auto& button = object.Add<ExtendedButton>();
    auto& toggle = object.Add<Toggle>();
    toggle.SetIsOn(true);
    auto& button_element = object.Add<RegisteredButtonElement>();
    auto& toggle_element = object.Add<RegisteredToggleElement>();
    // Without a target a click does nothing, and the element stays not interactable even after
    // SetInteractable(true).
    button_element.OnTargetClick();
    button_element.SetInteractable(true);
    EXPECT_FALSE(button_element.IsInteractable());

    button_element.SetTarget(&button);
    toggle_element.SetTarget(&toggle);
    Note(button.onClick, "click");
    Note(button.onPress, "press");
    Note(toggle.ValueChanged, "toggled");
    Note(button_element.Clicked, "button clicked");
    Note(toggle_element.Clicked, "toggle clicked");
    for (RegisteredClickableUiElement* const element :
         std::initializer_list<RegisteredClickableUiElement*>{&button_element, &toggle_element}) {
        EXPECT_TRUE(element->IsInteractable());
        element->OnTargetPress();
        element->OnTargetClick();
    }
    // The element tells its own listeners before the control's. Only the button has a press to
    // report.
    EXPECT_THAT(heard, ElementsAre("press", "button clicked", "click", "toggle clicked", "toggled"));
    // The click raised ValueChanged, yet the toggle is still on.
    EXPECT_TRUE(toggle.IsOn());
}

TEST_F(ElementsTest, TheStorageFindsElementsByWindowAndName) {
    RegisteredUiElementsStorage storage;
    Note(storage.ElementRegistered, "registered");
    Note(storage.ElementUnRegistered, "unregistered");
    auto& play = object.Add<RegisteredUiElement>();
    play.id = "play";
    auto& coins = object.NewChild("coins").Add<RegisteredUiElement>();
    coins.id = "coins";

    // The list is worked through in order: play and coins are registered before the null throws,
    // and they stay registered.
    EXPECT_THROW(storage.Register("Menu", {play, coins, nullptr}), engine::NullError);
    storage.Register("Menu", play);
    EXPECT_EQ(&storage.GetElement("Menu", "coins"), &coins);
    EXPECT_EQ(storage.TryGetElement("Game", "coins"), nullptr);
    storage.UnRegister("Menu", play);
    // Unregistering twice is allowed and raises the event again, unlike GetElement, which throws
    // for a missing name.
    storage.UnRegister("Menu", play);
    EXPECT_THROW(storage.GetElement("Menu", "play"), engine::KeyError);
    EXPECT_THAT(heard, ElementsAre("registered", "registered", "registered", "unregistered", "unregistered"));

    // A destroyed element is no longer found, though it was not unregistered.
    coins.GetObject().Destroy();
    EXPECT_EQ(storage.TryGetElement("Menu", "coins"), nullptr);
}

} // namespace
} // namespace ui_framework::windows

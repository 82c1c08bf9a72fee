// Visual steps and characters, over the puzzle screen.
#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "engine/graphics/screen.h"
#include "game/tutorial/steps/characters_controller.h"
#include "game/tutorial/steps/visual_controller.h"
#include "game/tutorial/views/step_view.h"
#include "tests/game/played_level.h"
#include "tests/game/tutorial/scene.h"

namespace tutorial {
namespace {

using engine::Vector2;
using engine::scene::SceneObject;
using enum graph::NodeExecuteCompletionStatus;
using testing::ElementsAre;
using views::RectTransform;

// The config is put between braces, so an empty one still gives a valid object.
auto AddStepBlock(const std::string& config) {
    return Block("AddTutorialVisualStepBlock", R"("window_type": "Game", "step_config": {)" + config + "}");
}

// As if the templates were not on the device yet.
struct SlowProvider final : views::TutorialGraphViewsProvider {
    SlowProvider(views::TutorialGraphViewElementsConfig& config, render::IGameRenderManager& cameras)
        : TutorialGraphViewsProvider(config, cameras) {}
    // The delay applies just while the resource is not loaded. It leaves a gap of 0.2 seconds in
    // which a step has been added but has no views yet.
    engine::Task<> LoadViewElements() override {
        if (!IsResourceLoaded()) co_await engine::Seconds(0.2f);
        co_await TutorialGraphViewsProvider::LoadViewElements();
    }
};

// A game on level 0 that notes in `sources`, in order, what ended each visual step. The slow
// provider is registered under the type of the usual one before the game begins, so the
// controllers get it without knowing.
struct VisualSteps : testing::Test, Scene {
    VisualSteps()
        : Scene([](engine::application::Application& application) {
              application.services.Add<SlowProvider>().As<views::TutorialGraphViewsProvider>();
          }) {
        OpenLevel(*this, 0);
        events = Bus().CustomEvent.Subscribe([this](const auto& event, auto&) {
            if (event.event_type == CustomEventTriggerType::TutorialStepRemoved)
                sources.push_back(event.params->Find("source")->template As<std::string>());
        });
    }
    using Scene::Run;

    steps::TutorialGraphVisualController& Visuals() { return Get<steps::TutorialGraphVisualController>(); }
    // In place of the step that is shown.
    void Show(const std::string& config, float seconds = 0.5f) {
        // A step that is still there would make the new one fail with "Another step in progress".
        if (Visuals().HasStep()) Visuals().RemoveStep("");
        EXPECT_EQ(Do({AddStepBlock(config)}), Success);
        // The block succeeds before the views are there, so the wait for the templates comes first
        // and the given seconds count from then on.
        RunUntil([this] { return Visuals().StepInProgress(); });
        Run(seconds);
    }
    Vector2 Place(std::string_view path) { return PlaceOf(*Find(path)); }
    float Distance(std::string_view one, std::string_view other) { return (Place(one) - Place(other)).Length(); }
    template <class View>
    SceneObject& ObjectOf() {
        return World().FindAnywhere<View>()->GetObject();
    }
    // Those places that are lighter than the blackout leaves anything.
    std::vector<bool> AreLit(const std::vector<Vector2>& places) {
        // The picture is read row by row with four bytes to a pixel, and the second byte is
        // compared. In a picture 1080 wide, the place (300, 1200) is read at (1200 * 1080 + 300) *
        // 4 + 1 = 5185201. Places have to lie inside the picture.
        EXPECT_TRUE(TakePicture());
        const auto picture = World().Part<engine::graphics::Screen>().Picture();
        std::vector<bool> lit;
        for (const Vector2 place : places)
            lit.push_back(picture.pixels[(int(place.y) * picture.width + int(place.x)) * 4 + 1] > 170);
        return lit;
    }

    std::vector<std::string> sources;
    engine::Subscription events;
};

TEST_F(VisualSteps, RefuseASecondOneAndCanBeRemovedWhileTheTemplatesLoad) {
    ExpectError("Another step in progress");
    // The first step is still loading when the second block runs, and it already counts as a step.
    EXPECT_EQ(Do({AddStepBlock(""), AddStepBlock("")}), Fail);
    ASSERT_FALSE(Visuals().StepInProgress());
    Tutorial().TryStopCurrentScenario();
    // Longer than the 0.2 seconds of loading, so a step that came up after its removal would be
    // seen here.
    Run(1);
    EXPECT_FALSE(Sees("Blocker"));
    EXPECT_FALSE(Visuals().HasStep());
    ExpectError("Nothing to remove");
    Do({Block("RemoveTutorialVisualStepBlock")});
    // One entry: neither the refused step nor the failed removal reports anything.
    EXPECT_THAT(sources, ElementsAre(""));
}

TEST_F(VisualSteps, DoNotFollowEachOtherWhenTheirLessonIsStopped) {
    // Stopping the lesson removes the first step, and that removal is the very event this block
    // waits for. A graph that still listened would go on to the second step.
    const auto removed = Block("WaitEventBlock", R"("target_event": "TutorialStepRemoved")");
    Play(Sequence("a", {AddStepBlock(""), removed, AddStepBlock(""), removed}));
    Run(1);
    Tutorial().TryStopCurrentScenario();
    EXPECT_FALSE(Visuals().HasStep());
}

TEST_F(VisualSteps, CanBeSkippedWhenATemplateIsMissing) {
    // The reference now leads to no template. The hand is lost with two errors, but the rest of
    // the step has to come up, or the player would be stuck.
    Get<views::TutorialGraphViewElementsConfig>().elements_references["HandView"].SetGuid("0123");
    ExpectError("0123");
    ExpectError("Invalid view element with type: HandView");
    Show(R"("show_hand": true, "hand_config": {"touch_element_id": "Notes"}, "skip_steps": true)");
    TapOn("Safe/Skip");
    EXPECT_THAT(sources, ElementsAre("skip_steps"));
}

TEST_F(VisualSteps, LoseOnlyThePartWhoseElementIsMissing) {
    for (const char* const error :
         {"touch element with id: a", "mask element with id: b", "target click element with id: c",
          "id: Timer is not IRegisteredClickableUiElement", "find element with id: d",
          "id: Notes is not IRegisteredPointerEventHandlerUiElement"})
        ExpectError(error);
    // The hand, the mask, one click target and the bubble name absent ids. Timer exists but can't
    // be clicked, and Notes exists but takes no pointer events. Notes as a click target is the one
    // part left whole.
    Show(R"("show_hand": true, "hand_config": {"touch_element_id": "a"}, "blackout": true,
            "masked_elements": [{"masked_element_id": "b"}], "target_click_elements": ["c", "Timer", "Notes"],
            "show_bubble": true, "bubble_config": {"parent_element_id": "d"}, "pointer_event_handler_elements": ["Notes"])");
    TapOn("Game/Notes");
    // The tap both works the control beneath and ends the step.
    EXPECT_TRUE(LevelOnScreen(*this).IsDraft().Value());
    EXPECT_THAT(sources, ElementsAre("Notes"));
}

TEST_F(VisualSteps, EndByEachOfTheirWaysOn) {
    for (int round = 0; round < 2; ++round) {
        Show(R"("tap_to_continue": true, "tap_to_continue_config": {"offset": [0, 900, 0]})");
        EXPECT_EQ(TextOf("Continue/Words"), "Tap to continue");
        // A tap near the corner and the back button count as the same way on, so both rounds
        // report "tap_to_continue".
        round == 0 ? Tap({10, 10}) : PressBack();
    }
    Show(R"("show_message_box": true, "message_box_config": {"message_box_type": "BoxWithButton",
            "message_text_localization_key": "Puzzle/Undo", "button_text_localization_key": "GotIt"})");
    EXPECT_EQ(TextOf("Messages"), "Undo Got it");
    TapOn("Messages/Button");
    // This step offers the player no way on, so the block has to end it, and the block's own
    // source is reported.
    Show("");
    Do({Block("CompleteTutorialVisualStepBlock", R"("source": "block")")});
    EXPECT_THAT(sources, ElementsAre("tap_to_continue", "tap_to_continue", "message_box", "block"));
}

TEST_F(VisualSteps, BlockTouchesUnlessTheConfigLetsThemThrough) {
    // An empty config blocks touches, so the tap must leave the draft mode off.
    Show("");
    TapOn("Game/Notes");
    EXPECT_FALSE(LevelOnScreen(*this).IsDraft().Value());
    Show(R"("block_ray_cast": false)");
    TapOn("Game/Notes");
    EXPECT_TRUE(LevelOnScreen(*this).IsDraft().Value());
}

TEST_F(VisualSteps, CutHardHolesThatFollowTheirControls) {
    Show(R"("blackout": true, "mask_type": "Hard", "masked_elements": [
            {"masked_element_id": "Number1"}, {"masked_element_id": "Number2", "size_multiplier": [2, 1]},
            {"masked_element_id": "Number4", "mask_type": "Circle", "size_multiplier": [0.5, 1]}])");
    // From the centre of a control, `beside` is 70 to the left, and `corner` is also 62 up.
    const Vector2 beside{-70, 0}, corner{-70, 62};
    // Number1 has a square hole, lit up to its corner. The hole of Number2 is twice as wide and
    // reaches into the left part of Tray/3, but not the right. In the circle of Number4, 0.8 * 70
    // = 56 lies within the radius of 78, while the corner is about 93 away and stays dark.
    EXPECT_THAT(AreLit({Place("Tray/1") + corner, Place("Tray/3") + beside, Place("Tray/3") - beside,
                        Place("Tray/4") + beside * 0.8f, Place("Tray/4") + corner}),
                ElementsAre(true, true, false, true, false));
    // The hole stays round although the multiplier halves one axis.
    EXPECT_EQ(ObjectOf<views::CircleMaskElementView>().Get<RectTransform>()->Size(), Vector2(156, 156));

    // The control moves after its hole was cut, and one frame must be enough for the hole to catch
    // up. The place is then read anew.
    Find("Tray/4")->Get<RectTransform>()->SetAnchoredPosition({0, 1200});
    Step();
    EXPECT_THAT(AreLit({Place("Tray/4") + beside * 0.8f}), ElementsAre(true));
}

TEST_F(VisualSteps, DrawSoftHolesAndHighlightedControls) {
    const Vector2 beside{-70, 0};
    // Taken once and used for three configs, so that the same pixels are compared. Tray/3 has no
    // hole and shows that the blackout is there.
    const std::vector places{Place("Tray/1") + beside, Place("Game/Timer") + Vector2(125, 0), Place("Tray/3") + beside,
                             Place("Game/Undo") + Vector2(0, 42)};
    Show(R"("blackout": true, "highlighted_elements": [{"element_id": "Undo"}],
            "masked_elements": [{"masked_element_id": "Number1"}, {"masked_element_id": "Timer", "mask_type": "Circle"}])");
    if (LONG_RUNS) SavePicture("lessons/soft_holes");
    EXPECT_THAT(AreLit(places), ElementsAre(true, true, false, true));
    // Without holes the same places are dark, so the light before came from the holes and the
    // highlight.
    Show(R"("blackout": true)");
    EXPECT_THAT(AreLit(places), testing::Each(false));
    // Show looks after half a second, well before the delay of two is over, so nothing is dark
    // yet.
    Show(R"("blackout": true, "mask_delay": 2)");
    EXPECT_THAT(AreLit(places), testing::Each(true));
}

TEST_F(VisualSteps, MoveTheHandInALoopAndLeaveItStillInThePool) {
    const std::string moving = R"("show_hand": true, "hand_config": {"touch_element_id": "Notes"}, "move_hand": true,
        "move_config": {"to_element_id": "Undo", "speed": 20, "looping": true, "looping_delay": 0.2})";
    Show(moving, 0.1f);
    SceneObject& hand = ObjectOf<views::HandView>();
    const auto reaches = [&](const char* path) {
        return RunUntil([&] { return (PlaceOf(hand) - Place(path)).Length() < 1; }, 2);
    };
    // The order matters: coming back to Notes and then reaching Undo again proves the loop, not
    // just one move.
    EXPECT_TRUE(reaches("Game/Undo") && reaches("Game/Notes") && reaches("Game/Undo"));

    // Before the hand has begun.
    Show(moving, 0.1f);
    // Takes the hand away at once. A movement that was not stopped with its step would still shift
    // the hand in the pool, so its position is watched for a second.
    Show(R"("skip_steps": true)", 0.1f);
    const engine::Vector3 in_the_pool = hand.Position();
    EXPECT_FALSE(RunUntil([&] { return hand.Position() != in_the_pool; }, 1));
    Show(moving, 0.1f);
    // Replaced before its delay of one second is over. The next check runs for two, long enough
    // for a late hand or an old movement to show itself.
    Show(R"("show_hand": true, "hand_config": {"touch_element_id": "Timer", "delay": 1})", 0.1f);
    Show(R"("show_hand": true, "hand_config": {"touch_element_id": "Number2"})", 0.1f);
    EXPECT_FALSE(reaches("Game/Undo"));
    // One hand, at the control of the last step, means that nothing of the earlier steps was left
    // behind.
    EXPECT_EQ(Find("Hands")->Children().size(), 1u);
    EXPECT_LT(Distance("Hands/Figure", "Tray/2"), 40);

    Show(
        R"("show_hand": true, "hand_config": {"touch_element_id": "Timer", "visual_type": "Arrow", "point_element_corner": "BottomCenter"})");
    // The arrow points at the bottom edge, 42 below the centre of the timer.
    EXPECT_NEAR(Place("Game/Timer").y - PlaceOf(ObjectOf<views::HandView>()).y, 42, 1);
}

TEST_F(VisualSteps, PlaceAndSizeTheirWords) {
    // Left open on purpose: each use adds its own fields and the brace that closes the box config.
    const std::string box =
        R"("show_message_box": true, "message_box_config": {"message_text_localization_key": "Tutorials/Row")";
    Show(
        box +
        R"(, "override_box_size": true, "box_size": [700, 500], "background_sprite_id": "Card", "offset": [0, 100, 0]})");
    // This reference is kept across the next Show, so it relies on the same box being used again.
    // That also checks that the forced size of 700 by 500 does not stick to it.
    const RectTransform& rectangle = *Find("Messages/Box")->Get<RectTransform>();
    EXPECT_EQ(rectangle.Size(), Vector2(700, 500));
    EXPECT_EQ(Find("Messages/Box")->Get<engine::ui::Image>()->Sprite()->name, "round_34");
    // The offset lifts the box by 100, from 960 to 1060.
    EXPECT_LT((Place("Messages/Box") - Vector2(540, 1060)).Length(), 1);
    Show(box + R"(, "parent_element_id": "Timer"})");
    EXPECT_EQ(rectangle.Size().x, 1000);
    EXPECT_LT(rectangle.Size().y, 300);
    EXPECT_LT(Distance("Messages/Box", "Game/Timer"), 1);

    Show(
        R"("show_bubble": true, "bubble_config": {"parent_element_id": "Undo", "is_top_forced": true, "is_pointer": false,
            "message_text_localization_key": "Skip"})");
    EXPECT_EQ(TextOf("Bubbles"), "Skip");
    EXPECT_FALSE(Sees("Bubbles/Tail"));
    // Forced to the top, the bubble lies above its control, and it also reaches to the left of it.
    EXPECT_GT(Place("Bubbles/Box").y, Place("Game/Undo").y);
    EXPECT_LT(Place("Bubbles/Box").x, Place("Game/Undo").x);
}

TEST_F(VisualSteps, PointAtObjectsOfTheBoardThroughProxiesAndPassDragsOn) {
    using namespace ui_framework::windows;
    auto& elements = Get<RegisteredUiElementsStorage>();
    auto& thing = World().New("Thing").Add<RegisteredUiElement>();
    thing.id = "thing";
    // The thing is an object of the world, put where the camera shows it at (300, 1200), so the
    // proxy has to turn a world position into a screen one.
    thing.GetObject().SetPosition(Get<render::IGameRenderManager>().LocationCamera().ScreenToWorld({300, 1200, 0}));
    auto& pad = Find("Game/Timer")->NewChild("Pad").Add<RegisteredPointerEventHandlerUiElement>();
    pad.id = "pad";
    pad.pointer_event_handler = pad.GetObject().Add<PointerEventHandler>();
    elements.Register("Game", std::vector<engine::Ref<RegisteredUiElement>>{thing, pad});
    int drags = 0;
    const auto listening = pad.pointer_event_handler->BeginDrag.Subscribe([&](const auto&) { ++drags; });

    // The second round registers the same proxy id again, after Show has removed the first step. A
    // handler left over from that step would count a drag twice.
    for (int round = 1; round <= 2; ++round) {
        Show(R"("element_proxies": [{"parent_element_id": "thing", "proxy_element_id": "proxy", "size": [80, 80]}],
                "pointer_event_handler_elements": ["pad"])");
        EXPECT_LT((PlaceOf(elements.GetElement("Game", "proxy").GetObject()) - Vector2(300, 1200)).Length(), 1);
        Drag(Place("Game/Timer"), {500, 500});
        EXPECT_EQ(drags, round);
    }
    Visuals().RemoveStep("");
    // The proxy leaves the storage together with its step.
    EXPECT_FALSE(elements.TryGetElement("Game", "proxy"));
}

TEST_F(VisualSteps, CharactersComeSpeakAndGo) {
    const auto owl = Block("AddTutorialCharacterBlock", R"("config": {"id": "a", "template_id": "Owl",
        "position": [300, -300], "show_first": true, "blackout": true})");
    const auto bubble = Block("AddTutorialCharacterBubbleBlock", R"("config": {"character_id": "a",
        "bubble_orientation": "TopRight", "show_hand": true, "localization_key": "Tutorials/GotIt"})");
    ExpectError("Can not add bubble view: there is no character view with id a!");
    // No character is there yet, so the bubble has nobody to belong to.
    Do({bubble});
    for (int round = 0; round < 2; ++round) {
        // Adding the owl again under the same id succeeds, but must not make a second figure.
        EXPECT_EQ(Do({owl, owl, bubble}), Success);
        EXPECT_EQ(Find("Figures")->Children().size(), 1u);
        // The position counts from the middle of the screen: 540 + 300 and 960 - 300.
        EXPECT_LT((Place("Figures/Body") - Vector2(840, 660)).Length(), 1);
        EXPECT_EQ(TextOf("Bubbles"), "Got it");
        EXPECT_FALSE(Sees("Bubbles/Hand"));
        // The hand comes late, so it is looked for both at once and after a wait.
        Run(3.2f);
        EXPECT_TRUE(Sees("Bubbles/Hand"));
        if (LONG_RUNS) SavePicture("lessons/character");

        if (round == 0) {
            // In this round the bubble goes first and then the owl, and the block ends when the
            // owl is gone. In the other round the owl leaves with its bubble still up.
            Do({Block("RemoveTutorialCharacterBubbleBlock", R"("character_id": "a")")});
            EXPECT_FALSE(Sees("Bubbles/Box"));
            Do({Block("RemoveTutorialCharacterBlock", R"("character_id": "a")")});
        } else {
            Do({Block("RemoveTutorialCharacterBlock", R"("character_id": "a", "wait_remove_completed": false)")});
            // Without the wait the block ends while the owl is still leaving, and a second is
            // given for the rest.
            EXPECT_TRUE(Sees("Figures/Body"));
            Run(1);
        }
        EXPECT_FALSE(Sees("Figures"));
    }
}

} // namespace
} // namespace tutorial

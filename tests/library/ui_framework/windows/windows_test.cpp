/*
 * Drives the window manager through opening, blocking and closing windows made from small
 * templates. The fixture receives the manager's callbacks and makes a view for each window, and
 * both write to one list, so the order between view and manager can be compared. Windows form a
 * stack: opening one blocks the one below, and closing it unblocks and resumes that one. The tests
 * near the end cover the scale of canvases, the camera and the choice of a canvas template.
 */
#include <gmock/gmock.h>

#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/image.h"
#include "library/ui_framework/pool/pool_manager.h"
#include "library/ui_framework/windows/buttons_pool.h"
#include "library/ui_framework/windows/registered_elements.h"
#include "library/ui_framework/windows/synchronous_window_provider.h"
#include "library/ui_framework/windows/ui_config.h"
#include "library/ui_framework/windows/windows_manager_builder.h"

namespace ui_framework::windows {
namespace {

using engine::LogChannel;
using engine::Rectangle;
using engine::graphics::Screen;
using engine::scene::Template;
using engine::scene::World;
using engine::ui::Button;
using testing::ElementsAre;

std::vector<std::string> heard;
// Runs once inside the next Clear, so that a test can open or close windows in the middle of a
// close.
std::function<void()> on_clear;

// A view that reports a click on any of its buttons as an action with the button's name.
class View final : public IElementView, IBlockableView {
public:
    View(SceneObject& object, std::string token) : object_(object), token_(std::move(token)) { Note("made"); }

    SceneObject* GetSceneObject() const override { return object_.Get(); }
    // The view is its own blockable. The interface asks a const method for a mutable pointer,
    // hence the cast.
    IBlockableView* BlockableView() const override { return const_cast<View*>(this); }
    engine::Event<const CustomObjectTokenArgs&>& ActionDone() override { return actions_.ActionDone; }
    void SetParent(SceneObject& canvas) override {
        Note("parent");
        object_->SetParent(&canvas, engine::scene::Placement::KeepLocal);
    }
    void SetViewInfrastructure(const IInfrastructureHolder&) override { Note("infrastructure"); }
    void Initialize() override {
        Note("initialize");
        // Finds just the buttons that exist at this moment. One that is added under the window
        // later is not reported by this view.
        for (Button* const button : object_->FindAll<Button>())
            buttons_.Subscribe(button, [this, button] {
                actions_.OnActionDone(button->GetObject().name);
                // Uses the view after the action, which may have closed the window. The text is
                // heard only if the view is kept alive until its click handler ends.
                Note("still there");
            });
    }
    void ApplySafeArea(const Rectangle& area) override { Note("area " + engine::ToText(int(area.height))); }
    void UnsubscribeAllActions() override { buttons_.UnsubscribeAll(); }
    void Clear() override {
        Note("clear");
        // Empties the hook before it runs, since a hook that closes another window leads to a
        // nested Clear, which would otherwise run it again.
        if (on_clear) std::exchange(on_clear, {})();
    }
    void Block() override { Note("view blocked"); }
    void Unblock() override { Note("view unblocked"); }

private:
    void Note(const std::string& what) const { heard.push_back(token_ + " " + what); }

    engine::Ref<SceneObject> object_;
    std::string token_;
    ActionContainer actions_;
    ButtonsPool buttons_;
};

// Plays two parts for the manager: through IWindowObjectCallbacks it makes the views, through
// IWindowCallbacks it hears what happens to the windows. The members are built before the
// constructor's body runs, so the manager exists before there are any templates and has to look
// them up when a window is loaded.
struct WindowsTest : testing::Test, IWindowObjectCallbacks, IWindowCallbacks {
    WindowsTest() {
        heard.clear();
        safe_area.Initialize();
        auto canvas = World::NewPattern("Canvas");
        canvas->Add<engine::ui::Canvas>();
        canvas->Add<engine::ui::CanvasScaler>();
        canvas->Add<engine::ui::GraphicRaycaster>();
        templates.canvases = {{.canvas = std::make_shared<Template>(std::move(canvas))}};
        // The model holder is added here and not in AddTemplate, so that a test can also make a
        // template without one.
        for (const char* const token : {"Home", "Shop", "Offer"}) AddTemplate(token).Add<WindowModelHolder>();
    }
    void OnWindowShowed(WindowController& window, const ICustomObject&) override { Note(window, "showed"); }
    void OnWindowClosed(WindowController& window) override { Note(window, "closed"); }
    void OnWindowBlocked(WindowController& window) override { Note(window, "blocked"); }
    void OnWindowUnblocked(WindowController& window) override { Note(window, "unblocked"); }
    void OnWindowResumed(WindowController& window) override { Note(window, "resumed"); }
    static void Note(const WindowController& window, const std::string& what) {
        heard.push_back(window.WindowToken() + " " + what);
    }

    // Adds the template of a window that is filled by one button.
    SceneObject& AddTemplate(std::string token) {
        auto root = World::NewPattern(token);
        // Taken before root is moved into the template. The move hands over the pointer and leaves
        // the object where it is, so the reference stays good for the caller.
        SceneObject& object = *root;
        // The view passes this name on as the token of the action, so tests look for
        // "Close_Window".
        SceneObject& button = object.NewChild("Close_Window");
        button.Add<engine::ui::RectTransform>();
        button.Add<engine::ui::Image>();
        button.Add<Button>();
        templates.windows.push_back(
            {.window_token = std::move(token), .window = std::make_shared<Template>(std::move(root))});
        return object;
    }
    std::shared_ptr<IElementView> OnWindowObjectCreated(SceneObject& object, engine::ui::Canvas&,
                                                        const std::string& token) override {
        return std::make_shared<View>(object, token);
    }
    engine::Task<WindowPointer> Load(const char* token) { return windows.LoadWindow(token, {}, nullptr); }
    WindowPointer Open(const char* token) { return Load(token).Result(); }
    // Touches the middle of the screen, where the button of the topmost window lies, and steps the
    // world so that press and release are worked through.
    void Tap() {
        auto& finger = world.Part<engine::input::Input>();
        finger.Press(world.Part<Screen>().Size() / 2);
        finger.Release();
        world.Step(0.1f);
        world.Step(0.1f);
    }

    World world;
    pool::PoolManager pools;
    SynchronousWindowProvider templates;
    UiScriptableConfigProvider config;
    CanvasSafeAreaHelper safe_area{world};
    RegisteredUiElementsStorage elements;
    BaseViewInfrastructure infrastructure{safe_area, elements};
    // Keeps working with the config, templates and infrastructure declared above, so these must be
    // built before it and destroyed after it.
    std::unique_ptr<WindowsManager> manager = WindowsManagerBuilder::New()
                                                  .WithCanvasSettings(config)
                                                  .WithWindowsConfig(templates)
                                                  .WithWindowObjectCallbacks(*this)
                                                  .WithInfrastructure(infrastructure)
                                                  .WithEngineLogger()
                                                  .Build();
    WindowsManager& windows = *manager;
    // Declared last, so that it ends before the manager is destroyed.
    engine::Subscription notes = windows.AddWindowCallbacks(*this);
};

TEST_F(WindowsTest, CallbacksComeInOrderWhenWindowsOpenAndClose) {
    Open("Home");
    // "showed" comes before "initialize": a listener to OnWindowShowed meets a view that has not
    // yet looked for its buttons or received its area.
    EXPECT_THAT(heard, ElementsAre("Home made", "Home parent", "Home showed", "Home infrastructure", "Home initialize",
                                   "Home area 1920"));
    heard.clear();
    Open("Shop");
    // The window below is blocked before anything of the new one is made, first its view and then
    // the callback.
    EXPECT_THAT(heard, ElementsAre("Home view blocked", "Home blocked", "Shop made", "Shop parent", "Shop showed",
                                   "Shop infrastructure", "Shop initialize", "Shop area 1920"));
    heard.clear();
    EXPECT_TRUE(windows.CloseCurrentWindow());
    // The closed window is finished completely before the one below is unblocked, and "resumed"
    // comes last.
    EXPECT_THAT(heard,
                ElementsAre("Shop clear", "Shop closed", "Home view unblocked", "Home unblocked", "Home resumed"));
    heard.clear();
    EXPECT_TRUE(windows.CloseCurrentWindow());
    EXPECT_THAT(heard, ElementsAre("Home clear", "Home closed"));

    engine::LogCapture log;
    // Closing with nothing open is no error: it returns false and logs a line.
    EXPECT_FALSE(windows.CloseCurrentWindow());
    EXPECT_EQ(log.Lines().at(0).text, "WindowsManager Windows stack is empty");
}

TEST_F(WindowsTest, LaterWindowsAreDrawnAboveEarlierOnes) {
    std::vector<int> orders;
    std::vector<float> distances;
    for (const char* const token : {"Home", "Shop", "Offer"}) {
        const WindowPointer window = Open(token);
        orders.push_back(window->Canvas()->sorting_order);
        distances.push_back(window->Canvas()->plane_distance);
        EXPECT_EQ(window->Model().window_scene_object->Parent(), &window->Canvas()->GetObject());
    }
    // Each window has its own canvas. The sorting order starts at 5 and grows by 10 for each
    // window, the plane distance starts at -10 and grows by 1.
    EXPECT_THAT(orders, ElementsAre(5, 15, 25));
    EXPECT_THAT(distances, ElementsAre(-10, -9, -8));
}

TEST_F(WindowsTest, OpeningAWindowAgainReusesItsObjects) {
    // Instance ids count up with each new object, so the id of a throwaway object shows how many
    // were made in between.
    const auto next_id = [] { return World::NewPattern("")->InstanceId(); };
    const engine::Ref<SceneObject> object = Open("Home")->Model().window_scene_object;
    windows.CloseCurrentWindow();
    const int before = next_id();
    const WindowPointer window = Open("Home");
    // One more than before is the throwaway object itself, so opening Home again has made no
    // object at all.
    EXPECT_EQ(next_id(), before + 1);
    EXPECT_EQ(window->Model().window_scene_object, object);
    EXPECT_EQ(&WindowsManager::GetControllerByObject(*object), window.get());
    EXPECT_THROW(WindowsManager::GetControllerByObject(world.New("")), engine::KeyError);
}

TEST_F(WindowsTest, AWindowThatCannotOpenLeavesTheOneBelowBlocked) {
    // Has no WindowModelHolder, while "Empty" below has no window template. Together with an
    // unknown token these are the three ways to fail in the loop.
    AddTemplate("Bare");
    templates.windows.push_back({.window_token = "Empty"});
    const WindowPointer home = Open("Home");
    // Opening a window that is already on the stack is an error of the caller. It throws before
    // the current window is blocked.
    EXPECT_THAT([&] { Load("Home").Detach(); }, testing::ThrowsMessage<engine::StateError>(
                                                    "Window controller with type'Home' is already in the stack!"));
    EXPECT_FALSE(home->IsBlocked());
    for (const auto& [token, reason] : {std::pair{"Unknown", "Can't find reference for window type: Unknown"},
                                        {"Empty", "windowView of type 'Empty' is empty!"},
                                        {"Bare", "window Bare has no WindowModelHolder"}}) {
        engine::LogCapture log;
        // These failures don't throw: the result is null and the reason is logged.
        EXPECT_EQ(Open(token), nullptr);
        EXPECT_EQ(log.Count(LogChannel::Error, reason), 1);
        EXPECT_EQ(windows.GetCurrentWindowController(), home);
        // Home was blocked before the load failed and is not unblocked by itself. Whoever opened
        // the window has to call UnblockCurrentWindow.
        EXPECT_TRUE(home->IsBlocked());
        windows.UnblockCurrentWindow();
        EXPECT_FALSE(home->IsBlocked());
    }
}

TEST_F(WindowsTest, AWindowMayTakeTimeToLoad) {
    // Holds the loading back until the test completes it, so that the time in between can be
    // looked at.
    struct Slow : ILoadStrategy {
        engine::Task<> LoadWindow(std::string) override { return loaded.Task(); }
        engine::Completion<> loaded;
    } slow;
    const auto later = WindowsManagerBuilder::New().WithWindowsConfig(templates).WithCustomLoadStrategy(slow).Build();
    const auto loading = later->LoadWindow("Home", {}, nullptr);
    EXPECT_EQ(later->GetCurrentWindowController(), nullptr);
    slow.loaded.TrySet();
    // The window is there right after TrySet, without a step of the world.
    EXPECT_EQ(later->GetCurrentWindowController(), loading.Result());
    later->CloseCurrentWindow();
}

TEST_F(WindowsTest, AWindowCanBeClosedByAClickInsideIt) {
    const auto close = [this](WindowController& window, const CustomObjectTokenArgs& action) {
        heard.push_back(window.WindowToken() + " " + action.action_type_token);
        windows.CloseCurrentWindow();
    };
    engine::Subscriptions actions;
    actions += Open("Home")->WindowActionDone.Subscribe(close);
    actions += Open("Shop")->WindowActionDone.Subscribe(close);
    heard.clear();
    Tap();
    // Only the topmost window hears the tap. "Shop still there" comes after the whole close, so
    // the view outlived its window until the click handler was done.
    EXPECT_THAT(heard, ElementsAre("Shop Close_Window", "Shop clear", "Shop closed", "Home view unblocked",
                                   "Home unblocked", "Home resumed", "Shop still there"));
    // Raises the same event as a click, without a touch, and so closes Home too.
    windows.GetCurrentWindowController()->DoAction("Close_Window");
    EXPECT_EQ(windows.GetCurrentWindowController(), nullptr);
}

TEST_F(WindowsTest, AWindowTakesNoTouchesUntilItsLastHolderReleasesIt) {
    const WindowPointer home = Open("Home");
    int clicks = 0;
    const auto actions = home->ActionDone.Subscribe([&](const CustomObjectTokenArgs&) { ++clicks; });
    // Blocks belong to the object that the pointer holds, not to a number of calls, so any shared
    // pointer can serve as a holder.
    const auto booster = std::make_shared<int>();
    auto tutorial = std::make_shared<int>();
    heard.clear();
    home->Block(booster);
    home->Block(tutorial);
    home->Block(tutorial);
    home->Unblock(booster);
    Tap();
    EXPECT_EQ(clicks, 0);
    // Just the first block reaches the view. The booster's release changes nothing, because the
    // tutorial still holds the window.
    EXPECT_THAT(heard, ElementsAre("Home view blocked"));

    // The manager neither adds to the blocks of other holders nor removes them.
    Open("Shop");
    heard.clear();
    windows.CloseCurrentWindow();
    // The manager reports "Home unblocked" as it gives up its own block, but "Home view unblocked"
    // is missing because the tutorial's block remains.
    EXPECT_THAT(heard, ElementsAre("Shop clear", "Shop closed", "Home unblocked", "Home resumed"));
    EXPECT_TRUE(home->IsBlocked());

    // The window must not own its holders: a block lapses when its holder is destroyed without
    // having called Unblock.
    tutorial = nullptr;
    // The time is computed once, when the function is made, so the clock stands still two seconds
    // ahead.
    engine::Clock::Set([later = engine::Clock::UtcNow() + engine::TimeSpan::Seconds(2)] { return later; });
    EXPECT_FALSE(home->IsBlocked());
    // The clock is shared by the whole program, so the fixed time must not outlast this test.
    engine::Clock::Set({});
    Tap();
    EXPECT_EQ(clicks, 1);
}

TEST_F(WindowsTest, AClosingWindowMayOpenAndCloseOthers) {
    const WindowPointer home = Open("Home");
    Open("Shop");
    // Offer opens while Shop is still closing. The rest of that close must not unblock Home, which
    // now lies below Offer.
    on_clear = [&] { Open("Offer"); };
    windows.CloseCurrentWindow();
    EXPECT_EQ(windows.GetCurrentWindowController()->WindowToken(), "Offer");
    EXPECT_TRUE(home->IsBlocked());

    // Offer has already left the stack when its Clear runs, so the inner call closes Home and not
    // Offer again.
    on_clear = [&] { windows.CloseCurrentWindow(); };
    windows.CloseCurrentWindow();
    EXPECT_EQ(windows.GetCurrentWindowController(), nullptr);
}

TEST_F(WindowsTest, BlockingAClosedWindowDoesNotBlockTheNextOne) {
    const WindowPointer closed = Open("Shop");
    windows.CloseCurrentWindow();
    int clicks = 0;
    const auto actions = Open("Home")->ActionDone.Subscribe([&](const CustomObjectTokenArgs&) { ++clicks; });
    // A caller may keep the pointer after the close. Blocking through it must not touch anything
    // that the next window now uses.
    closed->Block();
    Tap();
    EXPECT_EQ(clicks, 1);
}

TEST_F(WindowsTest, OpenWindowsFollowTheSafeArea) {
    Open("Home");
    Open("Shop");
    windows.CloseCurrentWindow();
    heard.clear();
    world.Part<Screen>().SetSafeArea({0, 0, 1080, 1800});
    world.Part<Screen>().SetSafeArea({0, 0, 1080, 1800});
    // Shop is closed and no longer follows, and setting the same area a second time tells nobody.
    EXPECT_THAT(heard, ElementsAre("Home area 1800"));

    SceneObject& part = windows.GetCurrentWindowController()->Canvas()->GetObject().NewChild("part");
    // The anchors are the edges of the area as fractions of the 1080 x 1920 screen: 54 / 1080 =
    // 0.05 on the left, (54 + 972) / 1080 = 0.95 on the right and 1824 / 1920 = 0.95 at the top.
    part.Add<SafeAreaHelperComponent>().ApplySafeArea({54, 0, 972, 1824});
    EXPECT_EQ(part.Get<engine::ui::RectTransform>()->MinimumAnchor(), engine::Vector2(0.05f, 0));
    EXPECT_EQ(part.Get<engine::ui::RectTransform>()->MaximumAnchor(), engine::Vector2(0.95f, 0.95f));
}

TEST_F(WindowsTest, AWindowReportsTheActionsOfNestedElements) {
    NestedWindowsManager& nested = NestedWindowsManager::Current();
    const WindowPointer home = Open("Home");
    SceneObject& window = *home->Model().window_scene_object;
    SceneObject& element = window.NewChild("element");
    // Made after Home's own view looked for its buttons, so only the view of the nested element
    // can report it.
    SceneObject& button = element.NewChild("Buy");
    button.Add<Button>();
    heard.clear();
    nested.AddLinkedWindow(window, element);
    // Adding the same element again makes no second view. The list also lacks "parent" and
    // "showed", since the element stays where it is in the window.
    nested.AddLinkedWindow(window, element);
    EXPECT_THAT(heard, ElementsAre("Home made", "Home infrastructure", "Home initialize", "Home area 1920"));

    std::vector<std::string> actions;
    const auto listener =
        home->WindowActionDone.Subscribe([&](WindowController& by, const CustomObjectTokenArgs& action) {
            actions.push_back(by.WindowToken() + " " + action.action_type_token);
            // Removes the element while its own click is being handled. The view still has to last
            // until the handler ends.
            nested.RemoveLinkedWindow(element.InstanceId());
        });
    button.Get<Button>()->onClick.Raise();
    EXPECT_THAT(actions, ElementsAre("Home Buy"));
    EXPECT_EQ(heard.back(), "Home still there");
    world.Step(0.1f);
    heard.clear();
    button.Get<Button>()->onClick.Raise();
    world.Part<Screen>().SetSafeArea({0, 0, 1080, 1800});
    // Neither the click nor the new area reaches the removed view. The one line comes from the
    // window's own view.
    EXPECT_THAT(heard, ElementsAre("Home area 1800"));
    // The first argument must be the object of an open window, and a plain child of one is
    // refused.
    EXPECT_THROW(nested.AddLinkedWindow(element, button), engine::KeyError);
}

// --- how canvases fill the screen ---

TEST(CanvasSettingsProvider, ScalesByTheHeightMoreOnWideScreens) {
    World world;
    UiScriptableConfigProvider config;
    const CanvasSettingsProvider settings(config, world);
    const auto factor = [&](int width, int height) {
        world.Part<Screen>().SetPhone(width, height);
        return settings.MatchFactor();
    };
    EXPECT_FLOAT_EQ(factor(1080, 1920), 0.2f);
    // A ratio of 1.5 lies between the two ends: 0.425 is 0.2 plus 0.375 of the 0.6 up to 0.8.
    EXPECT_NEAR(factor(1500, 1000), 0.425f, 0.0001f);
    EXPECT_FLOAT_EQ(factor(2400, 1080), 0.8f);
    // Equal limits leave no range to interpolate over. A square screen, with a ratio of 1, then
    // gets the same 0.2 as a tall one.
    config.adjust_match_factor_settings = {.min_resolution = 1, .max_resolution = 1};
    EXPECT_FLOAT_EQ(factor(1000, 1000), 0.2f);
}

TEST_F(WindowsTest, OpeningAWindowConfiguresItsCamera) {
    auto& camera = world.New("Camera").Add<engine::graphics::Camera>();
    config.window_canvas_config.inherit_parent_camera_size = true;
    // In the default render mode the canvas gets no camera, yet the size of the given camera is
    // still adjusted.
    EXPECT_FALSE(windows.LoadWindow("Home", {}, camera).Result()->Canvas()->camera);
    EXPECT_EQ(camera.orthographic_size, 9.6f);
    // Replaced after Home was opened and used for Shop, so the settings are read at each opening.
    config.window_canvas_config = {.render_mode = engine::ui::RenderMode::Camera, .main_camera_size = 5};
    const WindowPointer shop = windows.LoadWindow("Shop", {}, camera).Result();
    EXPECT_EQ(shop->Canvas()->camera.Get(), &camera);
    EXPECT_EQ(camera.orthographic_size, 5);
}

TEST(SynchronousWindowProvider, FallsBackToTheDefaultCanvas) {
    SynchronousWindowProvider templates;
    // The patterns are alike, but each call makes a new template, so comparing pointers tells
    // which one was chosen.
    const auto make = [] { return std::make_shared<Template>(World::NewPattern("")); };
    templates.canvases = {{WindowCanvasConfigType::Default, make()}, {WindowCanvasConfigType::Shrink, make()}};
    templates.windows = {{"Home", WindowCanvasConfigType::Shrink, make()},
                         {"Shop", WindowCanvasConfigType::Expand, make()}};
    engine::LogCapture log;
    const auto canvas_of = [&](const char* token) { return templates.GetCanvasByWindowType(token).Result(); };
    EXPECT_EQ(canvas_of("Home"), templates.canvases[1].canvas);
    // Shop asks for Expand, which no canvas offers, and so gets the default, as does a token
    // without any entry.
    EXPECT_EQ(canvas_of("Shop"), templates.canvases[0].canvas);
    EXPECT_EQ(canvas_of("Unknown"), templates.canvases[0].canvas);
    EXPECT_EQ(log.Count(LogChannel::Plain, "U"), 1);
    templates.OnLoaded();
    templates.windows.push_back({"Home"});
    // OnLoaded accepted the list while the tokens were unique. A second "Home" makes it throw.
    EXPECT_THROW(templates.OnLoaded(), engine::KeyError);
}

} // namespace
} // namespace ui_framework::windows

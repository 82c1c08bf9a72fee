// Scenarios and windows that do what a test tells them, in the real game and with the real movements.
#pragma once

#include <gmock/gmock.h>

#include "engine/animation/animator.h"
#include "engine/graphics/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/packs/api/configs.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "game/window_layer/views/action_buttons.h"
#include "game/window_layer/views/bound_view.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "tests/game/played_game.h"

namespace window_layer::test_windows {

using ui_framework::navigation::NavigationManager;
using ui_framework::windows::TemplatePointer;
using ui_framework::windows::WindowsManager;

// Called in every hook of every scenario and view, with whose it is and its name.
using Hook = std::function<void(const std::string& who, std::string_view hook)>;

// Holds a reference to the Hook, not a copy, so a function assigned to the fixture's `hook` later
// is heard by models that already exist. The Hook must outlive the model.
struct TestViewModel : IViewModelMarkup {
    TestViewModel(std::string name, const Hook& hook) : name(std::move(name)), hook(hook) {}
    std::string name;
    const Hook& hook;
};

// Stands twice in each made window, on the root and on its child "Element". Only the root's has
// `element` set.
struct TestView : BaseSpecificUiElementView<TestViewModel> {
    Ref<TestView> element;
    bool is_started = false;

    void Call(std::string_view hook) const {
        // An empty std::function throws when called, so without a model or a hook this does
        // nothing.
        if (const auto model = SharedViewModel(); model && model->hook) model->hook(model->name, hook);
    }
    void Bind(BindingsProvider& bindings) override {
        // The root gives its element a model of its own. For a window "Biome" that one is named
        // "Biome element", so a hook can tell the two apart. The inner view has no `element`,
        // which ends the chain there.
        if (element)
            bindings.BindInstance(element).ToModel(
                std::make_shared<TestViewModel>(ViewModel().name + " element", ViewModel().hook));
        Call("Bind");
    }
    void OnButtonsSubscribe(ButtonsPool&) override { Call("OnButtonsSubscribe"); }
    void OnStartActive() override {
        // The exchange hands back the old value, so a second start fails unless OnStopActive came
        // between.
        EXPECT_FALSE(std::exchange(is_started, true)) << ViewModel().name << " starts twice";
        Call("OnStartActive");
    }
    void Blocked() override { Call("Blocked"); }
    void Unblocked() override { Call("Unblocked"); }
    void OnButtonsUnsubscribe(ButtonsPool&) override { Call("OnButtonsUnsubscribe"); }
    void OnStopActive() override {
        is_started = false;
        Call("OnStopActive");
    }
    void Clear() override {
        BoundView::Clear();
        Call("Clear");
    }
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("element", &TestView::element);
    }
};

struct Answer {
    std::string text;
};

// Opens the window of its own name.
struct TestScenario : BaseWindowScenario {
    TestScenario(ScenarioType type, const Hook& hook) : BaseWindowScenario(type), hook(hook) {}

    void Call(std::string_view name) const {
        // The suffix keeps the scenario's calls apart from those of its window, whose model bears
        // the bare token.
        if (hook) hook(ScenarioToken() + " scenario", name);
    }
    engine::Task<> Open(const std::string& token) {
        return AddWindow(token, ICustomObject(std::make_shared<TestViewModel>(token, hook)));
    }
    // OnExecute does not open this one. A test does, by Open(SecondWindow()), and its actions are
    // already registered.
    std::string SecondWindow() const { return ScenarioToken() + "Second"; }

    void InitActionsStorage() override {
        // The handler takes `window` by value, since the loop variable is gone when a tap arrives.
        // The name is recorded before the hook runs, so a hook can already read it in `tapped`.
        for (const std::string& window : {ScenarioToken(), SecondWindow()})
            actions.AddAction(window, "OkButton", [this, window](const auto&) {
                tapped.push_back(window);
                Call("tap");
            });
        // The handler can't wait for the closing, so the task is let go to run on its own. Only
        // the window goes here, while the first window's close action completes the whole
        // scenario.
        actions.AddAction(SecondWindow(), "Close_Window", [this](const auto&) { CloseWindow().Detach(); });
        actions.AddAction(ScenarioToken(), "Close_Window", [this](const auto&) {
            if (closes) CompleteScenario(Answer{"back"});
        });
    }
    engine::Routine OnExecute() override {
        // Comes before `has_window` is read, so a hook can still decide here whether a window
        // opens.
        Call("OnExecute");
        if (!has_window) co_return;
        co_await Open(ScenarioToken());
        Call("opened");
    }
    ScenarioResult ClosedResult() const override { return Answer{"closed"}; }
    void Pause() override {
        BaseWindowScenario::Pause();
        Call("Pause");
    }
    void Resume(const ResumeScenarioModel& model) override {
        // Overwritten at each resume: a result of another type, or none, leaves "" and not the
        // answer of an earlier one. It is set before the base resumes, so "Resume" hooks find it
        // ready.
        answer = model.Result<Answer>() ? model.Result<Answer>()->text : "";
        BaseWindowScenario::Resume(model);
        Call("Resume");
    }
    engine::Task<> Finish() override {
        Call("Finish");
        return BaseWindowScenario::Finish();
    }

    using BaseWindowScenario::CloseWindow, BaseWindowScenario::CloseWindowInstantly;
    using BaseWindowScenario::CompleteModalScenario, BaseWindowScenario::CompleteScenario;
    const Hook& hook;
    // `has_window` is read once per OnExecute, `closes` at each tap of the first window's close
    // button, so a test may switch it while the window is open.
    bool has_window = true, closes = true;
    std::vector<std::string> tapped;
    std::string answer;
};

// Any window that is asked for: one button that fills it, and an element. Those of "Character" do not move.
struct TestTemplates : ui_framework::windows::IWindowsProvider, ui_framework::windows::ILoadStrategy {
    explicit TestTemplates(packs::configs::WindowsBundlesBundlesConfig& real) : real(real) {}

    // A test that sets `load` decides when loading ends, by the task it returns.
    engine::Task<> LoadWindow(std::string token) override { return load ? load(token) : engine::Task<>(); }
    engine::Task<TemplatePointer> GetCanvasByWindowType(std::string token) override {
        return real.GetCanvasByWindowType(token);
    }
    engine::Task<TemplatePointer> GetWindowReferenceByType(std::string token) override {
        if (token == "StartGame") co_return co_await real.GetWindowReferenceByType(token);
        // The real window is awaited even when the token was made before. Between the look into
        // `made` and the store there is no further wait, so overlapping requests for one token on
        // one thread share one template.
        const TemplatePointer example = co_await real.GetWindowReferenceByType("ComingSoon");
        if (!made[token]) made[token] = Make(token, *example->Root());
        co_return made[token];
    }

    // Builds root, "Element" and "Ok" inside each other, all covering their parent, so a tap at
    // the middle of the screen lands on the button. The CanvasGroup on the root is what Answers()
    // reads to see whether the window is visible.
    static TemplatePointer Make(const std::string& token, const SceneObject& example) {
        auto root = engine::scene::World::NewPattern(token);
        root->Add<engine::ui::RectTransform>().Cover();
        root->Add<ui_framework::windows::WindowModelHolder>().behavior = ui_framework::windows::WindowBehavior::Modal;
        root->Add<engine::ui::CanvasGroup>();
        // Matches by prefix, so the second window, "CharacterSecond", stands still too. The others
        // borrow the state machine of the example, which must therefore have an Animator.
        if (!token.starts_with("Character")) {
            root->Add<engine::animation::Animator>().machine = example.Get<engine::animation::Animator>()->machine;
            root->Add<AnimatorWindowAsyncFlowComponent>();
        }
        SceneObject& element = root->NewChild("Element");
        element.Add<engine::ui::RectTransform>().Cover();
        root->Add<TestView>().element = element.Add<TestView>();
        SceneObject& button = element.NewChild("Ok");
        button.Add<engine::ui::RectTransform>().Cover();
        button.Add<engine::ui::Image>();
        button.Add<Button>();
        button.Add<ActionButton>().action = UiElementActionType::OkButton;
        // Comes after the last child is added, because it reaches only the objects that are there
        // by now.
        root->SetLayerRecursively(engine::scene::ui_layer);
        return std::make_shared<engine::scene::Template>(std::move(root));
    }

    packs::configs::WindowsBundlesBundlesConfig& real;
    std::function<engine::Task<>(std::string token)> load;
    std::map<std::string, TemplatePointer> made;
};

// Begins with the window of `home`, in the place of the start window.
struct WindowLayerFixture : testing::Test {
    WindowLayerFixture() {
        // Home has to stay at the bottom of every test, so its close action is switched off before
        // it starts.
        home.closes = false;
        Navigation().CompleteCurrentScenario(nullptr, home.ScenarioToken());
        EXPECT_TRUE(game.RunUntil([&] { return home.IsRunning(); }));
        game.Settle();
    }
    // Runs before the members are destroyed. The game still has to go down, and its views and
    // scenarios may call the hook then, when the locals that a test's lambda captured are already
    // gone.
    ~WindowLayerFixture() override { hook = nullptr; }

    void Prepare(engine::Container& services) {
        services.Add<TestTemplates>()
            .As<ui_framework::windows::IWindowsProvider>()
            .As<ui_framework::windows::ILoadStrategy>();
        // The order is that of the references below: scenarios[0] is Biome and becomes `home`,
        // scenarios[4] is TotalBoosts and becomes `boosts`. Change both together.
        for (const ScenarioType type : {ScenarioType::Biome, ScenarioType::Investor, ScenarioType::Equipment,
                                        ScenarioType::Character, ScenarioType::TotalBoosts}) {
            const auto scenario = std::make_shared<TestScenario>(type, hook);
            services.AddShared(scenario).As<ui_framework::navigation::BaseScenario>();
            scenarios.push_back(scenario.get());
        }
    }
    static NavigationManager& Navigation() { return NavigationManager::Current(); }
    void Tap() { game.Tap(game.World().Part<engine::graphics::Screen>().Size() / 2); }

    // The scenario is active, and its window is on top, seen in full and hears a tap.
    testing::AssertionResult Answers(TestScenario& scenario) {
        // Gives movements half a second to end, since the alpha below must be exactly 1.
        game.Run(0.5f);
        const auto window = WindowsManager::Current().GetCurrentWindowController();
        if (!window || window != scenario.CurrentWindowController())
            return testing::AssertionFailure() << "on top is " << (window ? window->WindowToken() : "nothing");
        if (window->Model().window_scene_object->Get<engine::ui::CanvasGroup>()->alpha != 1)
            return testing::AssertionFailure() << window->WindowToken() << " can't be seen";
        scenario.tapped.clear();
        Tap();
        // Exactly one entry is wanted. With "Biome" on top, {"Biome", "Biome"} fails just as an
        // empty list or another window's name does.
        if (scenario.tapped != std::vector{window->WindowToken()})
            return testing::AssertionFailure()
                   << window->WindowToken() << (window->IsBlocked() ? " is blocked" : " does not answer");
        return testing::AssertionSuccess();
    }

    // Must be declared before `game`, as must `scenarios`: the constructor of `game` calls
    // Prepare, which uses both. The references after it need the game to be built already.
    Hook hook;
    std::vector<TestScenario*> scenarios;
    PlayedGame game{[this](engine::application::Application& application) { Prepare(application.services); }};
    TestScenario &home = *scenarios[0], &investor = *scenarios[1], &equipment = *scenarios[2],
                 &character = *scenarios[3], &boosts = *scenarios[4];
    TestTemplates& templates = game.Get<TestTemplates>();
};

} // namespace window_layer::test_windows

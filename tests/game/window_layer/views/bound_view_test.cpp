/*
 * Checks the base view from outside a real window: its blocking, cancelling, tagged bindings and
 * registered elements. Two tests need only a bare World, while the two that use the event bus or
 * the open windows run inside a PlayedGame. Each drives the view by hand in the order a window
 * would, so the order of calls is part of what is tested. What the view does is collected in
 * lists, which are compared whole, so a call too many fails as well as one too few.
 */
#include "game/packs/api/loading.h"
#include "library/ui_framework/bindings/binding_controller.h"
#include "tests/game/window_layer/test_windows.h"

namespace window_layer::test_windows {
namespace {

using testing::ElementsAre;

// Notes its blocking hooks in `heard` and opens up members of BoundView that the tests call
// directly.
struct View : EmptyUiElementView {
    void Blocked() override { heard.push_back("blocked"); }
    void Unblocked() override { heard.push_back("unblocked"); }
    using BoundView::CancelToken, BoundView::RegisterCustomElement, BoundView::subscriptions;
    std::vector<std::string> heard;
};

// Sets fields as a template does.
template <class T>
void Set(BoundView& view, std::string_view field, T value) {
    *static_cast<T*>(view.GetType().FindField(field)->In(dynamic_cast<void*>(&view))) = std::move(value);
}

TEST(BoundView, ShowsItsBlockerWhileAnybodyHoldsIt) {
    engine::scene::World world;
    auto& view = world.New("View").Add<View>();
    const Ref<SceneObject> blocker = world.New("Blocker");
    Set(view, "block_object", blocker);
    // Nobody holds the view yet, so this must neither be heard nor be counted against the Block
    // that follows.
    view.Unblock();
    view.Block();
    view.Block();
    // There are two holders now, the unnamed one, which blocked twice, and "tutorial". One
    // Unblock() frees the unnamed one entirely, and the blocker stays until "tutorial" lets go.
    // Hence one "blocked" and one "unblocked" for three Blocks.
    view.Block("tutorial");
    view.Unblock();
    EXPECT_TRUE(blocker->IsActive());
    view.Unblock("tutorial");
    EXPECT_FALSE(blocker->IsActive());
    EXPECT_THAT(view.heard, ElementsAre("blocked", "unblocked"));
}

TEST(BoundView, CancelsItsLoadsAndSubscriptionsWhenItIsCleared) {
    engine::scene::World world;
    auto& view = world.New("View").Add<View>();
    engine::Event<> changed;
    view.ResolveModel(ICustomObject(EmptyUiElementViewModel::Empty()));
    const auto first = view.CancelToken();
    view.ResolveModel(ICustomObject(EmptyUiElementViewModel::Empty()));
    view.subscriptions += changed.Subscribe([] {});
    view.Clear();
    // Cancel() gives false for a token that was cancelled before. The view's present token still
    // gives true, so a cleared view can start new loads.
    EXPECT_FALSE(first->Cancel());
    EXPECT_TRUE(view.CancelToken()->Cancel());
    EXPECT_FALSE(changed.HasListeners());
}

TEST(BoundView, ReportsTheElementsOfATaggedBindingOnTheBus) {
    struct Panel : EmptyUiElementView {
        void Bind(BindingsProvider& bindings) override { bindings.BindInstance(Ref(GetObject())).WithTag("price"); }
    };
    using game_foundation::custom_events::CustomEventTriggerType;
    PlayedGame game;
    auto& infrastructure = game.Get<IWindowInfrastructure>();
    std::vector<CustomEventTriggerType> heard;
    const auto listener = infrastructure.custom_events_manager.CustomEvent.Subscribe([&](const auto& event, auto&) {
        // The bus belongs to the whole game, so events without parameters or with another tag are
        // passed over.
        if (event.params && event.params->Find("tag") && *event.params->Find("tag") == engine::Value("price"))
            heard.push_back(event.event_type);
    });
    ui_framework::bindings::BindingController bindings;
    auto& panel = game.World().New("Panel").Add<Panel>();
    // As in every window, the bindings come first.
    bindings.Register(panel.GetObject(), ICustomObject(EmptyUiElementViewModel::Empty()));
    panel.ResolveInfrastructure(infrastructure);
    EXPECT_THAT(heard, ElementsAre(CustomEventTriggerType::ViewAttached));
    bindings.Unregister(panel.GetObject());
    EXPECT_THAT(heard, ElementsAre(CustomEventTriggerType::ViewAttached, CustomEventTriggerType::ViewDetached));
}

TEST(BoundView, RegistersItsElementsOnlyWhileItIsActive) {
    PlayedGame game;
    auto& view = game.World().New("View").Add<View>();
    const Ref element = view.GetObject().Add<RegisteredUiElement>();
    const Ref close = view.GetObject().Add<Button>();
    element->id = "Hint";
    Set(view, "registered_ui_elements", std::vector{element});
    Set(view, "buttons_close", std::vector{close});
    const auto is_found_in = [&](WindowType type) {
        return game.Get<IOpenWindows>().IsUiElementRegistered(type, "Hint");
    };

    ButtonsPool buttons;
    const auto actions = std::make_shared<ui_framework::windows::ActionContainer>();
    const auto listener =
        actions->ActionDone.Subscribe([&](auto& done) { view.heard.push_back(done.action_type_token); });
    // Decides where the elements go: "Game" puts "Hint" under WindowType::Game.
    view.SetWindowToken("Game");
    view.ResolveInfrastructure(game.Get<IWindowInfrastructure>());
    view.SubscribeActions(buttons, "Close_Window", actions);
    view.StartActive();
    view.RegisterCustomElement(WindowType::Undefined, element);
    close->onClick.Raise();
    EXPECT_TRUE(is_found_in(WindowType::Game));
    EXPECT_FALSE(is_found_in(WindowType::Undefined));

    view.UnsubscribeActions(buttons);
    view.StopActive();
    // The button is let go by now, so this click must add nothing: `heard` keeps the single
    // "Close_Window" of the first click.
    close->onClick.Raise();
    EXPECT_FALSE(is_found_in(WindowType::Game));
    EXPECT_THAT(view.heard, ElementsAre("Close_Window"));

    // Who hears of an earlier element closes the window.
    Set(view, "registered_ui_elements", std::vector{Ref(view.GetObject().Add<RegisteredUiElement>()), element});
    const auto closer = game.Get<IWindowInfrastructure>().registered_elements.ElementRegistered.Subscribe([&](auto&) {
        // The nameless element registers first, when "Hint" is not there yet, so the view is
        // stopped in the middle of its own registering. It must then leave "Hint" out, or the
        // element would stay registered for a view that is no longer active.
        if (is_found_in(WindowType::Game)) return;
        view.UnsubscribeActions(buttons);
        view.StopActive();
    });
    view.SubscribeActions(buttons, "Close_Window", actions);
    view.StartActive();
    EXPECT_FALSE(is_found_in(WindowType::Game));
}

} // namespace
} // namespace window_layer::test_windows

/*
 * Tests a controller that binds views to models and keeps them up to date. A test opens the
 * fixture's window with a function that declares bindings, and the controller then creates, fills,
 * shows or hides the elements. Later updates come from changed value models, from finished loads,
 * or from opening the window again. The tests check the texts of the views, the events reported by
 * the controller, and the log. A fake bundle library leaves loads open until a test ends them, and
 * the last group of tests has callbacks that disturb the very update that called them.
 */
#include <gmock/gmock.h>

#include "engine/graphics/renderer.h"
#include "engine/scene/world.h"
#include "library/bundles/references/loading.h"
#include "library/ui_framework/bindings/binding_controller.h"
#include "library/ui_framework/pool/pool_manager.h"
#include "tests/library/bundles/empty_bundle_library.h"

namespace ui_framework::bindings {
namespace {

using bundles::references::SceneObjectReference;
using bundles::references::SpriteReference;
using engine::LogChannel;
using engine::graphics::SpriteRenderer;
using engine::scene::Template;
using engine::scene::World;
using testing::ElementsAre;
using testing::IsEmpty;
using values::DynamicValueModel;
using Texts = std::vector<std::string>;

// The optional callback runs while a view is taking over this model, which lets a test act in the
// middle of an update.
struct TextModel : IViewModelMarkup {
    explicit TextModel(std::string text, std::function<void()> shown = {})
        : text(std::move(text)), shown(std::move(shown)) {}
    std::string text;
    std::function<void()> shown;
};
ViewModels Models(const Texts& texts) {
    ViewModels models;
    // An empty text stands for a missing model. It keeps its place in the list as a null pointer,
    // so {"f", "", "g", "h"} gives four entries of which three can be shown.
    for (const std::string& text : texts) models.push_back(text.empty() ? nullptr : std::make_shared<TextModel>(text));
    return models;
}

struct TextView : engine::scene::Component, IBindableView {
    std::string text;
    void ResolveModel(const ICustomObject& custom) override {
        // The local pointer keeps the model alive while its callback runs, even if the callback
        // ends the binding. The model must be a TextModel, as it is used without a check.
        const auto model = custom.GetValue<std::shared_ptr<TextModel>>();
        text = model->text;
        // This has to come after the text is set. The callback may close the window and so clear
        // this view, and a later assignment would bring the text back.
        if (model->shown) model->shown();
    }
    void Clear() override { text.clear(); }
};
// A view that shows its model in a nested view.
struct PanelView : TextView {
    Ref<TextView> title;
    void Bind(BindingsProvider& bindings) override {
        // The function reads the panel's text when the binding asks for the model, so the title is
        // derived from the panel's current model: "panel" gives "panel title".
        bindings.BindInstance(title).ToModel([this] { return std::make_shared<TextModel>(text + " title"); });
    }
    static void Describe(auto& type) { type.Field("title", &PanelView::title); }
};
// Gets its bindings from the test, so one view class serves all tests. The function must be set
// before the window is registered, because calling an empty one throws; Open takes care of that.
// Attached and detached elements are noted as "+tag" and "-tag", which requires tags to be
// strings.
struct WindowView : TextView {
    std::function<void(BindingsProvider&)> bind;
    void Bind(BindingsProvider& bindings) override { bind(bindings); }
    void ControllerOnAttachElement(const engine::Value& tag) override { heard.push_back("+" + tag.As<std::string>()); }
    void ControllerOnDetachElement(const engine::Value& tag) override { heard.push_back("-" + tag.As<std::string>()); }
    Texts heard;
};

// A bundle library whose loads end when the test says so.
struct Bundles : EmptyBundleLibrary {
    Operation LoadResource(const bundles::references::ResourceOptions& options) override {
        asked.push_back(options.id);
        loads.push_back(core::tasks::OperationFactory().CreateManualOperation(core::tasks::Begin::Now));
        // An asset listed as present ends its load before the operation is even returned, so
        // callers also meet operations that are already complete. The operation has to be stored
        // first, because End picks the last one.
        if (const auto asset = present.find(options.id); asset != present.end()) End(asset->second);
        return loads.back();
    }
    // Ends the last load, or the one with the given number.
    void End(const std::shared_ptr<engine::Asset>& asset, int load = -1) {
        // A null asset ends the load as failed. Loads are numbered from 0 in the order they were
        // asked for and are not removed, so a number stays valid for the whole test.
        loads[load < 0 ? loads.size() - 1 : std::size_t(load)]->Complete(asset != nullptr, asset);
    }
    Texts asked;
    std::vector<std::shared_ptr<core::tasks::IOperationControl>> loads;
    std::map<std::string, std::shared_ptr<engine::Asset>> present;
};

TemplatePointer MakeTemplate(const std::string& name) {
    auto pattern = World::NewPattern(name);
    pattern->Add<TextView>();
    return std::make_shared<Template>(std::move(pattern));
}

// Collects the controller's events as short texts and counts how often its queue of pending work
// runs empty. The window, its list and its title exist before a test begins, and the title is the
// first view below the window besides the list's content.
struct BindingsTest : testing::Test {
    BindingsTest() {
        bundles::references::BundleResourcesManagerProvider::Init(bundle_library);
        events += bindings.ProcessQueueCleared.Subscribe([this] { ++times_cleared; });
        events += bindings.NestedViewAdded.Subscribe(
            [this](SceneObject& root, SceneObject& view) { heard.push_back(root.name + " + " + view.name); });
        events += bindings.NestedViewRemoved.Subscribe([this](std::int32_t id) {
            // The event carries just an id, since the view may be gone by then, so the title is
            // the one view that can be told apart here.
            heard.push_back(id == title->GetObject().InstanceId() ? "- title" : "- other");
        });
    }
    // Adds a child with the given component to the window, or to the parent if there is one.
    template <class T>
    Ref<T> AddPart(const std::string& name, SceneObject* parent = nullptr) {
        return (parent ? *parent : window).NewChild(name).Add<T>();
    }
    // May be called again without closing, which binds the same window anew. The window's own text
    // is "window", so it leads the lists that TextsIn returns for an open window.
    void Open(std::function<void(BindingsProvider&)> bind) {
        window_view.bind = std::move(bind);
        bindings.Register(window, ICustomObject(std::make_shared<TextModel>("window")));
    }
    void Close() { bindings.Unregister(window); }
    // All texts below an object, from top to bottom.
    static Texts TextsIn(const SceneObject& object) {
        Texts texts;
        for (const TextView* const view : object.FindAll<TextView>())
            if (!view->text.empty()) texts.push_back(view->text);
        return texts;
    }

    // The order of these members matters. The window comes from the world, the list and the title
    // come from the window, and the subscriptions are dropped before the controller that they
    // belong to.
    World world;
    pool::PoolManager pools;
    std::shared_ptr<Bundles> bundle_library = std::make_shared<Bundles>();
    BindingController bindings;
    engine::Subscriptions events;
    Texts heard;
    int times_cleared = 0;
    WindowView& window_view = world.New("window").Add<WindowView>();
    SceneObject& window = window_view.GetObject();
    SceneObject& list = window.NewChild("list");
    const Ref<TextView> title = AddPart<TextView>("title");
};

TEST_F(BindingsTest, ReusesTheElementsOfAListThatChanges) {
    const Ref<TextView> row = AddPart<TextView>("row", &list);
    DynamicValueModel<Texts> texts({"a", "b", "c"});
    Open([&](BindingsProvider& provider) {
        provider.BindTemplate(row).ToListModel([&] { return Models(texts.Value()); }).UpdateWhen(texts);
    });
    EXPECT_THAT(TextsIn(list), ElementsAre("a", "b", "c"));
    const std::vector<TextView*> before = list.FindAll<TextView>();

    // Forgets the events of the first binding, so that the next check sees those of the update
    // alone.
    heard.clear();
    texts.SetValue({"d", "e"});
    EXPECT_THAT(TextsIn(list), ElementsAre("d", "e"));
    // The views are reused, yet the events report a full replacement: three removals, then an
    // addition for each of the two new models.
    EXPECT_THAT(heard,
                ElementsAre("- other", "- other", "- other", "window + row_default_[0]", "window + row_default_[1]"));
    texts.SetValue({"f", "", "g", "h"});
    EXPECT_THAT(TextsIn(list), ElementsAre("f", "g", "h"));
    // The same address as before the two updates shows that the first element was reused and not
    // created again.
    EXPECT_EQ(list.FindAll<TextView>()[0], before[0]);
    // The row in the scene serves as the template and stays hidden; the list shows copies of it.
    EXPECT_FALSE(row->GetObject().IsActive());
}

TEST_F(BindingsTest, ShowsAnElementOnlyWithAModelAndWhenItsStateAllows) {
    DynamicValueModel<bool> is_wanted, has_model;
    const Ref<SceneObject> badge = window.NewChild("badge");
    Open([&](BindingsProvider& provider) {
        provider.BindInstance(badge).ToState(is_wanted);
        provider.BindInstance(Ref(list)).ToState([] { return false; });
        provider.BindInstance(title)
            .ToModel([&]() -> ViewModelPointer {
                return has_model.Value() ? std::make_shared<TextModel>("title") : nullptr;
            })
            .UpdateWhen(is_wanted, has_model);
    });
    EXPECT_FALSE(badge->IsActive() || title->GetObject().IsActive() || list.IsActive());
    is_wanted.SetValue(true);
    EXPECT_TRUE(badge->IsActive());
    // The title is updated by this change too, but its model is still null, so it stays hidden.
    EXPECT_FALSE(title->GetObject().IsActive());
    has_model.SetValue(true);
    EXPECT_THAT(TextsIn(window), ElementsAre("window", "title"));
    has_model.SetValue(false);
    EXPECT_THAT(TextsIn(window), ElementsAre("window"));
}

TEST_F(BindingsTest, ReplacesElementsWhenTheirTemplateOrParentChanges) {
    const TemplatePointer first = MakeTemplate("first"), second = MakeTemplate("second");
    DynamicValueModel<bool> is_second;
    SceneObject& other_list = window.NewChild("other list");
    Open([&](BindingsProvider& provider) {
        provider.BindBlueprint<TextView>([&] { return is_second.Value() ? second : first; })
            .ToListModel(Models({"a", "b"}))
            .ToHierarchy([&]() -> SceneObject& { return is_second.Value() ? other_list : list; })
            .WithName("row")
            .UpdateWhen(is_second);
    });
    EXPECT_THAT(TextsIn(list), ElementsAre("a", "b"));
    is_second.SetValue(true);
    // Elements cannot move to the new template, so the old ones leave the first list and new ones
    // are taken for the other list.
    EXPECT_THAT(list.Children(), IsEmpty());
    EXPECT_THAT(TextsIn(other_list), ElementsAre("a", "b"));
    EXPECT_EQ(other_list.Children()[1]->name, "row");
    // The pool knows which template an object was made from, which proves that the second one was
    // used, as both would show the same texts.
    EXPECT_EQ(pools.GetPoolInstance(*other_list.Children()[1]).TemplateId(), second->Root()->InstanceId());
}

TEST_F(BindingsTest, TellsTheViewWhenAnElementWithATagComesOrGoes) {
    const Ref<TextView> row = AddPart<TextView>("row", &list);
    DynamicValueModel<Texts> texts({"a", "b"});
    DynamicValueModel<bool> is_shown;
    Open([&](BindingsProvider& provider) {
        provider.BindTemplate(row).ToListModel([&] { return Models(texts.Value()); }).UpdateWhen(texts).WithTag("row");
        provider.BindInstance(title).ToState(is_shown).WithTag("title");
        // This element has no tag, and the view hears nothing about it.
        provider.BindInstance(Ref(list));
    });
    EXPECT_THAT(std::exchange(window_view.heard, {}), ElementsAre("+row", "+row"));
    texts.SetValue({"c"});
    is_shown.SetValue(true);
    // Going from two rows to one detaches a single row, because the other is reused. Unlike the
    // nested view events, tags do not report reused elements again.
    EXPECT_THAT(std::exchange(window_view.heard, {}), ElementsAre("-row", "+title"));
    Close();
    EXPECT_THAT(window_view.heard, ElementsAre("-row", "-title"));
}

TEST_F(BindingsTest, LogsAnErrorForWhatCannotBeBound) {
    engine::LogCapture log;
    const Ref<SceneObject> badge = window.NewChild("badge");
    Open([&](BindingsProvider& provider) {
        provider.BindInstance(Ref<TextView>()).ToModel(std::make_shared<TextModel>("a"));
        provider.BindTemplate(Ref<TextView>()).ToListModel(Models({"a"}));
        provider.BindInstance(badge).TypeOf<TextView>().ToModel(std::make_shared<TextModel>("a"));
    });
    Close();
    // The first call removes the registration, so the second finds none and logs the error that is
    // counted below.
    Close();
    bindings.Register(list, {});
    EXPECT_EQ(log.Count(LogChannel::Error, "Element you try to bind is null"), 1);
    EXPECT_EQ(log.Count(LogChannel::Error, "TextView not found"), 1);
    EXPECT_EQ(log.Count(LogChannel::Error, "Object window weren't binding, nothing to remove!"), 1);
    // The total makes sure that no problem is logged more often than expected.
    EXPECT_EQ(log.Lines().size(), 4u);
}

TEST_F(BindingsTest, ReportsNestedViews) {
    const Ref<PanelView> panel = AddPart<PanelView>("panel");
    panel->title = title;
    Open([&](BindingsProvider& provider) {
        provider.BindInstance(panel).ToModel(std::make_shared<TextModel>("panel"));
    });
    EXPECT_THAT(TextsIn(window), ElementsAre("window", "panel title", "panel"));
    // The panel binds its title while it is being bound itself, so the inner view is reported
    // first. Both are reported with the window as their root, not the panel.
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("window + title", "window + panel"));

    // Registers the window on top of its first registration. The events then come in pairs, and a
    // single Close takes back both registrations.
    bindings.Register(window, ICustomObject(std::make_shared<TextModel>("again")));
    EXPECT_THAT(std::exchange(heard, {}),
                ElementsAre("window + title", "window + title", "window + panel", "window + panel"));
    Close();
    EXPECT_THAT(TextsIn(window), IsEmpty());
    EXPECT_THAT(heard, ElementsAre("- title", "- title", "- other", "- other"));
}

TEST_F(BindingsTest, KeepsTheElementsOfAViewThatIsBoundAgain) {
    const TemplatePointer row = MakeTemplate("row");
    Texts texts{"a", "b", "c"};
    const auto open = [&] {
        Open([&](BindingsProvider& provider) {
            for (const std::string& text : texts) {
                ElementBinder& binder = provider.BindBlueprint<TextView>(row).ToHierarchy(list);
                binder.ToModel(std::make_shared<TextModel>(text));
                // Marks the third element to be cleared by the next binding unless it is bound
                // again.
                if (text == "c") binder.ClearOnUpdate();
            }
        });
    };
    open();
    const std::vector<TextView*> before = list.FindAll<TextView>();
    texts = {"d"};
    open();
    // The second opening binds one element. It takes over the view of "a", while "b" stays
    // although nothing binds it now, and "c" goes because it was marked.
    EXPECT_THAT(TextsIn(list), ElementsAre("d", "b"));
    EXPECT_EQ(list.FindAll<TextView>()[0], before[0]);
}

TEST_F(BindingsTest, DestroyOnClearHidesPartsOfTheView) {
    const Ref<SceneObject> kept = window.NewChild("kept"), gone = window.NewChild("gone"), old = window.NewChild("old");
    Open([&](BindingsProvider& provider) {
        provider.BindInstance(kept);
        provider.BindInstance(gone).DestroyOnClear();
        provider.BindInstance(old).ClearOnUpdate();
    });
    // Leaves out the old part, which was marked to be cleared on update and therefore disappears.
    // The part marked with DestroyOnClear is bound again and stays until the window closes.
    Open([&](BindingsProvider& provider) {
        provider.BindInstance(kept);
        provider.BindInstance(gone).DestroyOnClear();
    });
    EXPECT_FALSE(old->IsActive());
    EXPECT_TRUE(gone->IsActive());
    Close();
    EXPECT_FALSE(gone->IsActive());
    EXPECT_TRUE(kept->IsActive());
}

TEST_F(BindingsTest, HasPendingOperationsUntilEverythingIsLoaded) {
    Open([&](BindingsProvider& provider) {
        // This is load 0 and the next reference is load 1. The title needs no load and is shown
        // while both are still open.
        provider.BindReference<TextView>(SceneObjectReference("row")).ToListModel(Models({"a", "b"}));
        provider.BindReference<TextView>(SceneObjectReference("missing")).ToModel(std::make_shared<TextModel>("c"));
        provider.BindInstance(title).ToModel(std::make_shared<TextModel>("title"));
    });
    EXPECT_TRUE(bindings.HasAnyPendingOperations());
    EXPECT_THAT(TextsIn(window), ElementsAre("window", "title"));
    // One finished load serves both models of the list, but the other load keeps the controller
    // busy, so the event must not come yet.
    bundle_library->End(MakeTemplate("row"), 0);
    EXPECT_THAT(TextsIn(window), ElementsAre("window", "title", "a", "b"));
    EXPECT_EQ(times_cleared, 0);

    engine::LogCapture log;
    // A failed load counts as finished too. Otherwise one missing asset would keep the window
    // pending forever.
    bundle_library->End(nullptr, 1);
    EXPECT_FALSE(bindings.HasAnyPendingOperations());
    EXPECT_EQ(times_cleared, 1);
    EXPECT_EQ(log.Count(LogChannel::Error, "missing"), 1);
}

TEST_F(BindingsTest, LoadsEachReferenceOnce) {
    DynamicValueModel<std::string> guid("slow");
    DynamicValueModel<bool> is_shown(true);
    bundle_library->present = {{"row", MakeTemplate("row")},
                               {"wrong", std::make_shared<bundles::references::ResourceCollection>()}};
    Open([&](BindingsProvider& provider) {
        provider.BindReference<TextView>([&] { return SceneObjectReference(guid.Value()); })
            .ToModel([&] { return std::make_shared<TextModel>(guid.Value()); })
            .ToState(is_shown)
            .UpdateWhen(guid);
    });
    // Hiding and showing the element while its load is still open must not ask for the same asset
    // again.
    is_shown.SetValue(false);
    is_shown.SetValue(true);
    EXPECT_THAT(bundle_library->asked, ElementsAre("slow"));
    guid.SetValue("row");
    EXPECT_THAT(TextsIn(window), ElementsAre("window", "row"));
    // This load was replaced by another one.
    bundle_library->End(MakeTemplate("slow"), 0);
    is_shown.SetValue(false);
    is_shown.SetValue(true);
    EXPECT_THAT(TextsIn(window), ElementsAre("window", "row"));
    EXPECT_THAT(bundle_library->asked, ElementsAre("slow", "row"));

    engine::LogCapture log;
    // The load succeeds but yields an asset of another type. The old element goes, one error names
    // the id, and nothing stays pending.
    guid.SetValue("wrong");
    EXPECT_THAT(TextsIn(window), ElementsAre("window"));
    EXPECT_THAT(bundle_library->asked, ElementsAre("slow", "row", "wrong"));
    EXPECT_EQ(log.Count(LogChannel::Error, "wrong"), 1);
    EXPECT_FALSE(bindings.HasAnyPendingOperations());
}

TEST_F(BindingsTest, LoadsSpritesOnlyForEmptyRenderers) {
    const auto sprite = std::make_shared<engine::graphics::Sprite>(
        std::make_shared<engine::graphics::Texture>(engine::graphics::Image{.width = 1, .height = 1}));
    const Ref<SpriteRenderer> icon = AddPart<SpriteRenderer>("icon"), full = AddPart<SpriteRenderer>("full");
    full->sprite = sprite;
    // The renderer already has a sprite, so binding just switches it on and asks for nothing. The
    // empty one stays off until its sprite arrives.
    full->SetEnabled(false);
    const auto open = [&] {
        Open([&](BindingsProvider& provider) {
            provider.BindSpriteReference(SpriteReference("full")).ToRender(full);
            provider.BindSpriteReference(SpriteReference("icon")).ToRender(icon);
        });
    };
    open();
    EXPECT_TRUE(full->IsEnabled());
    EXPECT_FALSE(icon->IsEnabled());
    EXPECT_THAT(bundle_library->asked, ElementsAre("icon"));
    Close();
    EXPECT_FALSE(bindings.HasAnyPendingOperations());
    // The load ends after the window was closed, so the sprite must not reach the renderer.
    bundle_library->End(sprite);
    EXPECT_EQ(icon->sprite, nullptr);

    open();
    // Ends the second load, as opening the window again asked for the sprite anew.
    bundle_library->End(sprite);
    EXPECT_TRUE(icon->IsEnabled() && icon->sprite);
}

TEST_F(BindingsTest, OpeningAWindowAgainReusesItsElements) {
    const Ref<TextView> row = AddPart<TextView>("row", &list);
    const auto open = [&] {
        Open([&](BindingsProvider& provider) { provider.BindTemplate(row).ToListModel(Models({"a", "b"})); });
    };
    open();
    Close();
    // Just the template row is left, because the elements went back to the pool.
    EXPECT_EQ(list.Children().size(), 1u);
    // A new object reveals the last id given out. If the next one made after opening has the id
    // that follows directly, the window was opened without creating an object.
    const std::int32_t last_object = engine::Object().InstanceId();
    open();
    EXPECT_THAT(TextsIn(list), ElementsAre("a", "b"));
    EXPECT_EQ(engine::Object().InstanceId(), last_object + 1);
}

// --- what bindings call may be what ends them ---

TEST_F(BindingsTest, AViewMayCloseItsWindowDuringAnUpdate) {
    const Ref<TextView> row = AddPart<TextView>("row", &list);
    DynamicValueModel<bool> changes;
    Open([&](BindingsProvider& provider) {
        provider.BindTemplate(row)
            .ToListModel([&] {
                ViewModels models = Models({"a", "b", "c"});
                // The second of three models closes the window from inside the update. The
                // controller must then give up the rest: neither "c" nor the title's new model may
                // be shown.
                if (changes.Value()) models[1] = std::make_shared<TextModel>("b", [this] { Close(); });
                return models;
            })
            .UpdateWhen(changes);
        provider.BindInstance(title).ToModel(std::make_shared<TextModel>("title")).UpdateWhen(changes);
    });
    heard.clear();
    changes.SetValue(true);
    EXPECT_THAT(TextsIn(window), IsEmpty());
    EXPECT_EQ(list.Children().size(), 1u);
    // The first element was added once before the window closed, and it must not be added again
    // afterwards.
    EXPECT_EQ(std::ranges::count(heard, "window + row_default_[0]"), 1);
    EXPECT_FALSE(bindings.HasAnyPendingOperations());
}

TEST_F(BindingsTest, AModelThatReplacesItselfStaysAliveMeanwhile) {
    DynamicValueModel<int> page;
    std::weak_ptr<TextModel> shown;
    Open([&](BindingsProvider& provider) {
        provider.BindInstance(title)
            .ToModel([&] {
                const auto model = std::make_shared<TextModel>("title");
                shown = model;
                return model;
            })
            .UpdateWhen(page);
    });
    // Keeps a handle to the first model, because the next update makes the variable point to the
    // second.
    const auto first = shown;
    page.SetValue(1);
    EXPECT_FALSE(first.expired());
    // The replaced model is let go with the next step of the world and not during the update, so
    // code that is still using it can finish.
    world.Step(0.1f);
    EXPECT_TRUE(first.expired());
}

// A view that changes the token to which it is bound.
struct MeddlingView : TextView {
    // The callbacks are static because the element is a copy of the template, and a test cannot
    // reach it before it is enabled. Each is emptied before it is called, so it runs once even if
    // it causes another enabling or clearing.
    inline static std::function<void()> on_enable, on_clear;
    void OnEnable() override {
        if (on_enable) std::exchange(on_enable, {})();
    }
    void Clear() override {
        TextView::Clear();
        if (on_clear) std::exchange(on_clear, {})();
    }
};

TEST_F(BindingsTest, AnElementMayChangeItsOwnTokenWhileItIsCreated) {
    const Ref<MeddlingView> row = AddPart<MeddlingView>("row", &list);
    DynamicValueModel<std::string> text("first");
    // Set after the row was added, so that the template itself cannot use up the callback. The
    // value then changes while the element is being created.
    MeddlingView::on_enable = [&] { text.SetValue("woken"); };
    Open([&](BindingsProvider& provider) {
        provider.BindTemplate(row).ToModel([&] { return std::make_shared<TextModel>(text.Value()); }).UpdateWhen(text);
    });
    EXPECT_THAT(TextsIn(list), ElementsAre("woken"));
    // One view, although the change came in the middle of the creation: the element must not be
    // made twice. The hidden template is not counted.
    EXPECT_EQ(list.FindAll<TextView>().size(), 1u);

    // Clearing the old content for "second" changes the value once more. The newest value must win
    // over the update that was under way.
    MeddlingView::on_clear = [&] { text.SetValue("cleared"); };
    text.SetValue("second");
    EXPECT_THAT(TextsIn(list), ElementsAre("cleared"));
    EXPECT_EQ(heard.back(), "window + row_default_[0]");
}

TEST_F(BindingsTest, KeepsWaitingWhenAReferenceChangesWhileItLoads) {
    DynamicValueModel<std::string> guid("first");
    Open([&](BindingsProvider& provider) {
        provider.BindReference([&] { return SceneObjectReference(guid.Value()); }).UpdateWhen(guid);
    });
    guid.SetValue("second");
    // The new load starts before the old one is given up, so the queue does not run empty in
    // between. The first load is never ended here, and the event still comes after the second.
    EXPECT_EQ(times_cleared, 0);
    bundle_library->End(MakeTemplate("second"));
    EXPECT_EQ(times_cleared, 1);
}

TEST_F(BindingsTest, WarnsOfDoubleRegistrationsAndOutdatedSprites) {
    engine::LogCapture log;
    bundle_library->present["sun"] = std::make_shared<engine::graphics::Sprite>(
        std::make_shared<engine::graphics::Texture>(engine::graphics::Image{.width = 1, .height = 1}));
    const Ref<SpriteRenderer> icon = AddPart<SpriteRenderer>("icon");
    // Opens the window three times without closing it, which gives two warnings about
    // registration. The second "sun" matches the sprite already shown; "moon" does not, and since
    // a filled renderer loads nothing, the old sprite stays with one warning.
    for (const char* const guid : {"sun", "sun", "moon"})
        Open([&](BindingsProvider& provider) { provider.BindSpriteReference(SpriteReference(guid)).ToRender(icon); });
    EXPECT_EQ(log.Count(LogChannel::Warning, "is registered again"), 2);
    EXPECT_EQ(log.Count(LogChannel::Warning, "icon keeps its old sprite"), 1);
}

TEST_F(BindingsTest, ADestroyedWindowIsNoLongerUpdated) {
    DynamicValueModel<bool> changes;
    int updates = 0;
    Open([&](BindingsProvider& provider) {
        // Counts how often the state is asked for, while its result stays true.
        provider.BindInstance(title).ToState([&] { return ++updates > 0; }).UpdateWhen(changes);
    });
    // Taken before the object is destroyed, so the later call still has a handle to pass.
    // Unregistering a destroyed window must be silent, unlike closing a living one twice.
    const Ref<SceneObject> root = window;
    window.Destroy();
    changes.SetValue(true);
    EXPECT_EQ(updates, 1);
    engine::LogCapture log;
    bindings.Unregister(root);
    EXPECT_THAT(log.Lines(), IsEmpty());
}

} // namespace
} // namespace ui_framework::bindings

/*
 * Checks how scene objects and plain objects are reused instead of being created again.
 * PoolManager picks a scheme for a template by its conditions, or the default pool when none fits,
 * and Instantiate wakes a sleeping copy before it makes a new one. Destroy puts a copy to sleep,
 * or removes it beyond the limit of the scheme, while Delete removes it for good. Later tests
 * cover logging, conditions read from data, templates loaded from a bundle, and PoolManagerNet for
 * objects outside the scene.
 */
#include <gmock/gmock.h>

#include "engine/graphics/particles.h"
#include "engine/scene/world.h"
#include "engine/ui/canvas.h"
#include "library/ui_framework/pool/bundle_resources.h"
#include "library/ui_framework/pool/conditions.h"
#include "library/ui_framework/pool/pool_manager_builder.h"
#include "library/ui_framework/pool/room.h"
#include "tests/library/bundles/empty_bundle_library.h"

namespace ui_framework::pool {
namespace {

using engine::scene::World;
using testing::ElementsAre;
using testing::IsEmpty;

// Compares the whole name, so in the fixture "cell" fits two schemes and "window" fits none.
struct NameCondition : IPoolCondition {
    explicit NameCondition(std::string name) : name(std::move(name)) {}
    bool ValidateTemplate(const SceneObject& pattern, std::string_view) const override { return pattern.name == name; }
    std::string name;
};
// A limit of 0 sets no bound: the rows pool holds five sleeping copies with it.
PoolScheme SchemeFor(std::string name, std::string pattern, int limit = 0) {
    return {.name = std::move(name), .limit = limit, .conditions = {std::make_shared<NameCondition>(pattern)}};
}

// The counts live on the copy itself, so they survive its sleep and tell how often this one copy
// was reused.
struct Handler : engine::scene::Component, IPoolHandler {
    int wakes = 0, sleeps = 0;
    void OnWakeUp() override { ++wakes; }
    void OnAsleep() override { ++sleeps; }
};

// Rings when a component is enabled, which shows whether a copy was ever active. The count is
// static, so it adds up over the copies and is not reset between tests.
struct Bell : engine::scene::Component {
    inline static int rings = 0;
    void OnEnable() override { ++rings; }
};

// The order of the schemes matters, since cells and second both take the cell template. Only cells
// has a limit, of one sleeping copy. The world is declared first, so it is destroyed last, after
// the pools and the templates.
struct PoolTest : testing::Test {
    World world;
    PoolManager pools{{SchemeFor("cells", "cell", 1), SchemeFor("second", "cell"), SchemeFor("rows", "row")}};
    std::unique_ptr<SceneObject> window = World::NewPattern("window");
    std::unique_ptr<SceneObject> cell = World::NewPattern("cell");
    std::unique_ptr<SceneObject> row = World::NewPattern("row");
};

TEST_F(PoolTest, WakesACopyBeforeItMakesANewOne) {
    window->NewChild("child").Add<Handler>();
    SceneObject& parent = world.New("parent");
    SceneObject& first = pools.Instantiate(*window, &parent);
    // The name is made of template, pool and number, here window, default and 0.
    EXPECT_EQ(first.name, "window_default_[0]");
    EXPECT_EQ(first.Parent(), &parent);
    first.SetLocalPosition({5, 0});
    pools.Destroy(first);
    // The second call finds the copy asleep and does nothing, which is why sleeps is 1 below.
    pools.Destroy(first);
    EXPECT_FALSE(first.IsActive());
    EXPECT_EQ(first.Parent(), world.FindRoot("Pool_default"));
    EXPECT_FALSE(pools.IsActive(first));

    // The sleeping copy outlasts a cleared world, and the next Instantiate returns this very
    // object.
    world.Clear();
    EXPECT_EQ(&pools.Instantiate(*window), &first);
    EXPECT_TRUE(first.IsActive());
    EXPECT_EQ(first.Parent(), nullptr);
    const Handler& handler = *first.Find<Handler>();
    // The first Instantiate counts as a wake too, so one sleep in between gives 2.
    EXPECT_EQ(handler.wakes, 2);
    EXPECT_EQ(handler.sleeps, 1);
    EXPECT_NE(&pools.Instantiate(*window), &first);
}

TEST_F(PoolTest, ChoosesTheFirstSchemeThatTakesTheTemplate) {
    // Without an identifier the manager chooses the pool itself. A given one overrides the first
    // match, as "second" does below.
    const auto pool_of = [&](const SceneObject& pattern, const PoolIdentifier& pool = {}) {
        return pools.GetPoolInstance(pools.Instantiate(pattern, nullptr, pool)).Identifier().ToString();
    };
    EXPECT_EQ(pool_of(*cell), "cells");
    EXPECT_EQ(pool_of(*cell, PoolIdentifier("second")), "second");
    EXPECT_EQ(pool_of(*window), "default");
    EXPECT_THROW(pool_of(*cell, PoolIdentifier("unknown")), engine::ArgumentError);
    // A template is not a copy in any pool, so the call is refused.
    EXPECT_THROW(pools.Destroy(*cell), engine::ArgumentError);
}

TEST_F(PoolTest, DestroysCopiesBeyondTheLimit) {
    SceneObject& first = pools.Instantiate(*cell);
    // A Ref turns false when its object is gone, so the test can ask about a destroyed copy, which
    // a plain reference would not allow.
    const engine::Ref<SceneObject> second = pools.Instantiate(*cell);
    pools.Destroy(first);
    // The limit of 1 bounds sleeping copies, not those in use. Both copies could exist, but first
    // already fills the only place, so second is really destroyed.
    pools.Destroy(*second);
    EXPECT_FALSE(second);
    // Three are asked for, but the only place is taken, so none is made. Once first is awake the
    // place is free, and the same request makes 1.
    EXPECT_EQ(pools.Preinstantiate(*cell, 3), 0);
    EXPECT_EQ(&pools.Instantiate(*cell), &first);
    EXPECT_EQ(pools.Preinstantiate(*cell, 3), 1);
}

TEST_F(PoolTest, CreatesSleepingCopiesInAdvance) {
    row->Add<Bell>();
    // With nothing to make, the root object of the pool is not created either.
    EXPECT_EQ(pools.Warm(*row, 0), 0);
    EXPECT_EQ(world.FindRoot("Pool_rows"), nullptr);
    EXPECT_EQ(pools.Preinstantiate(*row, 2), 2);
    // Warm fills up to a total, while Preinstantiate adds. Two copies exist, so 5 needs 3 more,
    // and 4 is then already exceeded.
    EXPECT_EQ(pools.Warm(*row, 5), 3);
    EXPECT_EQ(pools.Warm(*row, 4), 0);
    EXPECT_THROW(pools.Warm(*row, -1), engine::ArgumentError);
    EXPECT_EQ(world.FindRoot("Pool_rows")->Children().size(), 5u);
    // Copies made in advance must not be enabled even for a moment, so OnEnable first runs when
    // one is instantiated.
    EXPECT_EQ(Bell::rings, 0);
    EXPECT_EQ(pools.Instantiate(*row).name, "row_rows_[0]");
    EXPECT_EQ(Bell::rings, 1);
}

TEST_F(PoolTest, CountsTheCopiesInUseAndTheSleepingOnesOfOnePool) {
    const PoolIdentifier rows("rows");
    const auto counts = [&] {
        const PoolInfo info = pools.GetPoolInfo(rows);
        return std::pair(info.SceneObjectsCount(), info.PoolObjectsCount());
    };
    SceneObject& first = pools.Instantiate(*row);
    pools.Instantiate(*row);
    pools.Preinstantiate(*row, 1);
    // The pair holds the copies in use first, then the sleeping ones.
    EXPECT_EQ(counts(), std::pair(2, 1));
    pools.Instantiate(*row);
    pools.Instantiate(*window);
    // The third row wakes the prepared copy, which moves it from one count to the other. The
    // window lies in the default pool and is not counted.
    EXPECT_EQ(counts(), std::pair(3, 0));
    pools.Destroy(first);
    EXPECT_EQ(pools.GetPoolInfo(rows).pool_objects[0], engine::Ref(first));
    pools.Delete(first);
    EXPECT_EQ(counts(), std::pair(2, 0));
}

TEST_F(PoolTest, NeverReturnsADestroyedCopy) {
    SceneObject& first = pools.Instantiate(*row);
    pools.Destroy(first);
    pools.Delete(first);
    const engine::Ref<SceneObject> second = pools.Instantiate(*row);
    EXPECT_EQ(second->name, "row_rows_[0]");
    // This goes past the pool, which must still notice that the object is gone: the next copy gets
    // the number 0 once more.
    second->Destroy();
    EXPECT_EQ(pools.Instantiate(*row).name, "row_rows_[0]");
}

TEST_F(PoolTest, DeletesTemplatesAndPoolsWithTheirCopies) {
    std::vector<std::string> ends;
    // The event comes once for each pool that held the template, so deleting cell reports both
    // cells and second.
    const auto deleted = pools.OnContainerDeleted.Subscribe(
        [&](const PoolIdentifier& pool, std::int32_t) { ends.push_back(pool.ToString()); });
    const engine::Ref<SceneObject> used = pools.Instantiate(*cell),
                                   other = pools.Instantiate(*cell, nullptr, PoolIdentifier("second")),
                                   in_row = pools.Instantiate(*row), in_window = pools.Instantiate(*window);
    pools.Delete(cell->InstanceId());
    EXPECT_FALSE(used || other);
    EXPECT_TRUE(in_row);
    // FreePool removes the copies but leaves the root object, and it refuses the default pool.
    // DeleteAllPools removes the root as well and spares the default pool, so in_window lives on.
    pools.FreePool(PoolIdentifier("rows"));
    EXPECT_FALSE(in_row);
    EXPECT_NE(world.FindRoot("Pool_rows"), nullptr);
    EXPECT_THROW(pools.FreePool(PoolIdentifier("default")), engine::ArgumentError);
    pools.DeleteAllPools();
    EXPECT_EQ(world.FindRoot("Pool_rows"), nullptr);
    EXPECT_TRUE(in_window);
    // DestroyAll only puts the copies to sleep, so the template stays registered and no further
    // deletion is reported.
    pools.DestroyAll(PoolIdentifier("default"));
    EXPECT_FALSE(pools.IsActive(*in_window));
    EXPECT_THAT(pools.GetPoolTemplateIds(PoolIdentifier("default")), ElementsAre(window->InstanceId()));
    EXPECT_THAT(ends, ElementsAre("cells", "second", "rows"));
}

TEST_F(PoolTest, ATemplateMayBeUnloadedWhileItsCopiesFallAsleep) {
    const engine::Ref<SceneObject> first = pools.Instantiate(*window), second = pools.Instantiate(*window);
    // The handler deletes the template and both copies while DestroyAll is still going through
    // them. That loop must therefore not touch a copy that an earlier step has removed.
    const auto unload =
        pools.OnInstanceAsleep.Subscribe([&](PoolInstance& instance) { pools.Delete(instance.TemplateId()); });
    pools.DestroyAll(PoolIdentifier("default"));
    EXPECT_FALSE(first || second);
    EXPECT_THAT(pools.GetPoolTemplateIds(PoolIdentifier("default")), IsEmpty());
}

TEST_F(PoolTest, ACopyReturnsToThePoolWhenItsDestroyTokenIsRaised) {
    engine::Event<> token;
    SceneObject& object = pools.Instantiate(*row);
    pools.GetPoolInstance(object).DestroyIf(token);
    token.Raise();
    EXPECT_FALSE(pools.IsActive(object));
    pools.Instantiate(*row);
    // The token counts for one use of the copy. Raised again after the copy was woken, it must
    // leave it awake.
    token.Raise();
    EXPECT_TRUE(pools.IsActive(object));
}

struct Listener : IDefaultLogger {
    std::vector<std::string> lines;
    void Log(std::string_view tag, std::string_view message, const SceneObject*) override {
        lines.push_back(std::string(tag) + " " + std::string(message));
    }
};

TEST(Pool, LogsWhatHappens) {
    World world;
    const auto cell = World::NewPattern("cell");
    const auto logger = std::make_shared<Listener>();
    // A scheme without conditions takes every template, so the cell goes to cells.
    PoolManager pools({{.name = "cells"}}, logger);
    SceneObject& copy = pools.Instantiate(*cell);
    pools.Destroy(copy);
    pools.Instantiate(*cell);
    pools.Preinstantiate(*cell, 1);
    pools.Delete(copy);
    pools.Delete(cell->InstanceId());
    pools.DeleteAllPools();
    const std::string id = engine::ToText(cell->InstanceId());
    // The first deletion line comes from Delete(copy). The second is the prepared copy, which goes
    // with its container.
    EXPECT_THAT(logger->lines,
                ElementsAre("[PoolManager] PoolManager was initialized", "[PoolManager] Pool <b>cells</b> was create",
                            "[PoolManager] Container <b>" + id + "</b> was created",
                            "[PoolManager] SceneObject <b>cell</b> was been instantiated in the pool <b>cells</b>",
                            "[PoolManager] SceneObject <b>cell</b> has been filled asleep in the pool <b>cells</b>",
                            "[PoolManager] SceneObject <b>cell</b> was wake up in the pool <b>cells</b>",
                            "[PoolManager] SceneObject <b>cell</b> was been preinstantiated in the pool <b>cells</b>",
                            "[PoolManager] SceneObject <b>cell</b> has been deleted from the pool <b>cells</b>",
                            "[PoolManager] SceneObject <b>cell</b> has been deleted from the pool <b>cells</b>",
                            "[PoolManager] Container <b>" + id + "</b> was deleted",
                            "[PoolManager] Pool <b>cells</b> was delete"));
}

TEST(PoolIdentifier, HasAStableIdForEachName) {
    // Pins the exact number, so a change to how the ID is derived from the name fails here.
    EXPECT_EQ(PoolIdentifier("default").ID(), 4454908165566635970);
    EXPECT_EQ(PoolScheme{.name = ""}.Identifier(), PoolIdentifier("Pool Scheme"));
    EXPECT_THROW(PoolIdentifier(" "), engine::ArgumentError);
}

TEST(PoolStrategy, CanHideTheCanvasOfASleepingCopy) {
    World world;
    PoolManager pools({{.name = "windows", .strategy = std::make_shared<DisableCanvasStrategy>()}});
    const auto window = World::NewPattern("window");
    window->Add<engine::ui::Canvas>();
    SceneObject& object = pools.Instantiate(*window);
    const auto& canvas = *object.Get<engine::ui::Canvas>();
    pools.Destroy(object);
    // The copy itself stays active and only its canvas is off, so under this strategy IsActive of
    // the object does not tell whether it sleeps.
    EXPECT_TRUE(object.IsActive());
    EXPECT_FALSE(canvas.IsEnabled());
    pools.Instantiate(*window);
    EXPECT_TRUE(canvas.IsEnabled());
}

// Holds because the tests keep their managers in local variables or in the fixture, so none is
// left over.
TEST(Pool, CannotBeUsedBeforeItIsBuilt) { EXPECT_THROW(PoolManager::Current(), engine::StateError); }

TEST(PoolCondition, ChecksPropertiesOfTheTemplate) {
    // The types must be registered first, because FromValue finds the condition class by the
    // "type" entry that the lambda adds.
    RegisterTypes(engine::TypeList::Common());
    const auto cell = World::NewPattern("CellView");
    cell->SetLayer(5);
    cell->tag = "Board";
    SceneObject& dust = cell->NewChild("dust");
    dust.NewChild("cloud").Add<engine::graphics::ParticleSystem>();
    const auto holds = [&](const char* type, engine::Dictionary settings = {}) {
        settings["type"] = std::string("pool.") + type;
        return engine::FromValue<std::shared_ptr<IPoolCondition>>(settings)->ValidateTemplate(*cell, "");
    };
    EXPECT_TRUE(holds("LayerCondition", {{"layer", 5}}));
    EXPECT_FALSE(holds("LayerCondition", {{"layer", 0}}));
    EXPECT_TRUE(holds("NamePrefixCondition", {{"prefix", "Cell"}}));
    EXPECT_FALSE(holds("NamePrefixCondition", {{"prefix", "cell"}}));
    EXPECT_TRUE(holds("TagCondition", {{"tag", "Board"}}));
    EXPECT_FALSE(holds("TagCondition", {{"tag", "Map"}}));
    EXPECT_TRUE(holds("HasParticleSystemInChildren"));
    // The particle system lies two levels down and is not changed itself. An inactive parent is
    // enough to hide it from the condition.
    dust.SetActive(false);
    EXPECT_FALSE(holds("HasParticleSystemInChildren"));
}

// Bundle "cells" holds template "cell"; loads end when the test says so.
struct CellsBundle : EmptyBundleLibrary {
    Operation LoadResource(const bundles::references::ResourceOptions&) override {
        // Each call replaces the stored operation, so a test has to finish one load before it
        // starts the next.
        return loading = core::tasks::OperationFactory().CreateManualOperation(core::tasks::Begin::Now);
    }
    std::string GetMainBundleByAssetGuid(const std::string& guid) const override {
        return guid == "cell" ? "cells" : "";
    }

    std::shared_ptr<core::tasks::IOperationControl> loading;
};

TEST(PoolOfBundles, CreatesCopiesAfterTheirTemplateIsLoaded) {
    using bundles::references::SceneObjectReference;
    const auto bundle = std::make_shared<CellsBundle>();
    // Neither the builder nor InstantiateAsync is handed a library, so the provider has to be set
    // up before them.
    bundles::references::BundleResourcesManagerProvider::Init(bundle);
    const auto from_bundle = std::make_shared<BundleCondition>();
    from_bundle->bundle.SetGuid("cells");
    World world;
    const auto schemes = std::make_shared<ScriptablePool>();
    schemes->schemes = {{.name = "cells", .conditions = {from_bundle}}};
    const auto manager = PoolManagerBuilder::New().WithScriptablePool(schemes).WithBundleResources().Build();
    PoolManager& pools = *manager;
    const auto cell = std::make_shared<engine::scene::Template>(World::NewPattern("cell"));

    SceneObject& board = world.New("board");
    const auto copy = InstantiateAsync(SceneObjectReference("cell"), &board);
    EXPECT_FALSE(copy.IsDone());
    // SetData ends the load, and the copy is then made at once under the board given earlier.
    bundle->loading->SetData(std::shared_ptr<engine::Asset>(cell));
    EXPECT_EQ(copy.Result()->Parent(), &board);
    EXPECT_EQ(pools.GetPoolInstance(*copy.Result()).Identifier().ToString(), "cells");
    // The same template passed directly goes to default, as BundleCondition took it only when it
    // came through a bundle reference.
    EXPECT_EQ(pools.GetPoolInstance(pools.Instantiate(*cell->Root())).Identifier().ToString(), "default");
    // Removing the asset deletes the copies of its template, so even the result of the finished
    // operation turns empty.
    bundle->OnRemoveAsset.Raise("cell", cell->Root()->InstanceId());
    EXPECT_FALSE(copy.Result());

    engine::LogCapture log;
    const auto orphan = InstantiateAsync(SceneObjectReference("cell"), &board);
    // Three ways to fail follow: the parent is gone before the load ends, the asset is not a
    // template, and the load itself fails. Each gives an empty result and a logged error instead
    // of an exception.
    board.Destroy();
    bundle->loading->SetData(std::shared_ptr<engine::Asset>(cell));
    const auto wrong = InstantiateAsync(SceneObjectReference("cell"));
    bundle->loading->SetData(std::shared_ptr<engine::Asset>(std::make_shared<ScriptablePool>()));
    const auto failed = InstantiateAsync(SceneObjectReference("cell"));
    bundle->loading->TaskFail("no network");
    EXPECT_FALSE(orphan.Result() || wrong.Result() || failed.Result());
    EXPECT_EQ(log.Count(engine::LogChannel::Error), 3);
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "no network"), 1);
}

TEST(PlainObjects, AreReused) {
    // Static because a local class cannot use the automatic variables of its function.
    static int alive = 0;
    struct Thing : IPoolClassState {
        Thing() { ++alive; }
        ~Thing() override { --alive; }
    };
    const auto make = [] { return std::make_shared<Thing>(); };
    PoolManagerNet pool;
    // Nothing was prepared for this type yet, so the pool refuses the object.
    EXPECT_FALSE(pool.AddClassToPool(make()));
    pool.PreInstantiate<Thing>(make, 2);
    const auto first = pool.Create<Thing>();
    EXPECT_NE(pool.Create<Thing>(), first);
    // Create hands out prepared objects only. Both are in use, so it gives null instead of making
    // a third.
    EXPECT_EQ(pool.Create<Thing>(), nullptr);
    EXPECT_TRUE(pool.Delete(first));
    EXPECT_FALSE(pool.Delete(first));
    EXPECT_EQ(pool.Create<Thing>(), first);
    EXPECT_FALSE(pool.AddClassToPool(first));
    EXPECT_TRUE(pool.AddClassToPool(make()));
    pool.ReducePool<Thing>(2);
    // The test still holds first, so that is the one Thing left alive.
    EXPECT_EQ(alive, 1);
    // The pool gives up the object, but the shared pointer keeps it alive until the test ends.
    pool.DisposeObjectInPool(first);
    EXPECT_EQ(pool.Create<Thing>(), nullptr);
}

TEST(PoolScheme, IsFoundByItsNameAndTheLastChoiceCounts) {
    ScriptablePool asset;
    asset.schemes = {{.name = "cells", .limit = 3}, {.name = "rows"}};
    EXPECT_EQ(asset.GetPoolSchemeByName("cells").limit, 3);
    EXPECT_THROW(asset.GetPoolSchemeByName("windows"), engine::KeyError);

    World world;
    // WithScheme replaces the schemes given before instead of adding to them, so the pool cells is
    // unknown below.
    const auto pools = PoolManagerBuilder::New().WithSchemes(asset.schemes).WithScheme({.name = "all"}).Build();
    const auto cell = World::NewPattern("cell");
    EXPECT_EQ(pools->GetPoolInstance(pools->Instantiate(*cell)).Identifier().ToString(), "all");
    EXPECT_THROW(pools->GetPoolInfo(PoolIdentifier("cells")), engine::ArgumentError);
}

TEST(PoolScheme, ReadsItsStrategyFromData) {
    RegisterTypes(engine::TypeList::Common());
    // Texts name both the enumeration value and the strategy class, and the class can be found
    // only after RegisterTypes.
    const auto scheme = engine::FromValue<PoolScheme>(engine::Dictionary{
        {"limit_type", "Template"}, {"strategy", engine::Dictionary{{"type", "pool.DisableObjectStrategy"}}}});
    EXPECT_EQ(scheme.limit_type, PoolLimitType::Template);
    EXPECT_NE(dynamic_cast<const DisableObjectStrategy*>(scheme.strategy.get()), nullptr);
}

} // namespace
} // namespace ui_framework::pool

// Callers who load, unload, stop and forget in any order, also from within the events of their operations. Run with
// `./test --sanitize`, it finds what is used after it is gone.
#include <random>

#include "tests/library/bundles/library_test.h"

namespace bundles {
namespace {

// Act begins a random operation and may be called again from its events, so that calls nest and
// cut into each other. The bundles form a chain, "c" on "b" on "a", so that loads of one interfere
// with the others.
struct RandomUse : LibraryTest {
    RandomUse() {
        Add("a", Place::Server);
        Add("b", Place::Server, {"a"});
        Add("c", Place::Server, {"a", "b", "packaged"});
        Start();
    }

    // Everything random comes from one generator, so the seed that a failure names can be run
    // again.
    bool OneIn(unsigned count) { return random() % count == 0; }
    std::string Name() { return std::array{"a", "b", "c", "packaged"}[random() % 4]; }
    references::BundleOptions Options() {
        return {.id = Name(),
                .include_dependencies = OneIn(2),
                .unload_loaded = OneIn(2),
                .load_from_cache_only_after_fetch = OneIn(4),
                .queue_id = OneIn(2) ? "x" : "",
                .load_background = OneIn(2)};
    }

    void Act() {
        if (acts_left == 0) return;
        // Counted down before Begin, which may itself raise events that lead back here; this
        // bounds the nesting.
        --acts_left;
        const OperationPointer operation = Begin();
        if (!operation) return;
        operations.push_back(operation);
        if (!OneIn(4))
            subscriptions += operation->OnEventChangeState.Subscribe([this] {
                if (OneIn(2)) Act();
            });
    }
    OperationPointer Begin() {
        switch (random() % 9) {
            case 0:
                return library->LoadBundle(Options());
            case 1:
                return library->UnloadBundle(Options());
            case 2:
                return library->PreLoadBundle(Options());
            case 3:
                return references::LoadResource(references::ObjectReference("asset of " + Name()));
            case 4:
                return references::UnloadResource(references::ObjectReference("asset of " + Name()));
            case 5:
                return BeginPack();
            case 6:
                has_network = !has_network;
                ConnectionChanged.Raise();
                return nullptr;
            case 7:
                if (!operations.empty()) operations[random() % operations.size()]->Stop();
                return nullptr;
            default:
                // Forgets the operations while some may still be working and their handlers stay
                // subscribed.
                operations.clear();
                return nullptr;
        }
    }
    // Packs are let go while they work, or some time later.
    OperationPointer BeginPack() {
        // With just two names for all packs, new ones meet the work of older ones that had other
        // bundles.
        const auto pack = library->CreateBundlePack(OneIn(2) ? "pack" : "other pack", {Name(), Name()}, Options());
        if (packs.size() > 5) packs.clear();
        // One in three is kept; the test lets go of the rest as soon as their operation has begun.
        if (OneIn(3)) packs.push_back(pack);
        switch (random() % 3) {
            case 0:
                return pack->PreLoad();
            case 1:
                return pack->Load();
            default:
                return pack->Unload();
        }
    }

    std::mt19937 random;
    int acts_left = 0;
    std::vector<OperationPointer> operations;
    std::vector<std::shared_ptr<control::BundlePackControl>> packs;
    // Declared last and so destroyed first: the handlers use the members above.
    engine::Subscriptions subscriptions;
};

TEST_F(RandomUse, LeavesEveryBundleLoadable) {
    for (unsigned seed = 0; seed < 30; ++seed) {
        SCOPED_TRACE(seed);
        random.seed(seed);
        for (int i = 0; i < 200; ++i) {
            // Limits one call of Act and all that the events set off until the next one.
            acts_left = 300;
            Act();
            if (OneIn(3)) Run(float(random() % 64) / 64);
        }
        // The handlers go first, or the end of the remaining work would start new acts. An odd
        // number of changes may have left the network off.
        subscriptions = {};
        operations.clear();
        has_network = true;
        ConnectionChanged.Raise();
        Run(60);
        for (const char* const name : {"a", "b", "c", "packaged"})
            EXPECT_EQ(LoadText(name), std::string("text of ") + name);
    }
}

} // namespace
} // namespace bundles

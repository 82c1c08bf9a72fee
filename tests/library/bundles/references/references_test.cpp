/*
 * Checks the reference types and the free functions that pass them on to whichever library the
 * provider holds. The Library below answers at once with completed operations that carry the id
 * they were given, so a test can read back what arrived. Other tests cover how options are
 * converted and how references are read from and written to JSON.
 */
#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "engine/scene/world.h"
#include "library/bundles/references/loading.h"

namespace bundles::references {
namespace {

using core::tasks::OperationFactory;

// A library with one packaged bundle, "ui", that needs a downloaded one, "art".
class Library final : public IBundleResourcesManager {
public:
    OperationPointer LoadBundle(const BundleOptions& options) override { return Done(options.id); }
    OperationPointer UnloadBundle(const BundleOptions& options) override {
        // The flag is kept so that a test can see what the caller asked for.
        is_async = options.async_op;
        return Done(options.id);
    }
    OperationPointer LoadResource(const ResourceOptions& options) override {
        is_async = options.async_operation;
        // Null stands for an asset that the library doesn't know; the free functions have to turn
        // it into a failed operation.
        return options.id == "window" ? Done(options.id) : nullptr;
    }
    // Goes through LoadResource, so it records the flag and refuses unknown ids in the same way.
    OperationPointer UnloadResource(const ResourceOptions& options) override { return LoadResource(options); }
    std::string GetMainBundleByAssetGuid(const std::string& asset) const override {
        return asset == "window" ? "ui" : "";
    }
    const BundleBuildDetails* GetBundleDetails(const std::string& guid) const override {
        return guid == "ui" ? &ui : guid == "art" ? &art : nullptr;
    }
    // Gives one answer for both bundles, so differences in the tests come from the download type
    // and the dependencies.
    bool IsCached(const BundleBuildDetails&) const override { return is_cached; }

    static OperationPointer Done(const std::string& data) {
        return OperationFactory().CreateCompleteOperation(true, data);
    }
    BundleBuildDetails ui{.bundle_guid = "ui", .dependencies = {"art"}};
    BundleBuildDetails art{.bundle_guid = "art", .download_type = 2};
    bool is_cached = false, is_async = false;
};

TEST(References, LoadThroughTheLibraryWhileItIsThere) {
    const BundleReference bundle("ui");
    const SceneObjectReference window("window");
    const auto reason = [](const OperationPointer& operation) { return operation->GetReason().As<std::string>(); };
    // Without a library, a load still gives an operation, one that has failed with a reason, so
    // callers need no null check.
    EXPECT_EQ(reason(LoadBundle(bundle)), "LoadBundle(ui): module not init");
    EXPECT_FALSE(IsContainsAsset(bundle, "window"));
    EXPECT_EQ(GetBundleDetails(bundle), nullptr);
    // This one has no neutral answer to give, so it throws.
    EXPECT_THROW(IsExternal(bundle), engine::KeyError);

    auto library = std::make_shared<Library>();
    BundleResourcesManagerProvider::Init(library);
    EXPECT_THAT(bundle.ToString(), testing::HasSubstr(")_Bundle()_Guid(ui)_Hash()_DownloadType(Internal)"));
    EXPECT_EQ(window.ToString(),
              "SceneObjectReference_Guid(window)_BundleGuid(ui)_RequiredType(engine::scene::Template)_ImporterType("
              "engine::scene::Template)");
    EXPECT_EQ(LoadResource(window)->GetData().As<std::string>(), "window");
    // The library returned null here, and the caller gets a reason with the id in it.
    EXPECT_EQ(reason(UnloadResource(SpriteReference("lost"))), "UnloadResource(lost): object not exist");
    EXPECT_EQ(CreateBundleReference(window), bundle);
    EXPECT_EQ(CreateBundleReference(SpriteReference("lost")).Guid(), "");
    EXPECT_TRUE(IsContainsAsset(bundle, "window"));
    EXPECT_FALSE(IsContainsAsset(bundle, ""));
    EXPECT_FALSE(IsExternal(bundle));
    // "ui" is packaged, so it counts as cached though the library says false. With dependencies,
    // "art" of download type 2 is asked about as well, and that one is not there.
    EXPECT_TRUE(IsCached(bundle, Dependencies::LeftOut));
    EXPECT_FALSE(IsCached(bundle, Dependencies::Included));
    library->is_cached = true;
    EXPECT_TRUE(IsCached(bundle, Dependencies::Included));

    // The provider doesn't keep the library alive: once the test lets go of it, loads fail again.
    library = nullptr;
    EXPECT_TRUE(LoadResource(window)->IsFailed());
}

TEST(References, TellTheLibraryWhetherTheCallerWouldWait) {
    const auto library = std::make_shared<Library>();
    BundleResourcesManagerProvider::Init(library);
    const SceneObjectReference window("window");
    // Calls with Yes and then with No, and reads the flag after both, so a flag that is stuck at
    // either value fails. LoadBundle is left out because the Library above doesn't record its
    // flag.
    const auto is_told = [&](auto operation, const auto& reference) {
        operation(reference, Async::Yes);
        const bool is_async = library->is_async;
        operation(reference, Async::No);
        return is_async && !library->is_async;
    };
    EXPECT_TRUE(is_told(LoadResource, window));
    EXPECT_TRUE(is_told(UnloadResource, window));
    EXPECT_TRUE(is_told(UnloadBundle, BundleReference("ui")));
}

TEST(References, OptionsKeepTheirBundleWhenAConverterHasNoOther) {
    BundleOptions options{.id = "map"};
    options.ChangeGuid([](const std::string& id) { return id + " 2"; });
    // Neither a converter without an answer nor an empty function may clear the id, so "map 2"
    // from the first one stays.
    options.ChangeGuid([](const std::string&) { return std::nullopt; });
    options.ChangeGuid({});
    EXPECT_EQ(options.id, "map 2");
}

struct Window {
    SceneObjectReference blueprint;
    BundleReference bundle;
    // The names given here are the keys in the JSON.
    static void Describe(auto& type) {
        type.Field("blueprint", &Window::blueprint);
        type.Field("bundle", &Window::bundle);
    }
};

TEST(References, AreReadFromEveryFormTheyHadInData) {
    // A reference may be a plain string or an object. In the object the guid is taken from
    // "_bundleGuid" when "_guid" is empty.
    const auto window =
        engine::FromValue<Window>(engine::ReadJson(R"({"blueprint":"a","bundle":{"_guid":"","_bundleGuid":"b"}})"));
    EXPECT_EQ(window.blueprint, SceneObjectReference("a"));
    EXPECT_EQ(window.bundle, BundleReference("b"));
    // Whatever form was read, the plain string is written.
    EXPECT_EQ(engine::WriteJson(engine::ToValue(window)), R"({"blueprint":"a","bundle":"b"})");

    ResourceCollection collection;
    collection.DescribedType()->Read(
        *engine::ReadJson(R"({"references":["a","b"],"references_names":["x","x","y"]})").If<engine::Dictionary>(),
        &collection);
    // The first of two equal names wins, so "x" is "a" and not "b". "y" is the third name for only
    // two references, so it has none.
    EXPECT_EQ(*collection.GetReferenceByName("x"), ObjectReference("a"));
    EXPECT_EQ(collection.GetReferenceByName("y"), nullptr);
}

} // namespace
} // namespace bundles::references

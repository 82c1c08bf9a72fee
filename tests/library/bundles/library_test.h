// A device of its own with a bundle library on it. Its bundles are made in memory, and served from this machine.
#pragma once

#include <gmock/gmock.h>
#include <zlib.h>

#include "engine/data/json.h"
#include "engine/files/files.h"
#include "engine/scene/world.h"
#include "library/bundles/control/manager.h"
#include "library/bundles/references/loading.h"
#include "library/core/io/hash_utils.h"
#include "tests/engine/files/temporary_folder.h"
#include "tests/engine/net/local_server.h"
#include "tests/library/bundles/bundle_file.h"

namespace bundles {

using control::BundleResourcesManager;
using delivery::BundleBuildDetails;
using references::OperationPointer;

// The fixture plays the backend too: the library asks it for addresses through IServer, then
// fetches the files from `server`. A test adds bundles, calls Start, and steps the world until its
// operations end.
class LibraryTest : public testing::Test, protected delivery::IServer {
protected:
    enum class Place { Packaged, Server };

    LibraryTest() {
        engine::files::SetDataFolder(device.path / "data");
        // Inline jobs do their work in the test's own thread, so results depend on the frames
        // stepped and not on scheduling.
        engine::Waits::SetJobs(engine::Waits::Jobs::Inline);
        std::filesystem::create_directories(Packaged() / "bundles");
        Add("packaged", Place::Packaged);
    }
    ~LibraryTest() override {
        // The library goes before the world it was built in. The job mode and data folder are
        // global, so they are put back for the next test.
        library = nullptr;
        world = nullptr;
        engine::Waits::SetJobs(engine::Waits::Jobs::OnThreads);
        engine::files::SetDataFolder({});
    }
    std::filesystem::path Packaged() const { return device.path / "packaged" / "BundleResources"; }

    // --- making bundles, as the content build does ---
    const BundleBuildDetails& Add(const std::string& name, Place place, std::vector<std::string> dependencies = {}) {
        // The same bytes are kept for the server, so checksum, hash and size below describe
        // exactly what it sends.
        const std::string file = files[name] = MakeBundleFile(name);
        BundleBuildDetails bundle{name, name, std::uint32_t(crc32(0, (const Bytef*)file.data(), uInt(file.size())))};
        // The hash is the first 32 of the 64 hex digits of the SHA-256.
        bundle.hash = core::io::HexDigest(core::io::Digest::Sha256, file, core::io::Letters::Lower).substr(0, 32);
        bundle.dependencies = std::move(dependencies);
        bundle.file_size = std::int32_t(file.size());
        bundle.download_type = place == Place::Packaged ? 1 : 2;
        if (place == Place::Packaged) engine::files::WriteFile(Packaged() / "bundles" / bundle.hash, file);
        manifest.bundles.push_back(bundle);
        // The reference points into a vector, so the next Add may invalidate it.
        return manifest.bundles.back();
    }
    // The name must have been added, since the result is dereferenced unchecked.
    const BundleBuildDetails& Details(const std::string& name) const { return *manifest.GetByGuid(name); }

    // --- the program ---
    void Start(std::string external_manifest = {}) {
        engine::Dictionary assets;
        engine::List bundles, contents;
        for (const auto& bundle : manifest.bundles) {
            bundles.push_back(bundle.bundle_guid);
            // The two lists run in parallel: entry i of "a" names the assets of bundle i of "g",
            // such as "asset of winter" for "winter".
            contents.push_back(engine::Dictionary{{"n", engine::List{"asset of " + bundle.bundle_guid}}});
        }
        engine::files::WriteFile(Packaged() / "manifest.json", engine::WriteJson(engine::ToValue(manifest)));
        engine::files::WriteFile(Packaged() / "AssetsToBundlesMap.txt",
                                 engine::WriteJson(engine::Dictionary{{"g", bundles}, {"a", contents}}));
        // The old library must be gone before its world and assets are replaced below.
        library = nullptr;
        world = std::make_unique<engine::scene::World>();
        if (before_build) before_build();
        engine_assets = std::make_unique<engine::assets::Assets>(device.path / "packaged");
        library = BundleResourcesManager::Build({.assets = *engine_assets,
                                                 .server = *server_of_library,
                                                 .manifest = std::move(external_manifest),
                                                 .mock = mock});
    }
    void Run(float seconds) {
        // 1/64 is exact in binary, so the sum gathers no error. Run(2.9f) makes 186 steps, which
        // is 2.90625 seconds.
        for (float passed = 0; passed < seconds; passed += 1 / 64.f) world->Step(1 / 64.f);
    }
    // Runs frames until the operation has ended, for a minute at most.
    const OperationPointer& Run(const OperationPointer& operation) {
        // That is 3840 frames. An operation that hasn't ended by then is returned still in
        // process, and its state tells so.
        for (int i = 0; i < 64 * 60 && operation->IsProcess(); ++i) world->Step(1 / 64.f);
        return operation;
    }
    static std::string Reason(const OperationPointer& operation) {
        return operation->IsFailed() ? core::runtime::ToText(operation->GetReason())
                                     : engine::ToText(operation->State());
    }
    // Loads the bundle's asset by a reference, and answers with its text or the error.
    std::string LoadText(const std::string& name) {
        const auto loaded = Run(references::LoadResource(references::ObjectReference("asset of " + name)));
        const auto asset = loaded->GetData().Object<engine::Asset>();
        const auto text = std::dynamic_pointer_cast<engine::assets::TextAsset>(asset);
        // A load that succeeds without a text asset answers "Success", which differs from the
        // texts that tests expect.
        return loaded->IsSuccess() && text ? text->text : Reason(loaded);
    }

    // --- the server ---
    engine::Task<Answer> GetBundlesList(std::vector<std::string> hashes) override {
        // Counted before the silence, so a request left unanswered shows up too.
        ++list_requests;
        // The caller waits until the test completes `silence`.
        if (silence) return silence->Task();
        Answer answer{.error = list_error};
        for (const std::string& hash : hashes) {
            const auto bundle = std::ranges::find(manifest.bundles, hash, &BundleBuildDetails::hash);
            // A hash that no bundle has and a bundle that the test hides are reported alike, as
            // missing.
            if (bundle == manifest.bundles.end() || unknown_to_server.contains(bundle->bundle_guid))
                answer.data.missing.push_back(hash);
            else
                answer.data.bundles.push_back({{server.Address(bundle->bundle_guid)}, hash});
        }
        return answer;
    }
    bool IsNetwork() const override { return has_network; }
    bool IsReachable() const override { return has_network; }

    // A test may put another server here before Start, but not null, as Start dereferences it.
    delivery::IServer* server_of_library = this;
    std::optional<delivery::MockBundleOperationParameters> mock;
    // Declared before the library and the server, so the folder outlives both.
    TemporaryFolder device;
    delivery::BundleBuildManifest manifest;
    std::map<std::string, std::string> files;
    std::set<std::string> unknown_to_server;
    std::string list_error;
    std::optional<engine::Completion<Answer>> silence;
    int list_requests = 0;
    bool has_network = true;
    // Alters the file of a bundle before the server sends it.
    std::function<std::string(std::string file)> change = &engine::net::LocalServer::Good;
    // Cuts the name out of the request line: in "GET /winter HTTP/1.1" it begins at 5 and the next
    // space is at 11, so 6 characters are taken. A name that was not added makes files.at throw.
    // The handler uses `files` and `change`, which are declared earlier and so outlive the server.
    engine::net::LocalServer server{
        [this](const std::string& request) { return change(files.at(request.substr(5, request.find(' ', 5) - 5))); }};

    // Called at every start, when there is a world but no library yet.
    std::function<void()> before_build;

    std::unique_ptr<engine::scene::World> world;
    std::unique_ptr<engine::assets::Assets> engine_assets;
    std::shared_ptr<BundleResourcesManager> library;
};

} // namespace bundles

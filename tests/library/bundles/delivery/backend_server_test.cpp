// From a reference to a bundle that is not on the device, through the backend client to the stand-in backend and back.
#include "library/bundles/delivery/backend_server.h"

#include "library/server/client/module/builder.h"
#include "stand_ins/backend/requests/requests.h"
#include "tests/library/bundles/library_test.h"

namespace bundles {
namespace {

using stand_ins::backend::Backend;
using stand_ins::backend::Call;
using stand_ins::backend::Fault;

constexpr const char* list_request = "in.get_bundles_list";

// Joins the library to the backend within the process: BackendServer asks the client, the client
// calls the host, and the backend answers from the folder of served files.
class BundlesFromBackend : public LibraryTest {
protected:
    BundlesFromBackend() {
        std::filesystem::create_directories(served);
        const std::string hash = Add("winter", Place::Server).hash;
        // The served file is named by its hash, the same value that the list request sends.
        engine::files::WriteFile(served / hash, files["winter"]);
        AddBundles(backend, served);
        server_of_library = &backend_server;
        // The hook makes a new client each time it runs; the lambda of backend_server looks the
        // client up when called and so gets the current one.
        before_build = [this] {
            ::server::RlvClientBuilder builder;
            builder.SetServerUrl(Backend::address).SetAppServerDomainName("grove").Parameters().SetDeviceId("phone");
            client = builder.Build();
        };
    }
    // The library uses backend_server, which dies before the members of the base class, so the
    // library has to go first.
    ~BundlesFromBackend() override { library = nullptr; }

    const std::filesystem::path served = device.path / "served";
    Backend backend;
    engine::net::InProcessHost host = backend.Listen();
    std::shared_ptr<::server::IRlvManager> client;
    delivery::BackendServer backend_server{[this] { return client; }};
};

TEST_F(BundlesFromBackend, ADownloadedBundleWorksAndStaysOnTheDevice) {
    std::string sent;
    const auto listening = backend.Answering.Subscribe([&](const Call& call, engine::Dictionary&) {
        if (call.name == list_request) sent = engine::WriteJson(call.parameters) + call.sid;
    });
    Start();
    EXPECT_EQ(LoadText("winter"), "text of winter");
    // The sid is appended to the JSON; as nothing follows the closing brace, the request carried
    // an empty one.
    EXPECT_EQ(sent, R"({"version":5,"platform":"googleplay","bundle_hashes":[")" + Details("winter").hash +
                        R"("],"type":"in.get_bundles_list"})");

    // With the backend gone, the text can only come from the device.
    backend.SetTrouble({.fault = Fault::Absent});
    Start();
    EXPECT_EQ(LoadText("winter"), "text of winter");
}

TEST_F(BundlesFromBackend, WhoCannotWaitIsRefusedOnlyOnceTheFirstConnectionTestHasFailed) {
    Start();
    EXPECT_EQ(Reason(Run(library->LoadBundle({.id = "winter"}))), "Success");

    // Without the data folder the bundle must be downloaded again, else the load would succeed
    // offline.
    std::filesystem::remove_all(engine::files::DataFolder());
    backend.SetTrouble({.fault = Fault::Absent});
    Start();
    const auto hasty = library->LoadBundle({.id = "winter"});
    EXPECT_TRUE(hasty->IsProcess());
    EXPECT_EQ(Reason(Run(hasty)), "[BundleBackgroundLoader] ServerConnectionError");
}

TEST_F(BundlesFromBackend, TheListIsAskedForAgainAfterAnyTrouble) {
    for (const Fault fault :
         {Fault::Absent, Fault::Silent, Fault::InternalError, Fault::LoginPage, Fault::BrokenJson}) {
        // The library goes before its files, and each fault meets an empty device. The first two
        // list requests fail, and the third gets through.
        library = nullptr;
        std::filesystem::remove_all(engine::files::DataFolder());
        backend.SetTrouble({.fault = fault, .only = list_request, .times = 2});
        Start();
        EXPECT_EQ(LoadText("winter"), "text of winter") << engine::ToText(fault);
    }
}

TEST_F(BundlesFromBackend, TheListHasTheTimeoutsOfTheLibrarysSettings) {
    Start();
    backend_server.Connect({.fetch_manual_timeout = {2}});
    backend.SetTrouble({.fault = Fault::Silent, .only = list_request});
    const auto answer = backend_server.GetBundlesList({"ab"});
    // The backend stays silent, so after 2.5 the limit of 2 has passed and is what ends the
    // request.
    Run(2.5f);
    EXPECT_THAT(answer.Result().error, testing::HasSubstr("ManualTimeout"));
}

TEST_F(BundlesFromBackend, TheBackendServesNothingButItsBundles) {
    engine::files::WriteFile(device.path / "secret", "hush");
    Start();
    // From the served folder this path leads to the file just written, so it is reported missing
    // although it exists.
    const auto answer = backend_server.GetBundlesList({"../secret", "ab"});
    Run(0.1f);
    EXPECT_THAT(answer.Result().data.missing, testing::ElementsAre("../secret", "ab"));
    EXPECT_EQ(backend.Answer({.url = Backend::address + std::string("/bundles/../secret")}).response.code, 404);
}

} // namespace
} // namespace bundles

/*
 * Plays a library whose mock lets a load fail a set number of times and then succeed, without a
 * network. The fixture sets the parameters before Start, because the library takes them when it is
 * built, and waits for the fetch to end. The tests then count tries, measure time in world frames
 * and check that the server hears nothing.
 */
#include "library/bundles/delivery/mock.h"

#include "library/core/runtime/timers.h"
#include "tests/library/bundles/library_test.h"

namespace bundles {
namespace {

class MockTest : public LibraryTest {
protected:
    void StartWithFailures(int count) {
        Add("winter", Place::Server);
        has_network = false;
        mock = {.simulation_fail_bundle_request = count};
        Start();
        const auto fetch = library->GetFetchController().RunFetch();
        // The mocked fetch takes about 3 seconds: it still runs after 2.9 and has ended after 3.1.
        Run(2.9f);
        EXPECT_TRUE(fetch->IsProcess());
        Run(0.2f);
        EXPECT_TRUE(fetch->IsSuccess());
    }
    // What callers learn who can't wait: how the next try ends.
    std::string NextTry(const char* bundle) { return Reason(Run(library->LoadBundle({.id = bundle}))); }
};

TEST_F(MockTest, ALoadSucceedsWithoutANetworkAfterTheWantedFailures) {
    StartWithFailures(3);
    for (const char* const bundle : {"packaged", "winter"}) {
        const float start = core::runtime::TimeInfo::RealtimeStartupInSeconds();
        for (const char* const number : {"1", "2", "3"})
            EXPECT_EQ(NextTry(bundle), "SimulationFailBundleRequestAttempt(" + std::string(number) + ")");
        EXPECT_EQ(NextTry(bundle), "Success");
        // Three failures and one success in 12 seconds make about 3 seconds a try.
        EXPECT_NEAR(core::runtime::TimeInfo::RealtimeStartupInSeconds() - start, 12, 0.2);
    }
    EXPECT_EQ(list_requests, 0);
    EXPECT_TRUE(server.Requests().empty());

    Start();
    EXPECT_FALSE(library->IsCached(Details("winter"))) << "the next mocked run has nothing to download";
    EXPECT_EQ(NextTry("winter"), "SimulationFailBundleRequestAttempt(1)");
    // The caller has been told of a failure, yet the load goes on behind it: 12 more seconds see
    // it through.
    Run(12);
    EXPECT_TRUE(library->IsCached(Details("winter")));

    mock.reset();
    Start();
    EXPECT_FALSE(library->IsCached(Details("winter"))) << "the real library has taken over a mocked bundle";
    EXPECT_EQ(LoadText("packaged"), "text of packaged");
}

TEST_F(MockTest, ALoadCanBeMadeToFailForever) {
    StartWithFailures(-1);
    // A background load gets no failure to see; it stays in process while the others fail.
    const auto patient = library->LoadBundle({.id = "winter", .load_background = true});
    for (int i = 0; i < 5; ++i) EXPECT_EQ(NextTry("winter"), "SimulationFailBundleRequestInfinity");
    EXPECT_TRUE(patient->IsProcess());
}

} // namespace
} // namespace bundles

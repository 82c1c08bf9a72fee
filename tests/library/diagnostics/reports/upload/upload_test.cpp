/*
 * Checks how reports travel to the server: the fields of a request, the repeats after a failure,
 * the upload of archives and the announcements to the analytics client. A test begins a run, logs
 * errors or asks for reports, and lets time pass so that the queue can work. It then compares the
 * server's requests with `finished`, the responses that the uploader announces, and with the
 * archives and states left on the disk. A report that is settled, whether uploaded or given up,
 * leaves neither behind.
 */
#include <gmock/gmock.h>

#include <random>

#include "engine/waiting/waits.h"
#include "tests/library/diagnostics/reports/reporting_device.h"

namespace diagnostics::reports {
namespace {

using engine::Dictionary;
using engine::device::Reachability;
using engine::net::Reply;
using stand_ins::reports::ReportsServer;
using namespace testing;

struct ReportUpload : Test, ReportingDevice {
    using ReportingDevice::Run;
    // Waits until the reports of earlier runs have been handled.
    void Begin() {
        Start();
        Run(1.5f);
        // Subscribes after the wait, so `finished` holds no reports of earlier runs. This has to
        // be done for each run, because Start() makes a new center.
        relay = center->Reports->UniqueReport().ReportUploaded.Subscribe(
            [this](const UploadReportResponse& response) { finished.push_back(response); });
    }
    std::vector<UploadReportResponse> finished;
    // A member, so that the subscription outlasts Begin(). It is declared after `finished` and
    // therefore destroyed before the list it writes to.
    engine::Subscription relay;
};

TEST_F(ReportUpload, TheRequestHasAllFieldsThatTheServerExpects) {
    // Of the three keys the last two are kept, and each entry is cut to nine characters: "level::
    // 12" becomes "level:: 1" and "mode:: harder" becomes "mode:: ha".
    config.max_count_custom_keys = 2;
    config.max_length_custom_key = 9;
    Begin();
    Keys().Set({{"first", 1}, {"level", 12}, {"mode", "harder"}});
    LogError("nothing to sell");
    const std::string id = Archives().at(0).Name();
    Run(2);

    const auto [request, archive] = server.Received().at(0);
    // The first request of an automatic report carries just the facts; the archive follows if the
    // server asks for it.
    EXPECT_EQ(archive, "");
    for (const auto& [key, value] : Dictionary{{"project_uid", "grove"},
                                               {"platform", "android"},
                                               {"version", "3.2.30"},
                                               {"is_automatic", true},
                                               {"log_name", id},
                                               {"auto_compression", false},
                                               {"subject", ""},
                                               {"need_email", true}})
        EXPECT_EQ(*request.Find(key), value) << key;
    const Dictionary& facts = request.Find("additional_data")->As<Dictionary>();
    for (const auto& [key, value] : Dictionary{{"server", "https://reports.numbergrove.invalid/event"},
                                               {"app_number", "77"},
                                               {"device_id", "phone-1"},
                                               {"internet_reachability", "LocalNetwork"},
                                               {"log_type", "Error"},
                                               {"log_tag", "Buy"},
                                               {"stacktrace", *request.Find("stacktrace")},
                                               {"custom_keys", engine::List{"level:: 1", "mode:: ha"}}})
        EXPECT_EQ(*facts.Find(key), value) << key;
}

TEST(ReportDigests, MentionTheTagOnlyWhenThereIsOne) {
    AdditionalData data{.product_name = "Grove", .device_id = "phone-1", .log_type = "Error", .log_message = "empty"};
    EXPECT_THAT(data.MessageHeader(),
                StartsWith("Logger\nProduct: Grove,\nPlatform: ,\nId: phone-1,\nLogType: Error,\n"));
    EXPECT_THAT(data.MessageBody(), EndsWith("DeviceName: \nLogMsg: empty\n"));
    data.log_tag = "Buy";
    EXPECT_THAT(data.MessageBody(), EndsWith("DeviceName: \nTag: Buy\nLogMsg: empty\n"));
}

TEST_F(ReportUpload, TheServersAnswerDecidesWhetherAReportIsSentAgain) {
    // Two reports are made per case. A server that wants archives gets two requests for each,
    // which makes four. A refusal is final, but a garbled answer settles nothing, so both reports
    // stay. That case is the last, so its leftovers reach no other.
    const struct {
        Behaviour behaviour;
        int requests;
        std::size_t left;
    } cases[] = {{Behaviour::Accepts, 2, 0},
                 {Behaviour::WantsArchives, 4, 0},
                 {Behaviour::Refuses, 2, 0},
                 {Behaviour::Fails, 2, 0},
                 {Behaviour::Garbled, 2, 2}};
    for (const auto [behaviour, requests, left] : cases) {
        SCOPED_TRACE(engine::ToText(behaviour));
        server.SetBehaviour(behaviour);
        Begin();
        finished.clear();
        // Counted after Begin(), so requests made at the start do not matter.
        const int before = server.RequestCount();
        LogError("the first error");
        LogError("the second error");
        Run(10);
        EXPECT_EQ(server.RequestCount() - before, requests);
        EXPECT_EQ(Archives().size(), left);
        EXPECT_EQ(StateCount(), left);
        EXPECT_EQ(finished.size(), 2 - left);
    }
}

TEST_F(ReportUpload, ABrokenAnswerLosesNoReportAndHoldsUpNoOther) {
    for (const std::string answer : {R"({"rc": 7})", "{}", "", R"({"rc": 449})"}) {
        SCOPED_TRACE(answer);
        const std::size_t received = Messages().size(), announced = events.size();
        {
            // Answers in the server's place while this block lasts. Only the report with "the
            // first" gets the broken answer; requests for the other one are passed on to the real
            // server.
            const engine::net::InProcessHost odd(ReportsServer::host, [&](const engine::net::Request& request) {
                return request.body.find("the first") != std::string::npos ? Reply::Of(200, answer)
                                                                           : server.Answer(request);
            });
            Begin();
            LogError("the first error");
            LogError("the second error");
            Run(10);
        }
        Begin();
        Run(2);
        const auto messages = Messages();
        // The second error arrives during the first run, and the first one after the restart, when
        // the real server answers again. `received` skips the messages of earlier passes.
        EXPECT_THAT(std::span(messages).subspan(received), ElementsAre("the second error", "the first error"));
        EXPECT_EQ(events.size() - announced, 2u) << "the analytics client was done with it in the first run";
        EXPECT_THAT(Archives(), IsEmpty());
    }
}

TEST_F(ReportUpload, AFailedUploadIsRepeatedWhileThereIsANetwork) {
    engine::device::SetReachability(Reachability::None);
    Start();
    // Made so early that the search for reports of earlier runs finds it, too.
    LogError("nothing to sell");
    Run(20);
    EXPECT_EQ(server.RequestCount(), 0);

    engine::device::SetReachability(Reachability::CarrierNetwork);
    server.SetBehaviour(Behaviour::InternalError);
    Run(5);
    // An error that the server answers is tried again soon, four times in 5 seconds.
    EXPECT_EQ(server.RequestCount(), 4);
    server.SetBehaviour(Behaviour::Silent);
    Run(35);
    // Without any answer a request takes much longer to fail, so 35 seconds bring just two more.
    EXPECT_EQ(server.RequestCount(), 6);
    server.SetBehaviour(Behaviour::Accepts);
    Run(35);
    EXPECT_THAT(Messages(), ElementsAre("nothing to sell"));
    // However often the upload is tried, the report is announced once.
    EXPECT_EQ(events.size(), 1u);
}

TEST_F(ReportUpload, AReportThatAPersonAsksForIsSentWithItsArchive) {
    Begin();
    center->Reports->UniqueReport().CreateTesterReport("Stuck", "The map does not move");
    const std::string packed = Archives().at(0).Content();
    Run(2);
    const auto [request, archive] = server.Received().at(0);
    // Unlike an automatic report, this one brings its archive with the very first request.
    EXPECT_EQ(archive, packed);
    EXPECT_EQ(*request.Find("is_automatic"), false);
    EXPECT_EQ(*request.Find("subject"), "Stuck");
    EXPECT_TRUE(finished.at(0).IsUploaded());
}

TEST_F(ReportUpload, AReportWhoseArchiveWasDeletedIsGivenUp) {
    server.SetBehaviour(Behaviour::WantsArchives);
    Begin();
    LogError("the first error");
    LogError("the second error");
    for (const ArchiveInfo& archive : Archives()) std::filesystem::remove(archive.FilePath());
    Run(2);
    ASSERT_EQ(finished.size(), 2u);
    // The two fail at different points: the first gets as far as needing its archive, while the
    // second already lacks its reason.
    EXPECT_EQ(finished[0].data_error, "'log_data' empty or null");
    EXPECT_THAT(finished[1].data_error, StartsWith("ReasonData not exist in container"));
    EXPECT_EQ(StateCount(), 0u);

    LogError("the third error");
    std::filesystem::remove(Archives().at(0).FilePath());
    Start();
    // The restart still finds the state of a report whose archive is gone; it is dropped while the
    // run goes on.
    EXPECT_EQ(StateCount(), 1u);
    Run(5.5f);
    EXPECT_EQ(StateCount(), 0u);
}

// Two reports in the queue. The first one waits for its archive, which is read on another thread.
struct LargeReports : ReportUpload {
    LargeReports() {
        engine::Waits::SetJobs(engine::Waits::Jobs::Inline);
        Begin();
        std::mt19937 random(1);
        // Noise hardly compresses, so each archive, which holds the whole log, stays above the
        // size that counts as large.
        std::string noise(ServerUploader::large_archive + 100'000, ' ');
        for (char& byte : noise) byte = char(random());
        Log(logs::TypeLog::Info, noise);
        for (const char* const message : {"first", "second"})
            center->Reports->UniqueReport().CreateTesterReport("Stuck", message);
    }
    // The setting is global, so it has to be put back for the tests that follow.
    ~LargeReports() override { engine::Waits::SetJobs(engine::Waits::Jobs::OnThreads); }
};

TEST_F(LargeReports, AReportThatIsDeletedWhileItIsReadHoldsUpNoOther) {
    // Read beforehand, because the archive is deleted after its upload.
    const std::string second = Archives().at(1).Content();
    // Allows one report, so the older one is deleted while its archive is being read.
    center->Configuration().SetConfig(std::make_shared<ConfigController>(Dictionary{{"maxCountReports", 1}}));
    Run(3);
    EXPECT_EQ(finished.at(0).data_error, "'log_data' empty or null");
    ASSERT_THAT(Messages(), ElementsAre("second"));
    EXPECT_TRUE(server.Received()[0].archive == second);
    EXPECT_EQ(StateCount(), 0u);
}

TEST_F(LargeReports, TheCenterMayEndWhileAReportIsBeingRead) {
    const std::string first = Archives().at(0).Content();
    center->Reports->Archives().PackAhead(center->Logs->LogsDirectory());
    const std::weak_ptr reports = center->Reports;
    center = nullptr;
    // Shows that neither the reading nor the packing ahead keeps the module alive after the center
    // is gone.
    ASSERT_TRUE(reports.expired());
    Run(3);
    EXPECT_THAT(Messages(), IsEmpty());

    Begin();
    Run(4);
    // The interrupted reports are neither lost nor reordered: the next run sends both.
    ASSERT_THAT(Messages(), ElementsAre("first", "second"));
    EXPECT_TRUE(server.Received()[0].archive == first);
}

TEST_F(ReportUpload, ADamagedListOfUploadsLosesNoReport) {
    // The lists are empty, cut off in the middle, of the wrong type, and filled with entries that
    // say nothing.
    for (const std::string states : {"", "{\"states\": [{\"id\": 3", "{\"states\": 5}", "{\"states\": [null, {}]}"}) {
        SCOPED_TRACE(states);
        Begin();
        LogError("an error before " + states);
        // Ends the run first, so that no center can write its own list over the damaged one.
        Kill();
        engine::files::WriteFile(Paths::ReportStatesPath(), core::io::Encoded(states, Encoding::Utf16));
        Begin();
        Run(6);
        // Exactly once: the report is found again through its archive, and it is not sent twice.
        // The text contains `states`, because messages of earlier passes are still in the list.
        EXPECT_THAT(Messages(), Contains("an error before " + states).Times(1));
        EXPECT_THAT(Archives(), IsEmpty());
    }
}

TEST_F(ReportUpload, OnlyDebugModeSendsReportsToAnotherAddress) {
    std::vector<std::string> addresses;
    // Passes its requests on to the server, so Messages() counts both addresses: 2 modes * 3
    // errors = 6.
    const engine::net::InProcessHost other("other.invalid", [&](const engine::net::Request& request) {
        addresses.push_back(request.url);
        return server.Answer(request);
    });
    for (const bool debug : {false, true}) {
        is_debug = debug;
        Begin();
        for (const std::string url : {"https://other.invalid/\\/", "", "https://other.invalid/a/event"}) {
            center->Reports->Parameters().SetUploadUrl(url);
            LogError("an error for " + url);
            Run(2);
        }
    }
    EXPECT_EQ(Messages().size(), 6u);
    // Just the three errors in debug mode come here. Slashes and backslashes at the end are
    // removed and "/event" is added, unless it is already there. An empty address changes nothing,
    // so the second error goes where the first one went.
    EXPECT_THAT(addresses, ElementsAre("https://other.invalid/event", "https://other.invalid/event",
                                       "https://other.invalid/a/event"));
}

TEST_F(ReportUpload, EachTypeIsAnnouncedToTheAnalyticsClient) {
    Begin();
    Keys().Set("level", 12);
    LogError("nothing to sell");
    center->Reports->UniqueReport().CreateTesterReport("Stuck", "Help");
    center->Glitches->OnAndroidCrashCaught("crashed");
    center->Glitches->OnAndroidAnrCaught("frozen", glitches::GlitchSession::Current);
    // Four reports make five events, because a freeze is also announced as ANR_ERROR. That event
    // carries the stack even though the others say "disabled".
    EXPECT_THAT(
        events,
        ElementsAre(R"(bug_report {"type":"Error","is_current_session":true,"sender":"Shop","tag":"Buy",)"
                    R"("message":"nothing to sell","stacktrace":"disabled"})",
                    R"(user_report {"type":"Tester","is_current_session":true,"title":"Stuck","message":"Help"})",
                    R"(glitch_report {"type":"AppCrash","is_current_session":true,)"
                    R"("happened_on_current_session":false,"stacktrace":"disabled"})",
                    R"(glitch_report {"type":"AppNotRespond","is_current_session":true,)"
                    R"("happened_on_current_session":true,"anr_thread":"android_main","stacktrace":"disabled"})",
                    R"(ANR_ERROR {"anr_thread":"android_main","happened_on_current_session":true,)"
                    R"("anr_stacktrace":"frozen"})"));
}

TEST_F(ReportUpload, TheConfigDecidesHowMuchTheAnalyticsClientIsTold) {
    config.is_send_states_to_ulvo = config.is_send_stacktrace_to_ulvo = true;
    Begin();
    Keys().Set({{"level", 12}, {"tag", "mine"}});
    LogError("nothing to sell");
    // Custom keys join the event as texts. A key with the name of a field replaces its value, so
    // "mine" stands where "Buy" would be.
    EXPECT_THAT(events, ElementsAre(HasSubstr(R"("tag":"mine","message":"nothing to sell","level":"12",)"
                                              R"("stacktrace":"  at )")));
    config.is_send_report_to_ulvo_enable = false;
    Begin();
    LogError("nothing to buy");
    Run(4);
    // Still the one event from the first run; the second error is uploaded without being
    // announced.
    EXPECT_EQ(events.size(), 1u);
    EXPECT_THAT(Archives(), IsEmpty());
}

} // namespace
} // namespace diagnostics::reports

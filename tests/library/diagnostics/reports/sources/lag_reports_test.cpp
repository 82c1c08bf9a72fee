/*
 * Checks how often lags are reported and that a long frame travels all the way to the server. The
 * first tests feed a provider directly with a lag every second; the others switch on the real
 * detector and produce a frame of two seconds.
 */
#include "library/diagnostics/reports/sources/lag_reports.h"

#include "tests/library/diagnostics/reports/reporting_device.h"
#include "tests/library/diagnostics/reports/unzip.h"

namespace diagnostics::reports {
namespace {

using namespace testing;

struct LagReports : Test, ReportingDevice {
    using ReportingDevice::Run;
    // The seconds at which reports are made, when there is a new lag every second.
    std::vector<int> ReportTimes(int wait, std::function<void(LagsReportProvider&, int second)> meanwhile = {}) {
        Start();
        LagsReportProvider source(center->Services(), "77");
        std::vector<int> times;
        const auto listening = source.GenerateEvent.Subscribe([&](auto&) { times.push_back(int(world->RealTime())); });
        engine::files::WriteFile(folder.path / "lags", "more than ten bytes");
        source.SetLimitReports("Spikes", {wait});
        for (int second = 0; second < 165; ++second) {
            if (meanwhile) meanwhile(source, second);
            source.OnSaveLagInfo("Spikes", folder.path / "lags");
            Run(1);
        }
        return times;
    }
};

TEST_F(LagReports, ThePausesBetweenReportsGetLonger) {
    // The pauses grow from 10 to 30 to 60 seconds and then stay there. The wait is a lower bound
    // for each: 45 replaces 10 and 30, but not 60.
    EXPECT_THAT(ReportTimes(0), ElementsAre(0, 10, 40, 100, 160));
    EXPECT_THAT(ReportTimes(45), ElementsAre(0, 45, 90, 150));
}

TEST_F(LagReports, APauseChangesOnlyWhenItsSettingsDo) {
    // Setting the same limit every second must not end the running pause.
    EXPECT_THAT(ReportTimes(10, [](auto& source, int) { source.SetLimitReports("Spikes", {10}); }),
                ElementsAre(0, 10, 40, 100, 160));
    const auto shorten = [](auto& source, int second) {
        if (second == 5) source.SetLimitReports("Spikes", {10});
    };
    // The new limit ends the pause of 100 seconds at once, so second 5 reports. The growth goes on
    // from where it was: the next pauses are 30, 60 and 60.
    EXPECT_THAT(ReportTimes(100, shorten), ElementsAre(0, 5, 35, 95, 155));
}

TEST_F(LagReports, AVeryLongFrameIsReportedToTheServer) {
    server.SetBehaviour(Behaviour::WantsArchives);
    Start();
    center->MonitorLags->SetActiveDetect(true);
    Run(2);
    // One single frame that lasts two seconds, unlike Run(2).
    world->Step(2);
    Run(0.5f);
    // Saves at once; the next test does without this call and runs for 10 seconds instead.
    center->Services().save_control.Save();
    Run(3);
    EXPECT_THAT(events, ElementsAre(R"(framerate_leaks {"type":"BigSpikeDetector"})"));
    const auto [request, archive] = server.Received().at(0);
    EXPECT_EQ(*request.Find("message"), "Framerate leaks: BigSpikeDetector");
    EXPECT_EQ(*request.Find("stacktrace"), "BigSpikeDetector::3.2.30::77");
    EXPECT_THAT(Unzipped(archive).Names(), IsSupersetOf({"__BigSpikeDetector__.txt", "__AllLags__.txt"}));
}

TEST_F(LagReports, ALagIsReportedAlsoWhenAnErrorIsReportedAtTheSameTime) {
    Start();
    center->MonitorLags->SetActiveDetect(true);
    Run(2);
    world->Step(2);
    Run(0.5f);
    LogError("that took too long");
    Run(10);
    EXPECT_THAT(Messages(), UnorderedElementsAre("that took too long", "Framerate leaks: BigSpikeDetector"));
}

} // namespace
} // namespace diagnostics::reports

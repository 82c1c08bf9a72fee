#include "library/diagnostics/lags/lags_module.h"
#include "tests/library/diagnostics/built_center.h"

namespace diagnostics::lags {
namespace {

using namespace testing;
using engine::Dictionary;

// --- detectors ---

struct Stretch {
    int times;
    std::vector<float> frame_times;
};

// The numbers of the frames in which the detector reports a lag.
std::vector<int> Found(IFrameHandler&& detector, const std::vector<Stretch>& stretches) {
    std::vector<int> found;
    FrameEventData frame{.Frame = 10};
    for (const auto& [times, frame_times] : stretches)
        for (int time = 0; time < times; ++time)
            for (const float seconds : frame_times) {
                frame = {frame.Startup + seconds, seconds, frame.Frame + 1};
                if (detector.Handle(frame)) found.push_back(frame.Frame - 10);
            }
    return found;
}

TEST(LagDetectors, AFrameOfOneSecondIsABigSpike) {
    EXPECT_THAT(Found(BigSpikeDetector(), {{1, {0.999f, 1, 0.02f}}}), ElementsAre(2));
}

TEST(LagDetectors, TwentySpikesInAShortWhileAreALag) {
    const Stretch calm{200, {0.02f}};
    EXPECT_THAT(Found(SpikeDetector(), {{20, {0.02f, 0.04f}}, calm}), ElementsAre(123));
    EXPECT_THAT(Found(SpikeDetector(), {{19, {0.02f, 0.04f}}, calm}), IsEmpty());
    EXPECT_THAT(Found(SpikeDetector(), {{100, {0.02f, 0.029f}}}), IsEmpty());
}

TEST(LagDetectors, ALowFrameRateIsALagFromFiveSecondsOn) {
    const Stretch quick{5, {1 / 64.f}};
    EXPECT_THAT(Found(LowFpsDetector(), {{38, {0.125f}}, quick}), IsEmpty());
    EXPECT_THAT(Found(LowFpsDetector(), {{42, {0.125f}}, quick}), ElementsAre(45));
    EXPECT_THAT(Found(LowFpsDetector(), {{21, {0.125f}}, {2, {1 / 64.f}}, {21, {0.125f}}, quick}), ElementsAre(47));
    EXPECT_THAT(Found(LowFpsDetector(), {{170, {0.125f}}}), ElementsAre(81, 162));

    LowFpsDetector of_a_slow_game;
    of_a_slow_game.target_frame_rate = [] { return 15; };
    EXPECT_THAT(Found(std::move(of_a_slow_game), {{170, {0.125f}}}), IsEmpty());
}

// --- MonitorLagsModule ---

class LagMonitor : public BuiltCenter {
protected:
    LagMonitor() {
        Start([](DiagnosticCenterBuilder& builder) { builder.Node<MonitorLagsBuilder>(); });
        subscriptions += Monitor().OnLagDetected.Subscribe([this](auto& lag) { found.push_back(lag.LagDetectorName); });
        subscriptions += Monitor().OnSaveLagInfo().Subscribe([this](auto& file) { grown.push_back(file.type); });
    }
    MonitorLagsModule& Monitor() { return *center->MonitorLags; }
    void Stumble(float seconds = 1.5f) {
        Step(1 / 64.f, 2);
        Step(seconds);
    }

    std::vector<std::string> found, grown;
    engine::Subscriptions subscriptions;
};

TEST_F(LagMonitor, MeasuresOnlyWhileItIsSwitchedOnAndThePlayerIsThere) {
    Stumble();
    Monitor().SetActiveDetect(true);
    Stumble(0.02f);
    world->SetFocus(false);
    world->SetFocus(true);
    Step(600);
    Configure({{"isMonitorLagsEnable", false}});
    Stumble();
    EXPECT_THAT(found, IsEmpty());
    Configure({});
    Stumble();
    EXPECT_THAT(found, ElementsAre("BigSpikeDetector"));
}

TEST_F(LagMonitor, FramesThatTheGameDelaysOnPurposeAreNoLag) {
    int meant_rate = 60;
    Start([&](auto& builder) {
        builder.template Node<MonitorLagsBuilder>().SetTargetFrameRate([&] { return meant_rate; });
    });
    subscriptions += Monitor().OnLagDetected.Subscribe([this](auto& lag) { found.push_back(lag.LagDetectorName); });
    Monitor().SetActiveDetect(true);
    const auto blink = [&](int rate_of_the_long_frame) {
        for (int time = 0; time < 50; ++time) {
            meant_rate = 60;
            Step(1 / 60.f, 3);
            meant_rate = rate_of_the_long_frame;
            Step(0.09f);
        }
    };
    blink(11);
    EXPECT_THAT(found, IsEmpty());
    blink(60);
    EXPECT_THAT(found, Contains("SmallSpikesDetector"));
}

TEST_F(LagMonitor, WritesLagsToFilesFiveSecondsLaterOrWhenThePlayerLeaves) {
    Monitor().SetActiveDetect(true);
    Stumble();
    Stumble();
    Step(1 / 64.f, 64 * 3);
    EXPECT_THAT(grown, IsEmpty());
    Step(1 / 64.f, 64);
    EXPECT_THAT(grown, ElementsAre("BigSpikeDetector"));
    Stumble();
    world->SetPaused(true);
    const std::string all = TextOf("Lags/__AllLags__.txt");
    EXPECT_EQ(Count(all, "\"FrameTime\": 1.5"), 3);
    EXPECT_EQ(TextOf("Lags/__BigSpikeDetector__.txt"), all);
}

TEST_F(LagMonitor, TakesSettingsFromTheServerAndReportsOnlyChangedLimits) {
    std::vector<std::pair<std::string, int>> limits;
    subscriptions += Monitor().LimitsChanged.Subscribe(
        [&](auto& name, auto& told) { limits.emplace_back(name, told.WaitTimeBeforeSendReportInSeconds); });
    Configure({{"bigSpikeConfig", Dictionary{{"Name", "../mine"},
                                             {"Parameters", Dictionary{{"LagThresholdTime", 0.25}}},
                                             {"Limits", Dictionary{{"WaitTimeBeforeSendReportInSeconds", 45}}}}},
               {"lowFpsConfig", Dictionary{{"Parameters", "nonsense"}}}});
    Monitor().SetActiveDetect(true);
    Stumble(0.3f);
    EXPECT_THAT(found, ElementsAre("BigSpikeDetector"));
    EXPECT_THAT(limits, ElementsAre(Pair("BigSpikeDetector", 45)));
}

TEST_F(LagMonitor, AFullLagFileDoesNotStopTheOthers) {
    LagsSaveToFile files(center->Sessions());
    subscriptions += files.SaveEvent.Subscribe([this](auto& file) { grown.push_back(file.type); });
    const LagReportData a{std::string("A"), std::string(10'000, '-')}, b{"B"};
    files.SaveOnDevice(std::vector(150, a));
    files.SaveOnDevice({a, a, b});
    files.SaveOnDevice({b});
    EXPECT_THAT(grown, ElementsAre("A", "B", "B"));
    EXPECT_THAT(TextOf("Lags/__A__.txt").size(), AllOf(Gt(1024 * 1024u), Le((1024 + 70) * 1024u)));
    EXPECT_EQ(Count(TextOf("Lags/__B__.txt"), "LagDetectorName"), 2);
}

} // namespace
} // namespace diagnostics::lags

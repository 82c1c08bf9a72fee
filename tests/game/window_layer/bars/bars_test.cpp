/*
 * Shows the bars of a page through their view models and reads back the fill and the text that
 * appear on the bound objects. Each test changes the source, which is a value model, a running
 * countdown or the arguments of a new showing, and checks the same objects again. Hiding a bar
 * ends its tie to the source but leaves its last picture in place, and the image test needs this
 * to carry a fill from one showing to the next.
 */
#include "game/game_foundation/timers/timer_controllers.h"
#include "game/window_layer/bars/no_line_slider.h"
#include "game/window_layer/bars/progress_image.h"
#include "game/window_layer/bars/timer_slider.h"
#include "library/shader_effects/fills/sliced_fill.h"
#include "tests/game/window_layer/views_page.h"

namespace window_layer::bars {
namespace {

using engine::TimeSpan;
using engine::ui::Slider;
using BoundBars = ViewsPage;

TEST_F(BoundBars, ASliderShowsItsProgressAndItsText) {
    DynamicValueModel<float> progress(0.5f);
    At<UiSliderView>("Progress").text = At<engine::ui::Text>("Text");
    Show<UiSliderViewModel>("Progress", progress, PercentsSliderTextConverter);
    EXPECT_EQ(TextOf("Text"), "50%");
    // The percentage is cut, not rounded: 0.999 reads 99%, so a bar that isn't full doesn't claim
    // 100%.
    progress.SetValue(0.999f);
    EXPECT_EQ(TextOf("Text"), "99%");
    Hide("Progress");
    progress.SetValue(0);
    EXPECT_EQ(At<shader_effects::UIFillAmountSliced>("Progress/Fill").FillAmount(), 0.999f);
}

struct Steps final : UiSliderNoLineViewModel {
    explicit Steps(HeldValue<int> done)
        : UiSliderNoLineViewModel(done, {{0, 10}, {10, 50}, {50, 100}, {100, 200}}, 400) {}
    SliderTextConverter CreateSliderProgressTextConverter(HeldValue<int>) override { return {}; }
};
struct StepsView final : UiSliderNoLineView<Steps> {};

TEST_F(BoundBars, AMarkIsReachedAtTheEndOfItsInterval) {
    DynamicValueModel<int> done(5);
    At("Bars").Add<StepsView>().slider_view = At<UiSliderView>("Progress");
    Show<Steps>("Bars", done);
    // The counts also go down, from 5 to 0, so the slider must follow both ways. 10 and 11 share
    // one place, and 120 in the last interval stands lower than 100, which fills the bar.
    const std::pair<int, float> places[]{{5, 0.13f},   {0, 0},   {10, 0.26f}, {11, 0.26f},
                                         {40, 0.472f}, {100, 1}, {120, 0.3f}};
    for (const auto& [count, place] : places) {
        done.SetValue(count);
        EXPECT_NEAR(At<Slider>("Progress").Value(), place, 1e-5) << count;
    }
}

TEST_F(BoundBars, ATimerBarRunsOutAndIsEmptyWithoutATotal) {
    game_foundation::timers::TimerController countdown(Get<game_foundation::engine_events::IEngineEventRaiser>(),
                                                       Get<game_foundation::clock::ITimeProvider>());
    countdown.Start(5);
    Show<TimerSliderViewModel>("TimerBar", countdown, TimeSpan::Seconds(10));
    EXPECT_EQ(At<Slider>("TimerBar/Bar").Value(), 0.5f);
    // 3.9 seconds are left, yet both bar and text show 4, so the bar moves in whole seconds.
    Run(1.1f);
    EXPECT_EQ(At<Slider>("TimerBar/Bar").Value(), 0.4f);
    EXPECT_EQ(TextOf("TimerBar"), "00:04");

    Hide("TimerBar");
    // The countdown still runs here, but a total of zero gives no ratio, and the bar must be
    // empty.
    Show<TimerSliderViewModel>("TimerBar", countdown, TimeSpan());
    EXPECT_EQ(At<Slider>("TimerBar/Bar").Value(), 0);
}

TEST_F(BoundBars, AnImageFillsSlowlyAndCanBeToldToDropAtOnce) {
    using enum VfxProgressImageViewModel::Filling;
    // Reads the fill right after showing and hiding, before any frame, so an animated change still
    // returns the old fill.
    const auto fill = [&](float limit, float progress, auto filling) {
        Show<VfxProgressImageViewModel>("Ring", limit, progress, filling);
        Hide("Ring");
        return At<engine::ui::Image>("Ring/Fill").FillAmount();
    };
    At<VfxProgressImageView>("Ring").only_up_progress = true;
    EXPECT_EQ(fill(0, 0.5f, AtOnce), 0.5f);
    // 9 of 4 is capped at 1. The fill is still 0.5 here and gets to 1 during the run below,
    // although the ring is hidden.
    EXPECT_EQ(fill(4, 9, Animated), 0.5f);
    Run(0.5f);
    EXPECT_EQ(At<engine::ui::Image>("Ring/Fill").FillAmount(), 1);
    // 1 of 4 is below the present fill of 1, so with only_up_progress it drops at once despite
    // Animated.
    EXPECT_EQ(fill(4, 1, Animated), 0.25f);
}

} // namespace
} // namespace window_layer::bars

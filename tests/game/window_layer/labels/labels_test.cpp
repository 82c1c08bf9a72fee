/*
 * Shows texts, counters and timers through their view models and compares the letters that a
 * player would read. Most tests keep the view model after its label is hidden or shown again,
 * because a late update, a running count or an old format must not leak into the next showing.
 * Counts and timers need running time, so those tests move the world on between the checks.
 */
#include "game/game_foundation/formatting/time_formatter.h"
#include "game/game_foundation/timers/timer_controllers.h"
#include "game/window_layer/labels/parameter_views.h"
#include "game/window_layer/labels/string_formatter.h"
#include "game/window_layer/labels/text_counter.h"
#include "game/window_layer/labels/texts_dictionary.h"
#include "game/window_layer/labels/timer_views.h"
#include "tests/game/window_layer/views_page.h"

namespace window_layer::labels {
namespace {

using engine::TimeSpan;
using game_foundation::formatting::TimeFormatter;
using BoundLabels = ViewsPage;

TEST_F(BoundLabels, ATextFollowsItsModelThroughItsFormatUntilItIsHidden) {
    // Only the numbered place is filled; a brace with an unknown name stays as it is.
    const auto old = Show<TextViewModel>("Text", "3", "x{0} {kept}");
    EXPECT_EQ(TextOf("Text"), "x3 {kept}");
    // The inserted value is not formatted again, so braces inside it survive.
    old->UpdateText("{0}");
    EXPECT_EQ(TextOf("Text"), "x{0} {kept}");

    Hide("Text");
    old->UpdateText("late");
    EXPECT_EQ(TextOf("Text"), "x{0} {kept}");
    // A showing without a format must not take over the one from before.
    Show<TextViewModel>("Text", "plain");
    EXPECT_EQ(TextOf("Text"), "plain");
}

TEST_F(BoundLabels, AValueFillsEveryParameterOfATextOrOnlyTheNamedOne) {
    auto& term = At<engine::texts::LocalizedText>("Level");
    term.SetTerm("Gallery/Steps");
    DynamicValueModel<std::string> value("4");
    Show<CommonLocalizationParamsViewModel>("Level", value);
    // The term has two parameters, and this view model gives both the same value.
    EXPECT_EQ(TextOf("Level"), "4 of 4");
    value.SetValue("5");
    Hide("Level");
    value.SetValue("6");
    EXPECT_EQ(TextOf("Level"), "5 of 5");

    At("Labels").Add<LocalizationParamsView>().booster_profit_params = term;
    // This one names its parameter, so only the first place becomes 2, and the other keeps the 5
    // of the previous binding.
    Show<LocalizationParamsViewModel>("Labels", "done", "1")->UpdateVal("2");
    EXPECT_EQ(TextOf("Level"), "2 of 5");
}

TEST_F(BoundLabels, ACounterReportsThatItHasReachedItsNumber) {
    auto& counter = At("Text").Add<AnimatedTextCounter>();
    counter.counter_text = At<engine::ui::Text>("Text");
    std::vector<int> told;
    const auto listening = counter.CounterUpdated.Subscribe([&](int count) { told.push_back(count); });
    counter.SetCount(10, Counting::AtOnce);
    // The counter already stands at 10, so both calls together give a single report.
    counter.SetCount(10, Counting::Animated);
    // The count must go on while the game's time stands still: half of the way after 0.5 seconds,
    // and the end within 1.1.
    World().time_scale = 0;
    counter.SetCount(0, Counting::Animated);
    Run(0.5f);
    EXPECT_EQ(TextOf("Text"), "5");
    Run(0.6f);
    EXPECT_EQ(TextOf("Text"), "0");
    EXPECT_THAT(told, testing::ElementsAre(10, 0));
}

TEST_F(BoundLabels, OfTwoCountsAtATimeTheLaterDecidesTheNumber) {
    const auto model = Show<AnimatedTextCounterViewModel>("Score", 100);
    EXPECT_EQ(TextOf("Score"), "100");
    model->UpdateCounterValue(500);
    Run(0.5f);
    // The first count is still on its way to 500. It must give way, or it would write its own
    // numbers between those of the second.
    model->UpdateCounterValue(200);
    Run(1.1f);
    EXPECT_EQ(TextOf("Score"), "200");
}

TEST_F(BoundLabels, ANumberThatIsShownAtOnceEndsACountThatStillRuns) {
    const auto model = Show<AnimatedTextCounterViewModel>("Score", 100);
    model->UpdateCounterValue(500);
    // The number shown is still 100, so there is nothing to count and it is set at once; the count
    // to 500 must end with it.
    model->UpdateCounterValue(100);
    Run(1.1f);
    EXPECT_EQ(TextOf("Score"), "100");

    // The same object, out of its pool.
    model->UpdateCounterValue(500);
    // Hidden with a count under way, which must not go on in the next showing and overwrite the 7.
    Hide("Score");
    Show<AnimatedTextCounterViewModel>("Score", 7);
    Run(1.1f);
    EXPECT_EQ(TextOf("Score"), "7");
}

TEST_F(BoundLabels, ATextInTheWorldFollowsItsModel) {
    // A reference, so the check below reads the letters as they are after the update.
    const auto& letters = AddLook("world_text").Get<engine::graphics::TextRenderer>()->text;
    Show<TextViewModel>("world_text", "3", "Level {0}")->UpdateText("4");
    EXPECT_EQ(letters, "Level 4");
}

TEST_F(BoundLabels, TimersFollowTheirCountdownAndStopAtZero) {
    game_foundation::timers::TimerController countdown(Get<game_foundation::engine_events::IEngineEventRaiser>(),
                                                       Get<game_foundation::clock::ITimeProvider>());
    countdown.DontAutoStopOnExpire().Start(2);
    Show<TimerViewModel>("Timer", countdown);
    EXPECT_EQ(TextOf("Timer"), "00:02");
    // 0.9 seconds are left, and the label rounds up to 1, so it shows zero only when the time is
    // really over.
    Run(1.1f);
    EXPECT_EQ(TextOf("Timer"), "00:01");
    // More than 5 seconds have passed on a countdown of 2, and the text must stop at zero, not go
    // below it.
    Run(4);
    EXPECT_EQ(TextOf("Timer"), "00:00");

    countdown.Restart(TimeSpan::Minutes(90));
    At("Labels").Add<PlumtileTimerView>().time_text = At<UiTextView>("Text");
    Show<TimerViewModel>("Labels", countdown);
    // Compared with the formatter itself, so this test checks the binding and not the wording.
    EXPECT_EQ(TextOf("Text"), TimeFormatter::ToPlumtileTimeString(TimeSpan::Minutes(90)));
}

TEST(GroupedDigits, AreGroupedFromTheRight) {
    EXPECT_EQ(StringFormatter::GetWithSpaces("123"), "123");
    // Seven digits leave a first group of one. The gaps are rich text tags, not space characters,
    // so the result is only fit for a text that reads tags.
    EXPECT_EQ(StringFormatter::GetWithSpaces("1234567"), "1<space=0.1em>234<space=0.1em>567");
}

TEST(TextsDictionary, DistinguishesUpperAndLowerCaseInIds) {
    LocalizationTextsReferencesDictionary dictionary;
    // Both groups hold the same id, and the first group decides. An id that differs only in case
    // is unknown and gets the default key.
    dictionary.groups = {{"first", {{.id = "coins", .localization_text_key = "Coins/First"}}},
                         {"second", {{.id = "coins", .localization_text_key = "Coins/Second"}}}};
    dictionary.default_localization_text_key = "Other";
    EXPECT_EQ(dictionary.GetLocalizationTextKey("coins"), "Coins/First");
    EXPECT_EQ(dictionary.GetLocalizationTextKey("Coins"), "Other");
}

} // namespace
} // namespace window_layer::labels

/*
 * Checks how big numbers, time spans and dates are turned into short texts and week numbers. Large
 * numbers are written as a coefficient and a magnitude, where each step of magnitude is a factor
 * of 1000, so {1, 1} is 1000. The span tests replace the static text source of TimeFormatter in a
 * fixture and clear it afterwards, while the other tests share no state. Tables of cases put the
 * different forms of one value side by side, because they differ in rounding and in the units they
 * drop.
 */
#include <gtest/gtest.h>

#include "game/game_foundation/formatting/large_number.h"
#include "game/game_foundation/formatting/time_formatter.h"
#include "game/game_foundation/formatting/weeks.h"

namespace game_foundation::formatting {
namespace {

TEST(LargeNumber, IsSummedAndLimited) {
    const LargeNumber one{1}, five{5}, thousand{1, 1};
    EXPECT_EQ(Sum(std::vector{one, thousand}), LargeNumber::Of(1001));
    EXPECT_EQ(Sum(std::vector{2.0, 3.0}, LargeNumber::Of), five);
    EXPECT_EQ(Min(thousand, five), five);
    // {1, 1} and {1000, 0} are the same value, so the magnitude is what tells which of the two
    // arguments came back.
    EXPECT_EQ(Max(thousand, {1000, 0}).magnitude, 0) << "of equals the second";
    EXPECT_EQ(Clamp(thousand, one, five), five);
    // The limits are reversed here, 1000 below and 1 above. The lower limit wins, so 5 becomes
    // 1000.
    EXPECT_EQ(Clamp(five, thousand, one), thousand);
}

TEST(LargeNumber, IsShortForPlayers) {
    struct {
        LargeNumber number;
        // The first text rounds to two decimals, so 1.256 gives 1.26, and the second cuts the
        // fraction off. Letters start once the number no longer fits in four digits: {1, 1} is
        // written as 1000, not 1a. Rounding does not carry into the next letter, so 999.996a
        // becomes 1000a and not 1b.
        const char *text, *whole;
    } const cases[] = {
        {{999, 0}, "999", "999"},    {{1.5, 1}, "1.5a", "1a"},
        {{1, 1}, "1000", "1000"},    {{0.5, 2}, "500a", "500a"},
        {{1.256, 2}, "1.26b", "1b"}, {{12.5, 3}, "12.5c", "12c"},
        {{0.5, 0}, "0", "0"},        {{999.996, 1}, "1000a", "1000a"},
        {{20, 1}, "20a", "20a"},     {LargeNumber::Of(1234567), "1.23b", "1b"},
    };
    for (const auto& [number, text, whole] : cases) {
        EXPECT_EQ(ToStringUI(number), text);
        EXPECT_EQ(ToStringShotUI(number), whole);
    }
    // The long form writes all digits without a letter: 1.5 * 1000 * 1000.
    EXPECT_EQ(ToStringLongUI({1.5, 2}), "1500000");
    // The names count like spreadsheet columns, with no letter for zero: 27 = 1 * 26 + 1 is aa and
    // 702 = 26 * 26 + 26 is zz. A fourth letter starts after 26 + 676 + 17576 = 18278 names. A
    // negative magnitude takes the name of its positive twin with a raised ending.
    for (const auto& [magnitude, name] : std::map<int, std::string>{{0, ""},
                                                                    {1, "a"},
                                                                    {26, "z"},
                                                                    {27, "aa"},
                                                                    {52, "az"},
                                                                    {53, "ba"},
                                                                    {702, "zz"},
                                                                    {703, "aaa"},
                                                                    {18278, "zzz"},
                                                                    {18279, "aaaa"},
                                                                    {-2, "bᵗʰ"},
                                                                    {INT_MAX, "∞"}})
        EXPECT_EQ(GetAlphabeticMagnitudeName(magnitude), name);
}

TEST(LargeNumber, CountsAcrossMagnitudes) {
    const LargeNumber thousand{1, 1};
    EXPECT_EQ(thousand, (LargeNumber{1000, 0}));
    EXPECT_EQ(LargeNumber::Of(999) + LargeNumber::Of(1), thousand);
    EXPECT_EQ(thousand + -thousand, LargeNumber());
    // The product is compared exactly, so 2e9 * 5e-3 must come back as 1e7 without a trace of
    // rounding.
    EXPECT_EQ((LargeNumber::Of(2e9) * LargeNumber::Of(5e-3)).ToDouble(), 1e7);
    EXPECT_LT(LargeNumber::Of(999999), (LargeNumber{1, 2}));
    EXPECT_LT(LargeNumber::Of(-5e6), LargeNumber::Of(3));
    // A coefficient with the lowest possible magnitude counts as zero.
    EXPECT_EQ((LargeNumber{3, INT_MIN}), LargeNumber());
    // Adding the two magnitudes would overflow an int. The product must stay huge instead of
    // wrapping round to a tiny number.
    EXPECT_GT((LargeNumber{3, INT_MAX} * LargeNumber{3, INT_MAX}), thousand);
}

class TimeFormatterTest : public testing::Test {
protected:
    TimeFormatterTest() {
        // Every unit is shown by its first letter.
        TimeFormatter::SetTexts([](std::string_view term) {
            // Skips the common prefix of the term and keeps the next letter in lower case. The
            // term must be longer than the prefix, or there is no letter to take.
            return std::string(1, char(std::tolower(term[std::string_view("Utilities/Timer_Short_").size()])));
        });
    }
    // The text source is static and would otherwise stay in place for tests that run later.
    ~TimeFormatterTest() override { TimeFormatter::SetTexts({}); }
};

TEST_F(TimeFormatterTest, ShowsSpansForEveryPlace) {
    struct {
        double seconds;
        // The counter and plumtile forms round up to the next second, so 59.2 shows as a full
        // minute and 3599.5 as an hour. The item and full forms cut down, giving 59s and 59m 59s.
        // The item form shows at most two units and drops a zero second one, so 3600 is 1h. Below
        // a day, the full form keeps a space in front.
        const char *counter, *plumtile, *item, *full;
    } const cases[] = {
        {0, "00:00", "00m:00s", "0s", ""},
        {0.5, "00:01", "00m:01s", "0s", ""},
        {59.2, "01:00", "01m:00s", "59s", " 59s"},
        {90, "01:30", "01m:30s", "1m 30s", " 01m 30s"},
        {3599.5, "1h 00m", "01h:00m:00s", "59m 59s", " 59m 59s"},
        {3600, "1h 00m", "01h:00m:00s", "1h", " 1h 00m 00s"},
        {3725, "1h 02m", "01h:02m:05s", "1h 02m", " 1h 02m 05s"},
        {86399.5, "1d 0h", "1d 0h", "23h 59m", " 23h 59m 59s"},
        {97200, "1d 3h", "1d 3h", "1d 3h", "1d 3h 00m 00s"},
        // A time that ran out while the player was away.
        {-0.5, "00:00", "00:00", "", ""},
        {-30, "00:00", "00:00", "", ""},
    };
    for (const auto& [seconds, counter, plumtile, item, full] : cases) {
        const auto span = engine::TimeSpan::Seconds(seconds);
        // The seconds are added to the message because the texts alone would not tell which row
        // failed.
        EXPECT_EQ(TimeFormatter::ToCounterTimeString(span), counter) << seconds;
        EXPECT_EQ(TimeFormatter::ToPlumtileTimeString(span), plumtile) << seconds;
        EXPECT_EQ(TimeFormatter::ToItemTimeString(span), item) << seconds;
        EXPECT_EQ(TimeFormatter::ToFullTimeString(span), full) << seconds;
    }
}

TEST(Weeks, BeginWithSundaysAndTheYear) {
    const auto day = [](int month, int day) { return *engine::DateTime::From(2024, month, day); }; // begins on a Monday
    // 6 January 2024 is a Saturday and ends the short first week. The Sunday after it begins week
    // 2.
    EXPECT_EQ(GetWeekNumber(day(1, 6)), 1);
    EXPECT_EQ(GetWeekNumber(day(1, 7)), 2);
    EXPECT_EQ(GetWeekNumber(day(12, 31)), 53);
    // 1 March 2024 is a Friday, so the first week of that month has two days. The Sundays 3, 10,
    // 17, 24 and 31 begin weeks 2 to 6.
    EXPECT_EQ(GetWeekNumberOfMonth(day(3, 1)), 1);
    EXPECT_EQ(GetWeekNumberOfMonth(day(3, 3)), 2);
    EXPECT_EQ(GetWeekNumberOfMonth(day(3, 31)), 6);
}

} // namespace
} // namespace game_foundation::formatting

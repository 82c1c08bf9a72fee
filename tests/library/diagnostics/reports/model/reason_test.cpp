/*
 * Pins the hash that identifies a report, and the choice of the text it is made from.
 */
#include "library/diagnostics/reports/model/reason.h"

#include <gtest/gtest.h>

namespace diagnostics::reports {
namespace {

TEST(ReportReason, HasTheSameHashAsInStoredReports) {
    EXPECT_EQ(HashReport::Of(""), (HashReport{371857150, 0}));
    EXPECT_EQ(HashReport::Of("abc"), (HashReport{1099313834, 3}));
    // The hash ends at the zero byte and equals that of "abc", but the length counts all five.
    EXPECT_EQ(HashReport::Of(std::string_view("abc\0d", 5)), (HashReport{1099313834, 5}));
    // Length is in UTF-16 units: one for the letter, two for the emoji.
    EXPECT_EQ(HashReport::Of("é😀").length, 3);
}

TEST(ReportReason, IsIdentifiedByItsMessageOrElseItsStack) {
    // Message, then title, must be longer than ten characters, not bytes. Otherwise the stack is
    // used, then the short message, the title and the group.
    const std::pair<ReasonData, std::string> cases[] = {
        {{.message = "eleven long", .stacktrace = "stack", .title = "a longer title"}, "eleven long"},
        {{.message = "ten éééééé", .stacktrace = "stack", .title = "eleven long"}, "eleven long"},
        {{.message = "few", .stacktrace = "stack", .title = "short"}, "stack"},
        {{.message = "few", .title = "short"}, "few"},
        {{.title = "short", .stacktrace_report = "group"}, "short"},
        {{.stacktrace_report = "group"}, "group"},
    };
    for (const auto& [data, text] : cases)
        EXPECT_EQ(Reason::Build({}, data, {}).info.Hash(), HashReport::Of(text)) << text;
}

} // namespace
} // namespace diagnostics::reports

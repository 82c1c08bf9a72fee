/*
 * Pins down the text form of mementos with tables of inputs: how a bracketed text falls into
 * parts, and how whole numbers are read and joined.
 */
#include <gmock/gmock.h>

#include "engine/base/errors.h"
#include "game/sudoku/memento/memento_text.h"

namespace {

using namespace sudoku::memento;

TEST(MementoText, SplitsOnlyAtCommasOfTheOuterLevel) {
    using Parts = std::vector<std::string_view>;
    // A gap between commas is a part of its own, but nothing follows a last comma. "{[1,2]}" loses
    // both pairs of brackets.
    const std::vector<std::pair<std::string_view, Parts>> cases = {
        {"", {}},
        {"  ", {}},
        {"[]", {}},
        {"{}", {}},
        {"{[]}", {}},
        {"{a,,b}", {"a", "", "b"}},
        {"{a,b,}", {"a", "b"}},
        {"{0,}", {"0"}},
        {"{[1,2]}", {"1", "2"}},
        {"[{1,[2,3]},{4,[]}]", {"{1,[2,3]}", "{4,[]}"}},
        {"{1,{SetCellNumber,,}}", {"1", "{SetCellNumber,,}"}},
        {"{a},{b}", {"a},{b"}},
    };
    for (const auto& [text, parts] : cases) EXPECT_EQ(GetInnerStringParts(text), parts) << text;
}

TEST(MementoText, ReadsAndJoinsNumbers) {
    EXPECT_EQ(FastJoin({}), "");
    EXPECT_EQ(FastJoin(std::vector{1, -2, 10}), "1,-2,10");
    EXPECT_EQ(ReadInteger("-12"), -12);
    // A number too large for an int throws as well.
    for (const char* text : {"", "x", "1.5", "1 2", "99999999999"})
        EXPECT_THROW(ReadInteger(text), engine::FormatError) << text;
}

} // namespace

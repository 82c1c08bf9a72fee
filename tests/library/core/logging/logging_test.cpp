/*
 * Checks how a message becomes a line of text, from the level filter to the final brackets. IsInfo
 * and its kin return a facade that is false when the logger is null or refuses the level; Log,
 * LogFormat and LogBuilder write through it. Values of nearly any kind are turned into text, and a
 * value or format that fails leaves a note in the line instead of throwing at the caller. The
 * tests further down cover the helpers around this: the pool of strings, the form of times, the
 * static logger and paths.
 */
#include "library/core/logging/logging.h"

#include <gmock/gmock.h>

namespace core::logging {
namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::StartsWith;

struct Listener : ILogging {
    FilterState filter = FilterState::Default;
    std::vector<std::string> lines;
    bool IsLog(TypeLog level, const LogName&, const LogName&) override { return Passes(level, filter); }
    void Log(TypeLog level, const LogName& sender, const LogName& tag, std::string_view message) override {
        std::string line;
        LogStringFactory::CreateStringBuilder(line, level, sender, tag, message);
        // Cuts the time off, which ends at the first closing bracket, so that lines can be
        // compared exactly.
        lines.push_back(line.substr(line.find(']') + 1));
    }
};
struct DeviceIdStorage {};
struct Shop {};
NAMED_ENUM(Source, int, Guid, Advertising)

TEST(Logging, FiltersByLevel) {
    Listener logger;
    EXPECT_FALSE(IsDebug(&logger));
    EXPECT_TRUE(IsInfo(&logger));
    EXPECT_FALSE(IsInfo(nullptr));
    EXPECT_TRUE(Passes(TypeLog::All, FilterState::Full));
    // The level All needs the Full filter, and None is refused even by that.
    EXPECT_FALSE(Passes(TypeLog::All, FilterState::Debug));
    EXPECT_FALSE(Passes(TypeLog::None, FilterState::Full));
}

TEST(Logging, PutsNamedValuesTogether) {
    Listener logger;
    const DeviceIdStorage storage;
    LogBuilder(IsInfo(&logger, &storage, "DeviceInfo"))
        .AddNode("deviceId", "a1b2")
        .AddNode("source", Source::Guid)
        .Build();
    // The facade is false at this level, so Build writes nothing and the list below has a single
    // line.
    LogBuilder(IsDebug(&logger)).AddNode("never").Build();
    EXPECT_THAT(logger.lines, ElementsAre("[Info][DeviceInfo][DeviceIdStorage] deviceId=(a1b2) source=(Guid) \n"));
    const char* const missing = nullptr;
    // As a value, null and the empty text stay distinct. The two nodes without a name, one null
    // and one empty, leave a single mark between them.
    EXPECT_EQ(
        LogBuilder().AddNode("k", missing).AddNode("k", "").AddNode(missing).AddNode("").AddNode("on", true).ToString(),
        "k=(null) k=(<Empty>) <Empty> on=(True) ");
    // Brackets are not doubled around a text that has them, and a second line break in a row is
    // dropped.
    EXPECT_EQ(LogBuilder()
                  .AppendConcreteWithBrackets(1)
                  .AppendConcreteWithBrackets("[b]")
                  .AddNewLine()
                  .AddNewLine()
                  .ToString(),
              "[1][b]\n");
}

TEST(Logging, ShowsAnythingAsAMessage) {
    Listener logger;
    const Shop shop;
    const LoggerFacade log = IsInfo(&logger, &shop, "[Net]");
    log.Log("text\n");
    log.Log(std::vector<int>{1, 2});
    log.Log(Source::Guid);
    log.Log(Source::Advertising);
    // An exception is logged at the level Exception even through a facade made for Info.
    log.Log(std::make_exception_ptr(engine::Error("broken")));
    const std::string start = "[Net][core::logging::(anonymous namespace)::Shop] ";
    // The text that ends in a line break gets no second one, the tag keeps its own brackets, and
    // the elements of a list follow each other without a separator.
    EXPECT_THAT(logger.lines, ElementsAre("[Info]" + start + "text\n", "[Info]" + start + "12\n",
                                          "[Info]" + start + "OVRD_STR:Guid\n", "[Info]" + start + "Advertising\n",
                                          "[Exception]" + start + "broken\n"));
}

struct Request : ILogNode {
    // Appends to the text that is being built; assigning would wipe out the time and level already
    // in it.
    void GetLog(TypeLog level, std::string& text) const override { text += level == TypeLog::Info ? "short" : "long"; }
};

TEST(Logging, LetsObjectsWriteMoreOrLessDependingOnTheLevel) {
    Listener logger;
    IsInfo(&logger).Log(Request());
    IsError(&logger).Log(Request());
    EXPECT_THAT(logger.lines, ElementsAre("[Info] short\n", "[Error] long\n"));
}

TEST(Logging, FillsFormatsAndSaysWhatIsWrongWithThem) {
    Listener logger;
    const LoggerFacade log = IsInfo(&logger);
    // Doubled braces stand for one brace, so the last part is an open brace, argument 2 and a
    // closing brace.
    log.LogFormat("{1} of {0}, {{{2}}}", 5, true, Source::Guid);
    // The second placeholder has no argument. What was filled in up to there is kept, followed by
    // dots and the reason.
    log.LogFormat("step {0} of {1}", 1);
    EXPECT_EQ(logger.lines[0], "[Info] True of 5, {Guid}\n");
    EXPECT_THAT(logger.lines[1], StartsWith("[Info] step 1 of ....\n"));
    EXPECT_THAT(logger.lines[1], EndsWith(" in StringBuilderExtensions.SafeAppendFormat\n"));

    struct Clumsy {
        std::string ToString() const { throw engine::Error("lost"); }
    };
    log.Log(Clumsy());
    EXPECT_EQ(logger.lines[2], "[Info] ....\nengine::Error: lost in StringBuilderExtensions.SafeAppendObject\n");
}

// Stands outside the test because a class inside a function can't have a member template, and
// Describe is one through its auto parameter.
struct Point {
    int x = 3;
    static void Describe(auto& type) { type.Field("x", &Point::x); }
};

TEST(Logging, ShowsRecordsAndFunctions) {
    EXPECT_EQ(LogText(Point()), R"({"x":3})");
    EXPECT_EQ(LogText(std::function<void()>()), "Method:");
}

TEST(Logging, AppendsToATextOfTheCaller) {
    std::string text = "[";
    // The text already ends with an opening bracket, so just the name and the closing one are
    // added. A node with an empty name shows its bare value.
    LogBuilder(text).AppendConcreteWithBrackets("Request").AddNewLine().AddNewLine().AddNode({}, "GET");
    EXPECT_EQ(text, "[Request]\nGET ");
    // An empty pair of brackets counts as nothing and is left out.
    AppendWithBrackets(text, "[]");
    EXPECT_EQ(text, "[Request]\nGET ");
}

TEST(WrapperLegacyLogger, PassesMessagesOnly) {
    std::vector<std::string> messages;
    // Without a function to ask, every level used here passes, and the target gets the bare
    // message without sender, tag or level.
    WrapperLegacyLogger logger({}, [&](std::string_view message) { messages.emplace_back(message); });
    IsTrace(&logger, "sender", "tag").Log("a");
    IsInfo(&logger).Log("b");
    EXPECT_THAT(messages, ElementsAre("a", "b"));
    WrapperLegacyLogger quiet([] { return false; }, {});
    EXPECT_FALSE(IsError(&quiet));
}

TEST(StringBuilderPool, GivesTheLastTextBack) {
    std::string text = runtime::StringBuilderPool::GetStringBuilder(256);
    // Used to recognise the buffer, not to read from it. 256 characters are too many to lie inside
    // the string object, so the address moves along with the string.
    const void* const place = text.data();
    text = "used";
    EXPECT_EQ(runtime::StringBuilderPool::GetStringAndRecycle(std::move(text)), "used");
    // 100 fits into the 256 that were given back, so the same buffer returns, emptied. The request
    // for 512 below has to get a larger one.
    text = runtime::StringBuilderPool::GetStringBuilder(100);
    EXPECT_EQ(text.data(), place);
    EXPECT_EQ(text, "");
    runtime::StringBuilderPool::Recycle(std::move(text));
    EXPECT_GE(runtime::StringBuilderPool::GetStringBuilder(512).capacity(), 512u);
}

TEST(Logging, WritesTheTimeWithItsOffset) {
    // In this notation a plus means west of Greenwich, so the zone is 5:30 behind UTC. The
    // formatted time shows just the hours, -5.
    setenv("TZ", "XYZ+5:30", 1);
    tzset();
    // A TimeSpan counts steps of 100 ns: 1234560 of them are 123456 microseconds, the six digits
    // at the end of the time.
    const auto time = *engine::DateTime::From(2026, 1, 9, 7, 5, 3, engine::TimeZone::Local) + engine::TimeSpan(1234560);
    EXPECT_EQ(runtime::GetFormattedTime(time), "2026-01-09 07-05-03-123456 -5");
    EXPECT_EQ(runtime::GetFormattedTime(time, "HH:mm"), "07:05");
    // The zone belongs to the whole process and would otherwise reach later tests.
    unsetenv("TZ");
    tzset();
}

TEST(StaticLogger, BringsOnlyFailuresToTheConsole) {
    engine::LogCapture log;
    StaticLogger::Log(TypeLog::Info, {}, {}, "quiet");
    StaticLogger::LogError("sender", "tag", "loud");
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(log.Lines()[0].channel, engine::LogChannel::Error);
    EXPECT_THAT(log.Lines()[0].text, EndsWith("[Error][tag][sender] loud\n"));
}

TEST(Paths, AreJoinedAndCut) {
    EXPECT_EQ(runtime::CombineForDirectoryPath("a", "b"), "a/b");
    EXPECT_EQ(runtime::CombineForDirectoryPath("", "x"), "x");
    // The length is passed because the literal alone would end at its zero. A part made of nothing
    // but a zero counts as empty.
    EXPECT_EQ(runtime::CombineForDirectoryPath(std::string_view("\0", 1), ""), "");
    // A dot in a folder name is no extension, and of several extensions the last one goes. A name
    // that begins with its only dot is taken for an extension as a whole.
    EXPECT_EQ(runtime::RemoveExtensions("dir.old/file"), "dir.old/file");
    EXPECT_EQ(runtime::RemoveExtensions("a/b.tar.gz"), "a/b.tar");
    EXPECT_EQ(runtime::RemoveExtensions(".hidden"), "");
}

} // namespace
} // namespace core::logging

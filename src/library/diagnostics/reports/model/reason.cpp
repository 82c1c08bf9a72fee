/*
 * Completes a reason before it is reported: `Build` fills in a missing date, hashes the most
 * telling text and derives the paths of both files.
 */
#include "library/diagnostics/reports/model/reason.h"

#include "engine/base/text.h"
#include "library/core/runtime/texts.h"

namespace diagnostics::reports {

HashReport HashReport::Of(std::string_view text) {
    const std::u16string units = engine::ToUtf16(text);
    std::uint32_t sums[2] = {5381, 5381};
    // Even and odd positions feed separate sums, and the unsigned arithmetic wraps. For "ab" they
    // become 177573 ^ 97 = 177604 and 177573 ^ 98 = 177607. Hashing stops at a zero unit, but the
    // length counts the whole text.
    for (std::size_t i = 0; i < units.size() && units[i] != 0; ++i) sums[i % 2] = (sums[i % 2] * 33) ^ units[i];
    return {std::int32_t(sums[0] + sums[1] * 1566083941u), std::int32_t(units.size())};
}

// The text that identifies a reason best: the message or the title or, when both are very short, the stack.
static const std::string& MostTelling(const ReasonData& data) {
    for (const std::string* text : {&data.message, &data.title})
        if (engine::Utf16Length(*text) > 10) return *text;
    // With the message "Oops" and the title "Error", both too short, the stack is hashed if there
    // is one.
    for (const std::string* text : {&data.stacktrace, &data.message, &data.title})
        if (!text->empty()) return *text;
    return data.stacktrace_report;
}

Reason Reason::Build(ReasonInfo info, ReasonData data, const std::filesystem::path& session_folder) {
    // The date must be set before the paths, which contain it.
    if (info.date.empty()) info.date = core::runtime::GetFormattedTime(engine::Clock::LocalNow());
    const HashReport hash = HashReport::Of(MostTelling(data));
    info.hash = hash.value;
    info.data_length = hash.length;
    if (!session_folder.empty()) {
        const auto place = [&](const std::string& name) {
            return session_folder / "ReportReasons" / (name + "_" + info.date + ".txt");
        };
        info.file_path = place(ReasonInfo::item_name);
        data.file_path = place(ReasonData::item_name);
    }
    return {std::move(info), std::move(data)};
}

} // namespace diagnostics::reports

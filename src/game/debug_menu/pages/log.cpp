/*
 * Collects log records in one tab per level and shows the selected tabs as a single list, newest
 * first. Receive fills the tabs, Merged copies pointers out of them, and Draw turns those into
 * buttons and a detail text. Merged and DrawSwitches hold LockLogs while they touch the tabs; the
 * entries themselves are drawn after Merged has released it.
 */
#include "game/debug_menu/pages/log.h"

#include "game/debug_menu/api/gui_layout_helper.h"

namespace debug_menu {

using diagnostics::LockLogs;
using diagnostics::logs::TypeLog;

static std::string TextOf(const LogData& record) {
    std::string text = fmt::format("[{}] ", record.GetFormattedTime("HH:mm:ss"));
    if (!record.tag.empty()) text += fmt::format("[{}] ", record.tag);
    text += record.message;
    if (!record.stack_trace.IsEmpty()) text += "\n" + record.stack_trace.GetStackTrace();
    return text;
}

// There is no tab for the level Trace, because it has far too many records.
LogDebugMenu::LogDebugMenu(IDebugMenuHolder& holder, DebugMenuLogsListener& listener)
    : BaseDebugMenu(holder, "Log"),
      tabs_{{.level = TypeLog::Exception, .name = "Exception", .colour = {1, 0, 1, 1}, .is_selected = true},
            {.level = TypeLog::Error, .name = "Error", .colour = {1, 0, 0, 1}, .is_selected = true},
            {.level = TypeLog::Warning,
             .name = "Warning",
             .colour = {1, 0.92156863f, 0.015686275f, 1},
             .is_selected = true},
            {.level = TypeLog::Info, .name = "Info", .colour = {1, 1, 1, 1}, .is_selected = true},
            {.level = TypeLog::Debug, .name = "Debug", .colour = {1, 1, 1, 1}, .is_selected = false}} {
    const auto lock = LockLogs();
    records_ = listener.LogReceived.Subscribe(this, &LogDebugMenu::Receive);
}

LogDebugMenu::~LogDebugMenu() {
    // The subscription is ended here by hand, because members are destroyed only after this lock
    // is gone.
    const auto lock = LockLogs();
    records_ = {};
}

void LogDebugMenu::Receive(const LogData& record) {
    const auto tab = std::ranges::find(tabs_, record.type, &LogTab::level);
    // Records that arrive during a pause are dropped and not shown later.
    if (is_paused_ || tab == tabs_.end()) return;
    // Newest first, as the merge in Merged needs it. Shared, so an entry that is being drawn
    // outlives its removal from the tab.
    tab->records.push_front(std::make_shared<LogRecord>(LogRecord{record}));
    if (tab->records.size() > LogTab::capacity) tab->records.pop_back();
}

std::vector<LogDebugMenu::LogViewData> LogDebugMenu::Merged() const {
    std::vector<LogViewData> merged;
    const auto lock = LockLogs();
    for (const LogTab& tab : tabs_) {
        if (!tab.is_selected) continue;
        std::vector<LogViewData> more, both;
        for (const auto& record : tab.records) more.push_back({tab.colour, record});
        // Of two records with the same time, the more serious one comes first.
        const auto time = [](const LogViewData& entry) { return entry.record->data.time; };
        // Both inputs must run from new to old. With times 9, 5 in `merged` and 7, 5 in `more` the
        // result is 9, 7, 5, 5, with the 5 of `merged` first.
        std::ranges::merge(merged, more, std::back_inserter(both), std::greater(), time, time);
        merged = std::move(both);
    }
    return merged;
}

void LogDebugMenu::DrawSwitches() {
    const auto lock = LockLogs();
    {
        const gui::Row row;
        if (gui::DrawFlexibleButton(is_paused_ ? "Activate" : "Pause")) is_paused_ = !is_paused_;
        if (gui::DrawFlexibleButton("Clear")) {
            for (LogTab& tab : tabs_)
                if (tab.is_selected) tab.records.clear();
            detail_.clear();
        }
    }
    const gui::Row row;
    for (LogTab& tab : tabs_)
        tab.is_selected =
            gui::DrawFlexibleToggle(tab.is_selected, fmt::format("{} ({})", tab.name, tab.records.size()));
}

void LogDebugMenu::Draw() {
    constexpr float detail_height = 400;
    DrawSwitches();
    bool is_new_detail = false;
    {
        // Leaves 400 pixels and one font size below the list for the detail.
        const gui::ScrollView list("Records", -detail_height - FontSize());
        const gui::FontScale smaller(5.f / 6);
        for (const auto& [colour, record] : Merged()) {
            // Composed when first drawn and kept in the shared record, so later frames reuse it.
            if (record->text.empty()) record->text = TextOf(record->data);
            const gui::Tint tint(colour);
            if (!gui::DrawEntryButton(record->text)) continue;
            // A copy, so the detail stays when its record is dropped from the tab.
            detail_ = record->text;
            is_new_detail = true;
        }
    }
    if (detail_.empty()) return;
    // A label and no text field, because that would not wrap the text.
    const gui::ScrollView detail("Detail");
    const gui::FontScale smaller(5.f / 6);
    if (is_new_detail) detail.ScrollToTop();
    if (gui::DrawFlexibleButton("Copy")) gui::CopyToClipboard(detail_);
    gui::DrawLabelField(detail_);
}

} // namespace debug_menu

/*
 * Turns the settings into a dictionary, takes them over from the older format, and puts that older
 * format into one line of text.
 */
#include "library/diagnostics/frame/config.h"

#include <fmt/format.h>

namespace diagnostics {

// The keys come from Config::Describe, so a member that is not listed there is absent from the
// result.
engine::Dictionary Config::Data() const { return engine::ToValue(*this).As<engine::Dictionary>(); }

// Overwrites the nine settings that the older format knows, even where it holds just its defaults.
// All others keep their present values.
void Config::CopyFromOldAssetFormat(const LoggerConfigurationData& old) {
    all_selected_tags = old.AllSelectedTags;
    console_output_enable = old.ConsoleOutputEnable;
    custom_log_provider_stack_trace_enable = old.CustomProviderStackTraceEnable;
    is_save_to_file_enable = old.IsSaveToFileEnable;
    is_create_report_from_logs_for_upload_enable = old.IsUploadFileToServerEnable;
    max_count_reports = old.MaxCountArchives;
    max_count_sessions = old.MaxCountSessionLogs;
    output_all_log = old.OutputAllLog;
    save_all_in_single_file_enable = old.SaveAllInSingleFileEnable;
}

std::string LoggerConfigurationData::ToString() const {
    std::string tags;
    // Each tag brings its own separator, and the tripled braces in the format print one literal
    // pair. The tags "Shop" and "Ads" therefore appear as {Shop, Ads, }.
    for (const std::string& tag : AllSelectedTags) tags += tag + ", ";
    const auto text = [](bool flag) { return flag ? "True" : "False"; };
    return fmt::format(
        "OutputAllLog = {} | AllSelectedTags = {{{}}} | ConsoleOutputEnable = {} | "
        "IsSaveToFileEnable = {} | IsUploadFileToServerEnable = {} | MaxCountSessionLogs = {} | "
        "MaxCountArchives = {} | CustomProviderStackTraceEnable = {} | SaveAllInSingleFileEnable = {}",
        text(OutputAllLog), tags, text(ConsoleOutputEnable), text(IsSaveToFileEnable), text(IsUploadFileToServerEnable),
        MaxCountSessionLogs, MaxCountArchives, text(CustomProviderStackTraceEnable), text(SaveAllInSingleFileEnable));
}

} // namespace diagnostics

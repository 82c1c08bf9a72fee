// All settings of the diagnostic center. The config that the server sends has the same keys.
#pragma once

#include "engine/data/type.h"
#include "library/core/logging/logging.h"
#include "library/diagnostics/lags/configs.h"

namespace diagnostics {

// The settings in the format of earlier versions.
struct LoggerConfigurationData : engine::Asset {
    bool OutputAllLog = false;
    std::vector<std::string> AllSelectedTags;
    bool ConsoleOutputEnable = false;
    bool IsSaveToFileEnable = true;
    // Becomes is_create_report_from_logs_for_upload_enable in Config.
    bool IsUploadFileToServerEnable = true;
    // Becomes max_count_sessions, whose own default is 10. Taking over an old asset that was never
    // edited therefore lowers the limit from 10 to 3.
    int MaxCountSessionLogs = 3;
    // Off here but on in Config, so an unedited old asset switches it off there.
    bool SaveAllInSingleFileEnable = false;
    // Becomes max_count_reports, again with 3 in place of 10.
    int MaxCountArchives = 3;
    bool CustomProviderStackTraceEnable = false;

    // Lists the fields by hand and does not use Describe, so a new field has to be added in both
    // places.
    std::string ToString() const;

    // Ties each key to its member. The keys are spelled like the members, with a capital first
    // letter, unlike those of Config.
    static void Describe(auto& type) {
        type.Field("OutputAllLog", &LoggerConfigurationData::OutputAllLog);
        type.Field("AllSelectedTags", &LoggerConfigurationData::AllSelectedTags);
        type.Field("ConsoleOutputEnable", &LoggerConfigurationData::ConsoleOutputEnable);
        type.Field("IsSaveToFileEnable", &LoggerConfigurationData::IsSaveToFileEnable);
        type.Field("IsUploadFileToServerEnable", &LoggerConfigurationData::IsUploadFileToServerEnable);
        type.Field("MaxCountSessionLogs", &LoggerConfigurationData::MaxCountSessionLogs);
        type.Field("SaveAllInSingleFileEnable", &LoggerConfigurationData::SaveAllInSingleFileEnable);
        type.Field("MaxCountArchives", &LoggerConfigurationData::MaxCountArchives);
        type.Field("CustomProviderStackTraceEnable", &LoggerConfigurationData::CustomProviderStackTraceEnable);
    }
};

// The default values below are also the last resort at run time: a HybridConfig that gets no local
// source builds one from Config().Data(). A new setting needs a member with a sensible default and
// a line in Describe.
struct Config {
    // The logger of the center itself lets every level through; the filter of the log then decides.
    static constexpr auto logger_filter_state = core::logging::FilterState::Full;

    // Whole seconds, whereas the limits for this time in ModuleSettings are of type float.
    int time_to_update_app_state = 10; // seconds
    int time_to_anr = 15;              // seconds
    // The controller asks for the external config by this name while it sets up the builder. The
    // name must therefore be known before that config has arrived.
    std::string external_config_name = "DiagnosticCenterConfig";
    bool output_all_log = false;
    // Kept as text, so that it can stand in a config file. The constant logger_filter_state above
    // is the enum itself and is not among the keys.
    std::string filter_state = "Default";
    std::vector<std::string> all_selected_tags;
    bool console_output_enable = false;
    bool custom_keys_provider_enable = true;
    bool is_create_report_from_logs_for_upload_enable = true;
    bool upload_warning_reports_enable = false;
    bool editor_reports_upload_enable = false;
    // DiagnosticCenterModule reads this setting at each update and clears surplus sessions at
    // once, so lowering it removes stored sessions without a restart. Keep it equal to
    // ModuleSettings::default_count_sessions, which applies until the first update.
    int max_count_sessions = 10;
    bool save_all_in_single_file_enable = true;
    bool is_save_to_file_enable = true;
    bool save_to_file_separate_by_tag = true;
    bool crypt_files_enable = true;
    std::vector<std::string> tags_division_file_output;
    int max_count_reports = 10;
    bool is_send_report_to_ulvo_enable = true;
    bool is_send_states_to_ulvo = false;
    bool is_send_stacktrace_to_ulvo = false;
    bool custom_log_provider_enable = true;
    bool custom_log_provider_stack_trace_enable = false;
    bool engine_log_provider_enable = true;
    bool engine_log_provider_stack_trace_enable = false;
    bool engine_callback_log_provider_enable = true;
    bool engine_callback_log_provider_stack_trace_enable = false;
    bool engine_log_stacktrace_only_error_enable = true;
    bool engine_log_override_stacktrace_enable = true;
    bool override_glitches_stacktrace = true;
    int max_count_custom_keys = 64;
    int max_length_custom_key = 256;
    bool is_monitor_lags_enable = true;
    // These three are nested settings, each stored as one value under a single key. HybridConfig
    // looks up whole keys, so an external "bigSpikeConfig" hides the local one completely,
    // including entries that the external one leaves out.
    lags::BigSpikeConfig big_spike_config;
    lags::SpikeConfig small_spike_config;
    lags::LowFpsConfig low_fps_config;

    // The settings as a dictionary, with the keys of the config files.
    engine::Dictionary Data() const;
    // Converts in place: call it on a Config that already holds the values wanted for settings
    // unknown to the older format.
    void CopyFromOldAssetFormat(const LoggerConfigurationData& old);

    // The strings are the contract with the packaged and the external config files. A member can
    // be renamed freely, but under a changed key the values in existing files are no longer found.
    // The parameter is a template type, so the body has to stay visible to whoever calls it.
    static void Describe(auto& type) {
        type.Field("timeToUpdateAppState", &Config::time_to_update_app_state);
        type.Field("timeToAnr", &Config::time_to_anr);
        type.Field("externalConfigName", &Config::external_config_name);
        type.Field("outputAllLog", &Config::output_all_log);
        type.Field("filterState", &Config::filter_state);
        type.Field("allSelectedTags", &Config::all_selected_tags);
        type.Field("consoleOutputEnable", &Config::console_output_enable);
        type.Field("customKeysProviderEnable", &Config::custom_keys_provider_enable);
        type.Field("isCreateReportFromLogsForUploadEnable", &Config::is_create_report_from_logs_for_upload_enable);
        type.Field("uploadWarningReportsEnable", &Config::upload_warning_reports_enable);
        type.Field("editorReportsUploadEnable", &Config::editor_reports_upload_enable);
        // DiagnosticCenterModule::OnUpdateParameters spells out this key again, so change both
        // together.
        type.Field("maxCountSessions", &Config::max_count_sessions);
        type.Field("saveAllInSingleFileEnable", &Config::save_all_in_single_file_enable);
        type.Field("isSaveToFileEnable", &Config::is_save_to_file_enable);
        type.Field("saveToFileSeparateByTag", &Config::save_to_file_separate_by_tag);
        type.Field("cryptFilesEnable", &Config::crypt_files_enable);
        type.Field("tagsDivisionFileOutput", &Config::tags_division_file_output);
        type.Field("maxCountReports", &Config::max_count_reports);
        type.Field("isSendReportToUlvoEnable", &Config::is_send_report_to_ulvo_enable);
        type.Field("isSendStatesToUlvo", &Config::is_send_states_to_ulvo);
        type.Field("isSendStacktraceToUlvo", &Config::is_send_stacktrace_to_ulvo);
        type.Field("customLogProviderEnable", &Config::custom_log_provider_enable);
        type.Field("customLogProviderStackTraceEnable", &Config::custom_log_provider_stack_trace_enable);
        type.Field("engineLogProviderEnable", &Config::engine_log_provider_enable);
        type.Field("engineLogProviderStackTraceEnable", &Config::engine_log_provider_stack_trace_enable);
        type.Field("engineCallbackLogProviderEnable", &Config::engine_callback_log_provider_enable);
        type.Field("engineCallbackLogProviderStackTraceEnable",
                   &Config::engine_callback_log_provider_stack_trace_enable);
        type.Field("engineLogStacktraceOnlyErrorEnable", &Config::engine_log_stacktrace_only_error_enable);
        type.Field("engineLogOverrideStacktraceEnable", &Config::engine_log_override_stacktrace_enable);
        type.Field("overrideGlitchesStacktrace", &Config::override_glitches_stacktrace);
        type.Field("maxCountCustomKeys", &Config::max_count_custom_keys);
        type.Field("maxLengthCustomKey", &Config::max_length_custom_key);
        type.Field("isMonitorLagsEnable", &Config::is_monitor_lags_enable);
        type.Field("bigSpikeConfig", &Config::big_spike_config);
        type.Field("smallSpikeConfig", &Config::small_spike_config);
        type.Field("lowFpsConfig", &Config::low_fps_config);
    }
};

// Fixed when the program is built, unlike Config, whose values a file can change.
struct ModuleSettings {
    // Times are in seconds.
    static constexpr int upload_timeout = 30;
    // The limit that DiagnosticCenterModule starts with, before any settings reach it.
    static constexpr int default_count_sessions = 10;
    static constexpr int default_count_reports = 10; // nothing reads it
    // The same 15 seconds as Config::time_to_anr, but written separately, so a change to one does
    // not move the other.
    static constexpr int default_anr_timeout = 15;
    static constexpr int min_anr_timeout = 5;
    // Differs from Config::time_to_update_app_state, which is 10. Settings made from
    // Config().Data() always contain that key and so carry the 10.
    static constexpr float default_time_update_app_state = 6;
    static constexpr float min_time_update_app_state = 1;
};

// Switches that only tests set.
struct ExternalTestParameters {
    // Both switches are single variables for the whole process and keep their value from one test
    // to the next, so a test that sets one has to put it back. They are plain bools without a
    // lock: set them before other threads read them.
    static inline bool ignore_check_target_frame = false;
    static inline bool add_unique_to_stacktrace = false;
};

} // namespace diagnostics

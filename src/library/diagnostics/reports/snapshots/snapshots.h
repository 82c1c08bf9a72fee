// Snapshots of the game, of the device, and of values that the game has set. Each is a file in the folder of the
// session, so that the next run can attach it to the report of a crash.
#pragma once

#include "library/diagnostics/frame/records.h"
#include "library/diagnostics/reports/model/report_info.h"

namespace diagnostics::reports {

struct AppInfo final : ReportInfo {
    static constexpr const char* item_name = "AppInfo";
    static constexpr const char* no_app_number = "#0";
    // Fills in the fields that are the same in every run.
    explicit AppInfo(std::string app_number = no_app_number);

    std::string product_name, bundle_identifier, app_version, platform;
    bool develop_build = false;
    std::string engine_version, app_number;
    std::string server, user_device_id, fb_id;
    std::vector<std::string> submodule_versions, submodule_commit;
    // Each of these is a `StateInfo<bool>` as JSON, and empty until the state was reported for the first time.
    std::string module_init, focus_app, pause_app, quit_app;
    bool module_debug_mode = false;
    int cur_frame = 0;
    float timescale = 0;
    std::string time_startup = "0";
    int game_session = 0, module_session = 0, start_app_session = 0;
    std::string module_version;
    bool is_empty_info = true;
    int report_count = 0;

    static void Describe(auto& type) {
        type.Field("product_name", &AppInfo::product_name);
        type.Field("bundle_identifier", &AppInfo::bundle_identifier);
        type.Field("app_version", &AppInfo::app_version);
        type.Field("platform", &AppInfo::platform);
        type.Field("develop_build", &AppInfo::develop_build);
        type.Field("engine_version", &AppInfo::engine_version);
        type.Field("app_number", &AppInfo::app_number);
        type.Field("server", &AppInfo::server);
        type.Field("user_device_id", &AppInfo::user_device_id);
        type.Field("fb_id", &AppInfo::fb_id);
        type.Field("submodule_versions", &AppInfo::submodule_versions);
        type.Field("submodule_commit", &AppInfo::submodule_commit);
        type.Field("module_init", &AppInfo::module_init);
        type.Field("module_debug_mode", &AppInfo::module_debug_mode);
        type.Field("focus_app", &AppInfo::focus_app);
        type.Field("pause_app", &AppInfo::pause_app);
        type.Field("quit_app", &AppInfo::quit_app);
        type.Field("cur_frame", &AppInfo::cur_frame);
        type.Field("timescale", &AppInfo::timescale);
        type.Field("time_startup", &AppInfo::time_startup);
        type.Field("game_session", &AppInfo::game_session);
        type.Field("module_session", &AppInfo::module_session);
        type.Field("start_app_session", &AppInfo::start_app_session);
        type.Field("module_version", &AppInfo::module_version);
        type.Field("is_empty_info", &AppInfo::is_empty_info);
        type.Field("report_count", &AppInfo::report_count);
    }
};

struct DeviceInfo final : ReportInfo {
    static constexpr const char* item_name = "DeviceInfo";
    DeviceInfo() : ReportInfo(item_name) {}
    // The field about the network stays empty when `frame` is 0.
    static DeviceInfo OfThisDevice(int frame);

    std::string device_id, device_type, device_model, device_name, os, os_version, processor_type;
    int processor_frequency = 0, processor_count = 0, system_memory_size = 0;
    float battery_level = 0;
    // Only `internet_reachability` is ever filled in, but the server expects all of these.
    std::string network_available, internet_reachability, free_ram, free_space;

    static void Describe(auto& type) {
        type.Field("device_id", &DeviceInfo::device_id);
        type.Field("device_type", &DeviceInfo::device_type);
        type.Field("device_model", &DeviceInfo::device_model);
        type.Field("device_name", &DeviceInfo::device_name);
        type.Field("os", &DeviceInfo::os);
        type.Field("os_version", &DeviceInfo::os_version);
        type.Field("processor_type", &DeviceInfo::processor_type);
        type.Field("processor_frequency", &DeviceInfo::processor_frequency);
        type.Field("processor_count", &DeviceInfo::processor_count);
        type.Field("system_memory_size", &DeviceInfo::system_memory_size);
        type.Field("battery_level", &DeviceInfo::battery_level);
        type.Field("network_available", &DeviceInfo::network_available);
        type.Field("internet_reachability", &DeviceInfo::internet_reachability);
        type.Field("free_ram", &DeviceInfo::free_ram);
        type.Field("free_space", &DeviceInfo::free_space);
    }
};

struct CustomStates final : ReportInfo {
    static constexpr const char* item_name = "CustomStates";
    CustomStates() : ReportInfo(item_name) {}

    // The last `last_count` keys as "key:: value", each cut to `max_length` UTF-16 units. A negative number is no
    // limit.
    std::vector<std::string> GetNodes(int last_count = -1, int max_length = -1) const;

    std::vector<DictElem<std::string, std::string>> states;

    static void Describe(auto& type) { type.Field("states", &CustomStates::states); }
};

} // namespace diagnostics::reports

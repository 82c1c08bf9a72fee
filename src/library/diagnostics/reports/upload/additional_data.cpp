/*
 * Flattens the data containers of a report into one record. `Of` fetches each part by its type and
 * passes it to the `Take` overload for that type, which fills its own group of fields. The reason
 * is required, while app and device facts have fallbacks and custom states may be absent. The
 * header and body texts are then formatted from the filled fields.
 */
#include "library/diagnostics/reports/upload/additional_data.h"

#include <fmt/format.h>

#include "library/diagnostics/frame/config.h"
#include "library/diagnostics/reports/snapshots/snapshots.h"

namespace diagnostics::reports {

static void Take(AdditionalData& data, const AppInfo& app) {
    data.product_name = app.product_name;
    data.bundle_identifier = app.bundle_identifier;
    data.app_version = app.app_version;
    // An empty number is replaced by the constant, so the field tells that the number is unknown
    // to the app.
    data.app_number = app.app_number.empty() ? AppInfo::no_app_number : app.app_number;
    data.platform = app.platform;
    data.is_debug_version = app.develop_build;
    data.engine_version = app.engine_version;
    data.device_id = app.user_device_id;
    data.fb_id = app.fb_id;
    data.submodule_versions = app.submodule_versions;
    data.submodule_commit = app.submodule_commit;
}

static void Take(AdditionalData& data, const DeviceInfo& device) {
    data.battery_level = device.battery_level;
    data.device_type = device.device_type;
    data.device_model = device.device_model;
    data.device_name = device.device_name;
    data.os = device.os;
    data.os_version = device.os_version;
    data.system_memory_size = device.system_memory_size;
    data.processor_count = device.processor_count;
    data.processor_frequency = device.processor_frequency;
    data.processor_type = device.processor_type;
    data.network_available = device.network_available;
    data.internet_reachability = device.internet_reachability;
    data.free_ram = device.free_ram;
    data.free_space = device.free_space;
}

static void Take(AdditionalData& data, const ReasonData& reason) {
    data.log_type = reason.type;
    data.log_tag = reason.tag;
    // The stack made for the report wins; the plain one is used when that is empty.
    data.stacktrace = reason.stacktrace_report.empty() ? reason.stacktrace : reason.stacktrace_report;
    // The tick count makes equal stacks differ as text. At tick 5 the stack "A" becomes
    // "UniquePart_5", a line break and "A".
    if (ExternalTestParameters::add_unique_to_stacktrace)
        data.stacktrace = fmt::format("UniquePart_{}\n{}", engine::Clock::UtcNow().Ticks(), data.stacktrace);
    data.first_stack_line = reason.first_stack_line;
    data.log_message = reason.message;
    data.log_title = reason.title;
}

AdditionalData AdditionalData::Of(const Report& report, ReportsParameters& parameters) {
    // Checked before anything is filled in, since the log fields have no fallback.
    const auto reason = report.data.GetData<ReasonData>();
    if (!reason) throw engine::NullError(fmt::format("ReasonData not exist in container({})", report.data.Name()));
    AdditionalData data{.server = parameters.UploadUrl()};
    // A report without app facts still carries the configured app number.
    Take(data, report.data.GetData<AppInfo>().value_or(AppInfo(parameters.app_number)));
    Take(data, report.data.GetData<DeviceInfo>().value_or(DeviceInfo()));
    Take(data, *reason);
    // Both limits come from the parameters and bound how many keys are sent and how long they are.
    // Without states the value stays null.
    if (const auto states = report.data.GetData<CustomStates>())
        data.custom_keys =
            engine::ToValue(states->GetNodes(parameters.max_count_custom_keys, parameters.max_length_for_custom_key));
    return data;
}

std::string AdditionalData::MessageHeader() const {
    return fmt::format("Logger\nProduct: {},\nPlatform: {},\nId: {},\nLogType: {},\nDeviceType: {},\nDeviceModel: {}\n",
                       product_name, platform, device_id, log_type, device_type, device_model);
}

std::string AdditionalData::MessageBody() const {
    // The tag brings its own line break, so an empty tag leaves no blank line. The tag "Net" adds
    // the line "Tag: Net" before the message.
    return fmt::format(
        "Product: {}\nPlatform: {}\nId: {}\nLogType: {}\nDeviceType: {}\nDeviceModel: {}\n"
        "DeviceName: {}\n{}LogMsg: {}\n",
        product_name, platform, device_id, log_type, device_type, device_model, device_name,
        log_tag.empty() ? "" : "Tag: " + log_tag + "\n", log_message);
}

} // namespace diagnostics::reports

// The summary of a report, which the server gets beside the archive.
#pragma once

#include "library/diagnostics/reports/model/report.h"
#include "library/diagnostics/reports/parameters.h"

namespace diagnostics::reports {

struct AdditionalData {
    // Throws `NullError` when the reason of the report is missing or damaged.
    static AdditionalData Of(const Report& report, ReportsParameters& parameters);

    // Texts for people to read, with one fact on each line.
    std::string MessageHeader() const;
    std::string MessageBody() const;

    std::string server, product_name, bundle_identifier, app_version, app_number, platform;
    bool is_debug_version = false;
    std::string engine_version, device_id, fb_id;
    std::vector<std::string> submodule_versions, submodule_commit;

    float battery_level = 0;
    std::string device_type, device_model, device_name, os, os_version;
    int system_memory_size = 0, processor_count = 0, processor_frequency = 0;
    std::string processor_type, network_available, internet_reachability, free_ram, free_space;

    std::string log_type, log_tag, stacktrace, first_stack_line;
    // The custom keys as a list of lines; null when the report has none.
    engine::Value custom_keys;
    // Sent as parameters of their own, not as part of this record.
    std::string log_message, log_title;

    static void Describe(auto& type) {
        type.Field("server", &AdditionalData::server);
        type.Field("product_name", &AdditionalData::product_name);
        type.Field("bundle_identifier", &AdditionalData::bundle_identifier);
        type.Field("app_version", &AdditionalData::app_version);
        type.Field("app_number", &AdditionalData::app_number);
        type.Field("platform", &AdditionalData::platform);
        type.Field("is_debug_version", &AdditionalData::is_debug_version);
        type.Field("engine_version", &AdditionalData::engine_version);
        type.Field("device_id", &AdditionalData::device_id);
        type.Field("fb_id", &AdditionalData::fb_id);
        type.Field("submodule_versions", &AdditionalData::submodule_versions);
        type.Field("submodule_commit", &AdditionalData::submodule_commit);
        type.Field("battery_level", &AdditionalData::battery_level);
        type.Field("device_type", &AdditionalData::device_type);
        type.Field("device_model", &AdditionalData::device_model);
        type.Field("device_name", &AdditionalData::device_name);
        type.Field("os", &AdditionalData::os);
        type.Field("os_version", &AdditionalData::os_version);
        type.Field("system_memory_size", &AdditionalData::system_memory_size);
        type.Field("processor_count", &AdditionalData::processor_count);
        type.Field("processor_frequency", &AdditionalData::processor_frequency);
        type.Field("processor_type", &AdditionalData::processor_type);
        type.Field("network_available", &AdditionalData::network_available);
        type.Field("internet_reachability", &AdditionalData::internet_reachability);
        type.Field("free_ram", &AdditionalData::free_ram);
        type.Field("free_space", &AdditionalData::free_space);
        type.Field("log_type", &AdditionalData::log_type);
        type.Field("log_tag", &AdditionalData::log_tag);
        type.Field("stacktrace", &AdditionalData::stacktrace);
        type.Field("first_stack_line", &AdditionalData::first_stack_line);
        type.Field("custom_keys", &AdditionalData::custom_keys);
    }
};

} // namespace diagnostics::reports

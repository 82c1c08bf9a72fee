/*
 * Gathers the values of the game and device snapshots, and renders the custom keys as lines of
 * text. The constructor of AppInfo sets what is known from the start, and AppInfoProvider adds the
 * rest while the game runs; DeviceInfo is read from the device in one go.
 */
#include "library/diagnostics/reports/snapshots/snapshots.h"

#include "engine/base/text.h"
#include "engine/device/hardware.h"
#include "library/core/device_info/device_info.h"
#include "library/core/runtime/platform.h"
#include "library/diagnostics/center.h"

namespace diagnostics::reports {

namespace device = engine::device;

AppInfo::AppInfo(std::string number)
    : ReportInfo(item_name),
      product_name("Number Grove"),
      bundle_identifier(device::application_id),
      app_version(device::application_version),
      platform(core::runtime::CommonInfo::physical_platform),
      // The engine is built with the game, and has no versions of its own.
      engine_version(device::application_version),
      app_number(std::move(number)),
      module_version(DiagnosticCenterModule::version) {
#ifndef NDEBUG
    develop_build = true;
#endif
}

DeviceInfo DeviceInfo::OfThisDevice(int frame) {
    DeviceInfo info;
    // This is the device's own public id even if the game has set another; that one goes into
    // `user_device_id` of AppInfo.
    info.device_id = core::device_info::PublicDeviceId(device::UniqueId());
    info.device_type = "Handheld";
    info.device_model = device::Model();
    info.device_name = device::Name();
    info.os = engine::ToText(device::platform);
    info.os_version = device::OperatingSystem();
    info.processor_type = device::MainProcessor().type;
    info.processor_frequency = device::MainProcessor().megahertz;
    info.processor_count = device::MainProcessor().count;
    info.system_memory_size = device::MemoryInMegabytes();
    info.battery_level = device::BatteryLevel();
    if (frame >= 1) info.internet_reachability = engine::ToText(device::NetworkReachability());
    return info;
}

std::vector<std::string> CustomStates::GetNodes(int last_count, int max_length) const {
    // Capped at the size, because `last` must not ask a span for more than it holds: of 5 keys, 2
    // gives the last two and 9 gives all 5.
    const std::size_t count = last_count < 0 ? states.size() : std::min(std::size_t(last_count), states.size());
    std::vector<std::string> lines;
    for (const auto& [key, value] : std::span(states).last(count)) {
        const std::string line = key + ":: " + value;
        // The limit covers the key and the separator too: "level:: 12" cut to 9 becomes "level::
        // 1".
        lines.push_back(max_length < 0 ? line : engine::ToUtf8(engine::ToUtf16(line).substr(0, max_length)));
    }
    return lines;
}

} // namespace diagnostics::reports

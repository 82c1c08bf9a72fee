/*
 * Collects the events that describe the device, the program's modules and the player. Device
 * details are read from the engine and the system helper at the moment of the call. Module
 * versions come from packaged text resources, which are parsed into dictionaries, written to the
 * client's log and then returned as event parameters. A missing resource yields an event without
 * versions from it, not an error.
 */
#include "library/analytics_clients/ulvo/events/service_events.h"

#include <fmt/format.h>

#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/device/hardware.h"
#include "engine/graphics/graphics_device.h"
#include "engine/graphics/screen.h"
#include "library/analytics_clients/ulvo/basics/debug_logger.h"
#include "library/analytics_clients/ulvo/basics/options.h"
#include "library/analytics_clients/ulvo/basics/system_info.h"

namespace ulvo {
namespace {

namespace device = engine::device;
using engine::Dictionary;

// May be called only while there is a current world, because the pointer is used without a check.
const engine::graphics::Screen& TheScreen() {
    return engine::scene::World::Current()->Part<engine::graphics::Screen>();
}

ServiceEvent SystemInfoEvent(const UMDOptions& options) {
    const engine::graphics::GraphicsDevice graphics = engine::graphics::GraphicsDeviceOf(TheScreen());
    // Without published parameters, the texts below are empty and the frequency is -1.
    const SystemInfo system = SystemInfoUtils::GetSystemInfo(options.system_info.get());
    return {"SystemInfo",
            {{"Operating system", device::OperatingSystem()},
             {"Device model", device::Model()},
             {"Graphics device name", graphics.name},
             {"Graphics device type", engine::ToText(graphics.interface)},
             {"Graphics memory size", graphics.memory_in_megabytes},
             {"System memory size", device::MemoryInMegabytes()},
             {"Graphics shader level", graphics.shader_level},
             {"Processor count", device::MainProcessor().count},
             {"Supported render target count", graphics.render_targets},
             {"Supports 2D array textures", graphics.has_array_textures},
             {"Supports compute shaders", graphics.has_compute_shaders},
             {"Supports instancing", graphics.has_instancing},
             {"Device code name", system.device_code_name},
             {"Device max CPU0 frequency (MHz)", system.max_cpu0_frequency_mhz},
             {"WebView implementation", system.web_view_implementation},
             {"WebView version", system.web_view_version}}};
}

Dictionary Versions(const UMDOptions& options, const std::string& list) {
    return SubmoduleVersionsReader::ReadVersions(options.PackagedText("RuntimeParameters/" + list).value_or(""));
}

// Takes the dictionary and gives it back, so that logging fits into the expression that builds the
// event. Each version must be a text. Two modules under the heading EXTERNAL_MODULES give
// "[EXTERNAL_MODULES] Count=2" and then one line for each.
Dictionary Logged(std::string_view heading, Dictionary versions) {
    std::string text = fmt::format("[{}] Count={}", heading, versions.size());
    for (const auto& [name, version] : versions) text += fmt::format("\n{}: {}", name, version.As<std::string>());
    DebugLogger::Log(text);
    return versions;
}

ServiceEvent SubmodulesInfoEvent(const UMDOptions& options) {
    Dictionary versions = Versions(options, "_SubmodulesInfo_");
    // The engine is part of the program and has the same version.
    versions["Engine Version"] = device::application_version;
    // The engine's entry is already in the dictionary, so it is logged and counted as well: three
    // other modules give a count of 4.
    return {"Infrastructure_Client_Modules", Logged("INFRASTRUCTURE_MODULES", std::move(versions))};
}

ServiceEvent ExternalEnginePackagesInfoEvent(const UMDOptions& options) {
    Dictionary versions;
    // Unless the option asks for them, packages with "com.engine.modules" anywhere in their name
    // are left out. This happens before logging, so the logged count covers only the packages that
    // are sent.
    for (const auto& [name, version] : Versions(options, "_ExternalEnginePackagesInfo_"))
        if (options.log_built_in_engine_packages || name.find("com.engine.modules") == name.npos)
            versions.Append(name, version);
    return {"External_Engine_Packages", Logged("EXTERNAL_ENGINE_PACKAGES", std::move(versions))};
}

ServiceEvent ExternalModulesInfoEvent(const UMDOptions& options) {
    return {"External_Client_Modules", Logged("EXTERNAL_MODULES", Versions(options, "_ExternalModulesInfo_"))};
}

ServiceEvent StartUserAttributesEvent(const UMDOptions& options) {
    return {update_attributes_event,
            {{"timezone", SystemInfoUtils::Timezone()},
             {"locale", SystemInfoUtils::Locale()},
             {"device_type", "Handheld"},
             {"device_brand", device::Name()},
             {"device_model", device::Model()},
             {"resolution", fmt::format("{} x {}", TheScreen().Width(), TheScreen().Height())},
             {"static_device_id", options.static_device_id}}};
}

} // namespace

std::vector<ServiceEvent> ServiceEventsProvider::ServiceEvents(const UMDOptions& options) {
    // The elements of a braced list are evaluated from left to right, so the three version lists
    // appear in the log in the same order as their events.
    return {SystemInfoEvent(options), SubmodulesInfoEvent(options), ExternalEnginePackagesInfoEvent(options),
            ExternalModulesInfoEvent(options), StartUserAttributesEvent(options)};
}

Dictionary SubmoduleVersionsReader::ReadVersions(std::string_view lines) {
    Dictionary versions;
    for (std::string_view line : engine::Split(lines, '\n')) {
        // Splitting at the line feed leaves the carriage return of a Windows line end behind. It
        // would become part of the version, and keep a heading from being recognized by its
        // closing bracket.
        if (line.ends_with('\r')) line.remove_suffix(1);
        if (line.empty() || (line.starts_with('[') && line.ends_with(']'))) continue;
        // Only the first equals sign separates: "a=b=c" gives the name "a" and the version "b=c".
        // Blanks around the sign are kept, and a name that occurs twice keeps its last version.
        if (const std::size_t sign = line.find('='); sign != line.npos)
            versions[line.substr(0, sign)] = line.substr(sign + 1);
        else
            engine::LogError("ulvo.SubmoduleVersionsReader", fmt::format("Bad line ='{}'", line));
    }
    return versions;
}

} // namespace ulvo

/*
 * Reads the packaged "KEY=value" text into a map and reports lookups that had to fall back to a
 * default.
 */
#include "library/core/build_parameters/build_parameters.h"

#include "engine/base/log.h"
#include "engine/base/text.h"

namespace core::build_parameters {

static constexpr const char* sender = "build_parameters.RuntimeParameters";

RuntimeParameters::RuntimeParameters(std::string_view lines) {
    for (std::string_view line : engine::Split(lines, '\n')) {
        // Lines may end in "\r\n"; a '\r' left in place would become part of the value and spoil
        // its conversion.
        if (line.ends_with('\r')) line.remove_suffix(1);
        if (line.empty()) continue;
        // Only the first '=' divides, so "A=b=c" gives the key "A" and the value "b=c".
        const std::size_t sign = line.find('=');
        if (sign == std::string_view::npos)
            engine::LogError(sender, "[AUTO_BUILDER] Bad line ='" + std::string(line) + "'");
        else
            texts_.insert_or_assign(std::string(line.substr(0, sign)), line.substr(sign + 1));
    }
}

void RuntimeParameters::Warn(const std::string& key, const std::string& type, const std::string& used) const {
    const auto text = texts_.find(key);
    std::string reason = "Key='" + key + "' not exist";
    // Get calls this only when it has no value, so a key that is present means that its text could
    // not be converted.
    if (text != texts_.end()) {
        engine::LogException(sender, "[AUTO_BUILDER] '" + text->second + "' is no " + type);
        reason = "Convert value(" + text->second + ") to type(" + type + ") return is null";
    }
    engine::LogWarning(sender, "[AUTO_BUILDER] [Runtime_params] " + reason + ", used DefaultValue='" + used + "'");
}

RuntimeParameters GetParametersFromResources(engine::assets::Assets& resources, std::string_view path) {
    const auto text = resources.Resource<engine::assets::TextAsset>(path);
    if (!text) engine::LogError(sender, "[AUTO_BUILDER] File not exist path='" + std::string(path) + "'");
    return RuntimeParameters(text ? text->text : "");
}

} // namespace core::build_parameters

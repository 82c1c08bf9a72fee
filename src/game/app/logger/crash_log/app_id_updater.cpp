/*
 * Copies the app id of one package from a JSON file of services into an Android resource file.
 * UpdateGoogleServicesXml reads both files, AppIdOf searches the parsed JSON, and a regular
 * expression finds the element to fill. A missing file, id or element ends in a warning before
 * anything is written.
 */
#include "game/app/logger/crash_log/app_id_updater.h"

#include <regex>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "library/core/serialize/json.h"

namespace app::logger {
namespace {

using engine::Value;

void Warn(const std::string& text) { engine::LogWarning("logger.FirebaseAppIdUpdater", text); }

// Null where the way ends.
Value At(Value value, std::initializer_list<std::string_view> keys) {
    for (const std::string_view key : keys) {
        const Value* const inner = value.IsDictionary() ? value.As<engine::Dictionary>().Find(key) : nullptr;
        // A missing key leaves null, which is not a dictionary, so the remaining keys give null as
        // well. The inner value is copied before the assignment, because it may live inside the
        // value that is being replaced.
        value = inner ? Value(*inner) : Value();
    }
    return value;
}

std::string TextOf(const Value& value) { return value.IsText() ? value.As<std::string>() : ""; }

// The first client with a matching package name wins. The result is empty if there is no list of
// clients or no match.
std::string AppIdOf(const std::string& services, const std::string& package_name) {
    const Value clients = At(core::serialize::JsonConverter::FromJson(services), {"client"});
    if (!clients.IsList()) return {};
    for (const Value& client : clients.As<engine::List>())
        if (TextOf(At(client, {"client_info", "android_client_info", "package_name"})) == package_name)
            return TextOf(At(client, {"client_info", "mobilesdk_app_id"}));
    return {};
}

std::string Escaped(const std::string& text) {
    std::string escaped;
    // R&D becomes R&amp;D. Both letters would otherwise be read as XML syntax in the text of an
    // element.
    for (const char letter : text) escaped += letter == '<' ? "&lt;" : letter == '&' ? "&amp;" : std::string(1, letter);
    return escaped;
}

} // namespace

void UpdateGoogleServicesXml(const std::filesystem::path& packaged_files, const std::string& package_name) {
    const auto json_path = packaged_files / "../Firebase/google-services.json";
    const auto xml_path = packaged_files / "../Plugins/Android/FirebaseApp.androidlib/res/values/google-services.xml";
    const auto json = engine::files::ReadFile(json_path), xml = engine::files::ReadFile(xml_path);
    if (!json || !xml)
        return Warn("Unable to find " + xml_path.string() + " and/or " + json_path.string() + "; skip updating");
    const std::string app_id = AppIdOf(*json, package_name);
    if (app_id.empty()) return Warn("Unable to find app id for " + package_name);

    // An element whose first attribute names the id; with a text or empty.
    static const std::regex element(R"((<([\w:]+)\s+[\w:]+\s*=\s*["']google_app_id["'][^>]*?)(/>|>[^<]*</\2>))");
    std::smatch found;
    if (!std::regex_search(*xml, found, element)) return Warn("Unable to find node with \"google_app_id\" attributes");
    // Group 1 is the opening tag without its end and group 2 the tag's name, so an empty element
    // and one with an old text both come out as a full pair of tags around the new id. Prefix and
    // suffix keep the rest of the file as it was.
    engine::files::WriteFile(xml_path, found.prefix().str() + found.str(1) + ">" + Escaped(app_id) + "</" +
                                           found.str(2) + ">" + found.suffix().str());
}

} // namespace app::logger

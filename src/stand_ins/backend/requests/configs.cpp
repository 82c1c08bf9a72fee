// Configs that take the place of the packaged ones. There are none until somebody puts them into the state, by name:
//
//     "base_configs": {"start_flow_config": {"start_flow_data": {...}}}
//
// and likewise "dynamic_configs" and "static_configs". "archives" holds a "hash" and a "file" to download for each
// name.
#include "engine/data/json.h"
#include "stand_ins/backend/requests/requests.h"

namespace stand_ins::backend {

static const std::string config_downloads = "static_configs/";

// The configs of the table that the device does not have yet, and those that it has and the server no longer.
static List Changes(const Value& asked, const State& state, const char* table) {
    List changes;
    for (const Value& entry : asked.IsList() ? asked.As<List>() : List()) {
        const std::string name = TextIn(entry, "name");
        const Value config = state.Find(table, name);
        const std::string text = engine::WriteJson(config), hash = config.IsNull() ? "" : Fingerprint(text);
        if (hash == TextIn(entry, "hash")) continue;
        changes.push_back(Dictionary{{"name", name}, {"hash", hash}, {"length", int(text.size())}, {"config", text}});
    }
    return changes;
}

void AddConfigs(Backend& backend) {
    backend.Add("in.get_base_configs", Session::NotNeeded, [](const Call& call, State& state) {
        return Dictionary{{"configs", Changes(call.Get("configs"), state, "base_configs")}};
    });
    backend.Add("in.get_configs_v2", Session::Needed, [](const Call& call, State& state) {
        return Dictionary{{"configs", Changes(call.Get("configs"), state, "dynamic_configs")}};
    });

    backend.Add("in.get_static_configs", Session::NotNeeded, [](const Call& call, State& state) {
        List files = Changes(call.Get("files"), state, "static_configs");
        for (Value& file : files) {
            file.Entries().Remove("config");
            file.Entries()["file"] = Backend::address + ("/" + config_downloads) + TextIn(file, "name");
        }
        return Dictionary{{"files", files}};
    });
    backend.AddPath(config_downloads, [](const Call& call, State& state) {
        const Value config = state.Find("static_configs", call.path.substr(config_downloads.size()));
        return config.IsNull() ? net::Reply::Of(404) : net::Reply::Of(200, engine::WriteJson(config));
    });

    backend.Add("in.get_static_files", Session::NotNeeded, [](const Call& call, State& state) {
        List files;
        for (const Value asked = call.Get("files"); const Value& entry : asked.IsList() ? asked.As<List>() : List()) {
            const Value archive = state.Find("archives", TextIn(entry, "name"));
            if (const std::string hash = TextIn(archive, "hash"); hash != TextIn(entry, "hash"))
                files.push_back(
                    Dictionary{{"name", TextIn(entry, "name")}, {"hash", hash}, {"file", TextIn(archive, "file")}});
        }
        return Dictionary{{"files", files}};
    });
}

} // namespace stand_ins::backend

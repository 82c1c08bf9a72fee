/*
 * Turns the events description from JSON into records and back. `Read` derives the packaged text's
 * name from the project path and passes the text to `ReadText`, which converts the events one at a
 * time, so that a bad one costs only itself. `Save` writes to the project path, not to the
 * packaged copy that `Read` uses.
 */
#include "library/analytics/description/config_reader.h"

#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/files/files.h"

namespace analytics::description {

using engine::Dictionary;
using engine::List;
using engine::Value;

constexpr const char* events_key = "_eventDescriptions";

std::string EventsConfigReader::ResourceName() const {
    constexpr std::string_view folder = "resources";
    std::string_view name = path_;
    // The search runs on a lowered copy, so "Resources" matches too. For
    // "Assets/Resources/Analytics/events.json" the word is at 7, and 7 + 9 + 1 = 17 characters go,
    // the last being the slash. The minimum keeps the cut inside a path that ends with the folder.
    if (const std::size_t at = engine::Lowered(name).find(folder); at != name.npos)
        name.remove_prefix(std::min(at + folder.size() + 1, name.size()));
    return std::string(core::runtime::RemoveExtensions(name));
}

EventsDescription EventsConfigReader::Read(engine::assets::Assets* resources) const {
    const auto file = resources ? resources->Resource<engine::assets::TextAsset>(ResourceName()) : nullptr;
    if (file) return ReadText(file->text);
    LogFailure("Read", "there is no such packaged text");
    return {};
}

// The event's name for the log; the whole value when it has none.
static std::string NameOf(const Value& event) {
    const Value* const name = event.IsDictionary() ? event.As<Dictionary>().Find("_name") : nullptr;
    return core::runtime::ToText(name ? *name : event);
}

EventsDescription EventsConfigReader::ReadText(std::string_view text) const {
    List written;
    try {
        const Value root = engine::ReadJson(text);
        const Value* const list = root.As<Dictionary>().Find(events_key);
        // A missing or null list means no events and is not logged.
        if (list && !list->IsNull()) written = list->As<List>();
    } catch (const engine::Error& error) {
        // `written` is still empty here, so the loop below does nothing and the caller gets an
        // empty description.
        LogFailure("Read", error.what());
    }

    EventsDescription events;
    for (const Value& event : written) {
        try {
            if (!event.IsNull()) events.push_back(engine::FromValue<EventDescription>(event));
        } catch (const engine::Error& error) {
            LogFailure("Read", "event '" + NameOf(event) + "' is left out: " + error.what());
        }
    }
    return events;
}

void EventsConfigReader::Save(const EventsDescription& events) const {
    const std::string text = engine::WriteJson(Dictionary{{events_key, engine::ToValue(events)}}, {.indent = 2});
    if (engine::files::WriteFile(path_, text) != engine::files::Result::Done) LogFailure("Save", "it can't be written");
}

void EventsConfigReader::LogFailure(const char* operation, const std::string& problem) const {
    core::logging::IsException(logger_.get(), this, operation).Log("Events description '" + path_ + "': " + problem);
}

} // namespace analytics::description

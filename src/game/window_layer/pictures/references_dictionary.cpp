/*
 * Finds references by id, ignoring case, through a map that the first lookup builds. Building it
 * runs `Validate` over the entries of all groups and throws when that fails, so one bad entry
 * stops every lookup and not just its own. `ValidateOptionalFields` stands apart: it warns of a
 * missing default or of shared pictures, and lookups do not depend on it.
 */
#include "game/window_layer/pictures/references_dictionary.h"

#include "engine/base/errors.h"
#include "engine/base/text.h"
#include "game/game_foundation/logger/project_logger.h"

namespace window_layer::pictures {

namespace {

using Ids = std::vector<std::string>;

// The separator closes one quote and opens the next: coins and gems become 'coins', 'gems'.
std::string Quoted(const Ids& ids) { return "'" + engine::Joined(ids, "', '") + "'"; }

// The ids of entries that have a key in common, in the order in which they first appear. An empty key is none.
std::vector<Ids> Sharing(const auto& entries, auto key_of) {
    std::vector<Ids> groups;
    // From each key to its index in `groups`. The map alone would sort by key and lose the order
    // of appearance.
    std::map<std::string, std::size_t> places;
    for (const auto& entry : entries) {
        if (key_of(entry).empty()) continue;
        // `groups.size()` is the index that a new group will get; a known key keeps its old one.
        // The keys a, b, a give the groups {1st, 3rd} and {2nd}, and the latter is dropped below
        // for having one member.
        const auto [place, is_new] = places.emplace(key_of(entry), groups.size());
        if (is_new) groups.emplace_back();
        groups[place->second].push_back(entry.id);
    }
    std::erase_if(groups, [](const Ids& ids) { return ids.size() < 2; });
    return groups;
}

// Empty when all is well.
std::string FirstError(const auto& entries) {
    // Comes first because `Sharing` passes over empty keys and would not report them.
    if (std::ranges::any_of(entries, [](const auto& entry) { return entry.id.empty(); }))
        return "В конфиге присутствуют пустые ключи!";
    Ids wrong;
    // Ids are compared as written, so "Coins" and "coins" pass here. `MakeLookup` catches them.
    for (const Ids& ids : Sharing(entries, [](const auto& entry) { return entry.id; })) wrong.push_back(ids.front());
    if (!wrong.empty()) return "В конфиге присутствуют дубликаты ключей: " + Quoted(wrong) + "!";
    for (const auto& entry : entries)
        if (entry.reference.Guid().empty()) wrong.push_back(entry.id);
    return wrong.empty() ? "" : "В конфиге присутствуют поля с пустыми спрайтами: " + Quoted(wrong) + "!";
}

} // namespace

template <class Reference>
const Reference* ReferencesDictionary<Reference>::GetReference(std::string_view id) const {
    // When `MakeLookup` throws, `lookup_` stays empty, and the next lookup validates and throws
    // again.
    if (!lookup_) lookup_ = MakeLookup();
    const auto found = lookup_->find(engine::Lowered(id));
    // Points to the map's own copy, not to the entry in `groups`.
    return found == lookup_->end() ? nullptr : &found->second;
}

template <class Reference>
const Reference& ReferencesDictionary<Reference>::GetReferenceOrDefault(std::string_view id) const {
    const Reference* const found = GetReference(id);
    return found ? *found : default_reference;
}

template <class Reference>
auto ReferencesDictionary<Reference>::MakeLookup() const -> Lookup {
    if (!Validate()) throw engine::FormatError("Конфиг спрайтов заполнен с ошибками!");
    Lookup lookup;
    for (const Entry& entry : AllReferences())
        if (!lookup.emplace(engine::Lowered(entry.id), entry.reference).second)
            throw engine::KeyError(name + " has the id " + entry.id + " in two spellings");
    return lookup;
}

template <class Reference>
auto ReferencesDictionary<Reference>::AllReferences() const -> std::vector<Entry> {
    std::vector<Entry> all;
    for (const Group& group : groups) all.insert(all.end(), group.references.begin(), group.references.end());
    return all;
}

template <class Reference>
bool ReferencesDictionary<Reference>::Validate() const {
    // Holds one kind of error at a time: duplicates come to light only when no id is empty, and
    // missing references only after that.
    const std::string error = FirstError(AllReferences());
    if (!error.empty()) ReportError(error);
    return error.empty();
}

template <class Reference>
bool ReferencesDictionary<Reference>::ValidateOptionalFields() const {
    // Shared pictures are looked for only when there is a default.
    if (!ValidateDefaultReference()) {
        ReportWarning("Не указан дефолтный спрайт!");
        return false;
    }
    std::vector<std::string> twins;
    for (const Ids& ids : Sharing(AllReferences(), [](const Entry& entry) { return entry.reference.Guid(); }))
        twins.push_back("{" + Quoted(ids) + "}");
    if (!twins.empty())
        ReportWarning("В конфиге присутствуют дубликаты спрайтов: " + engine::Joined(twins, "; ") + "!");
    return twins.empty();
}

// The template's bodies are in this file, so each kind of reference needs a line here to match its
// `extern` one in the header.
template class ReferencesDictionary<bundles::references::SpriteReference>;
template class ReferencesDictionary<bundles::references::SceneObjectReference>;

void SpriteReferencesDictionary::ReportError(const std::string& text) const {
    game_foundation::logger::ProjectLogger::LogError(text);
}
void SpriteReferencesDictionary::ReportWarning(const std::string& text) const {
    game_foundation::logger::ProjectLogger::LogWarning(text);
}

} // namespace window_layer::pictures

/*
 * Keeps one document per player, with the server's copies known at that time, as a single
 * dictionary under one save key. Each call reads the whole dictionary afresh, and a change writes
 * it back whole.
 */
#include "library/profile/synchronisation/unsent_profiles.h"

#include "library/profile/operations/profile_utils.h"
#include "library/profile/storage/save_keys.h"

namespace profile {

static constexpr const char *document_key = "document", *known_copies_key = "known_copies";

Dictionary UnsentProfiles::Load() const { return utils::ReadDocument(storage_.Load(save_keys::unsent_profiles, "{}")); }

void UnsentProfiles::Save(const Dictionary& profiles) {
    storage_.Save(save_keys::unsent_profiles, profiles.empty() ? "" : core::serialize::JsonConverter::ToJson(profiles));
}

void UnsentProfiles::Keep(const std::string& player, const UnsentProfile& profile) {
    Dictionary profiles = Load();
    // A second entry for the same player replaces the first.
    profiles[player] =
        Dictionary{{document_key, profile.document},
                   {known_copies_key, engine::List(profile.known_copies.begin(), profile.known_copies.end())}};
    Save(profiles);
}

std::optional<UnsentProfile> UnsentProfiles::Find(const std::string& player) const {
    const Value saved = Value(Load()).Member(player);
    const Value document = saved.Member(document_key), known_copies = saved.Member(known_copies_key);
    // An entry that lacks either part counts as none, like an unknown player.
    if (!document.IsDictionary() || !known_copies.IsList()) return std::nullopt;
    UnsentProfile profile{document.As<Dictionary>()};
    for (const Value& copy : known_copies.As<engine::List>())
        if (copy.IsDictionary()) profile.known_copies.push_back(copy.As<Dictionary>());
    return profile;
}

void UnsentProfiles::Forget(const std::string& player) {
    Dictionary profiles = Load();
    // KeepUnsent calls this for every owner it confirms, so the storage is written only if there
    // was an entry.
    if (profiles.Remove(player)) Save(profiles);
}

} // namespace profile

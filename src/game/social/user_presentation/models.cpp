/*
 * Finds avatars by id, joins two random words into a name, and keeps the player's settings and
 * avatar lists. Name and avatar pass through one setter, which also notes when a value already
 * present is replaced. Saving and restoring use the same keys, so a key renamed on one side must
 * be renamed on the other.
 */
#include "game/social/user_presentation/models.h"

#include "game/game_foundation/random/random.h"

namespace social::user_presentation {

// The result points into `all_user_avatars`, so it must not be kept across a change of that
// vector.
const UserAvatarModel& UserPresentationDataModel::GetAvatarModel(std::string_view avatar_id) const {
    const auto found = std::ranges::find(all_user_avatars, avatar_id, &UserAvatarModel::avatar_id);
    if (found == all_user_avatars.end()) throw engine::ArgumentError("Invalid avatar id: " + std::string(avatar_id));
    return *found;
}

std::string UserNameGeneratorDataModel::GenerateUserName() const {
    if (adjectives.empty()) throw engine::StateError("list of adjectives is empty");
    if (nouns.empty()) throw engine::StateError("list of nouns is empty");
    game_foundation::random::RandomProvider random;
    const std::string adjective = random.GetRandomItem(adjectives);
    return adjective + random.GetRandomItem(nouns);
}

void UserPresentationUserDataProvider::Set(std::string& setting, std::string value) {
    // Compared before the new value is moved in: "" to "Ann" leaves the flag alone, as does "Ann"
    // to "Ann", but "Ann" to "Bob" raises it. Nothing here lowers it again.
    if (!setting.empty() && setting != value) is_default_user_settings_changed_ = true;
    setting = std::move(value);
}

bool UserPresentationUserDataProvider::Unlock(std::string_view avatar_id) {
    if (IsUnlocked(avatar_id)) return false;
    unlocked_avatars_.emplace_back(avatar_id);
    return true;
}

void UserPresentationUserDataProvider::Serialize(core::serialize::IDataRepository& repository) const {
    repository.Put("name", name_);
    repository.Put("avatar_id", avatar_id_);
    repository.Put("is_default_user_settings_changed", is_default_user_settings_changed_);
    repository.Put("unlocked_avatars", unlocked_avatars_);
    repository.Put("avatars_notification_state", avatars_notification_state_);
}

bool UserPresentationUserDataProvider::DeSerialize(const core::serialize::IDataRepository& repository) {
    // Keeps the first of equal ids and their order: a, b, a becomes a, b.
    const auto distinct = [&](std::string_view key) {
        std::vector<std::string> ids;
        for (std::string& id : repository.Get(key, std::vector<std::string>()))
            if (std::ranges::count(ids, id) == 0) ids.push_back(std::move(id));
        return ids;
    };
    // Everything is read into a fresh object first, so a read that throws leaves the present data
    // whole.
    UserPresentationUserDataProvider read;
    read.name_ = repository.Get("name", "");
    read.avatar_id_ = repository.Get("avatar_id", "");
    read.is_default_user_settings_changed_ = repository.Get("is_default_user_settings_changed", false);
    read.unlocked_avatars_ = distinct("unlocked_avatars");
    read.avatars_notification_state_ = distinct("avatars_notification_state");
    *this = std::move(read);
    return true;
}

} // namespace social::user_presentation

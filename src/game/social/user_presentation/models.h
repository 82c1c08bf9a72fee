// The two configs of name and avatar, and what the profile keeps of them.
#pragma once

#include "game/social/api/user_presentation.h"

namespace social::user_presentation {

// The config "user_profile_config".
struct UserPresentationDataModel : core::serialize::SavedRecord<UserPresentationDataModel> {
    UserNameFormatSettings user_name_format_settings;
    std::vector<UserAvatarModel> all_user_avatars;

    // Throws `ArgumentError` for an unknown id.
    const UserAvatarModel& GetAvatarModel(std::string_view avatar_id) const;

    static void Keys(auto& key, auto& model) {
        key("name_format", model.user_name_format_settings);
        key("avatars", model.all_user_avatars);
    }
};

// The config "user_name_generator_config".
struct UserNameGeneratorDataModel : core::serialize::SavedRecord<UserNameGeneratorDataModel> {
    std::vector<std::string> adjectives, nouns;

    // An adjective followed by a noun, without a blank. Throws `StateError` when a list is empty.
    std::string GenerateUserName() const;

    static void Keys(auto& key, auto& model) {
        key("adjectives", model.adjectives);
        key("nouns", model.nouns);
    }
};

class UserPresentationUserDataProvider {
public:
    const std::string& Name() const { return name_; }
    const std::string& AvatarId() const { return avatar_id_; }
    // Setting the first name and the first avatar does not count as a change.
    bool IsDefaultUserSettingsChanged() const { return is_default_user_settings_changed_; }
    void SetName(std::string name) { Set(name_, std::move(name)); }
    void SetAvatar(std::string avatar_id) { Set(avatar_id_, std::move(avatar_id)); }

    bool IsUnlocked(std::string_view avatar_id) const { return std::ranges::count(unlocked_avatars_, avatar_id) > 0; }
    // `Lock` and `Unlock` answer whether they have changed something.
    bool Lock(std::string_view avatar_id) { return std::erase(unlocked_avatars_, avatar_id) > 0; }
    bool Unlock(std::string_view avatar_id);
    void ClearNotifications() { avatars_notification_state_.clear(); }

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);

private:
    void Set(std::string& setting, std::string value);

    std::string name_, avatar_id_;
    bool is_default_user_settings_changed_ = false;
    // Neither list holds an id twice.
    std::vector<std::string> unlocked_avatars_, avatars_notification_state_;
};

} // namespace social::user_presentation

// How the player appears to others: a name and an avatar, both chosen at random at the first start.
#pragma once

#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace social::user_presentation {

struct UserNameFormatSettings : core::serialize::SavedRecord<UserNameFormatSettings> {
    // What a name must not contain. An empty pattern matches everywhere, and so forbids every name.
    std::string name_symbols_regex;
    // In UTF-16 units.
    int name_min_length = 0, name_max_length = 0;

    static void Keys(auto& key, auto& model) {
        key("regex", model.name_symbols_regex);
        key("min_length", model.name_min_length);
        key("max_length", model.name_max_length);
    }
};

struct UserAvatarModel : core::serialize::SavedRecord<UserAvatarModel> {
    std::string avatar_id;
    bool can_select_by_random = false;
    bool is_need_unlock = false;

    static void Keys(auto& key, auto& model) {
        key("id", model.avatar_id);
        key("can_random", model.can_select_by_random);
        key("lock", model.is_need_unlock);
    }
};

// `method` and `source` name the cause of the change, such as "random" or "reward".
struct UserNameChangedEventArgs {
    std::string user_name, previous_user_name, method;
};
struct UserAvatarChangedEventArgs {
    std::string avatar_id, previous_avatar_id, source;
};
struct UserAvatarUnLockEventArgs {
    std::string avatar_id, source;
};
using UserAvatarLockEventArgs = UserAvatarUnLockEventArgs;

class IUserPresentationController {
public:
    virtual ~IUserPresentationController() = default;

    engine::Event<const UserNameChangedEventArgs&> UserNameChanged;
    engine::Event<const UserAvatarChangedEventArgs&> UserAvatarChanged;
    virtual const std::string& Name() const = 0;
    virtual const std::string& AvatarId() const = 0;

    // Whether the name follows the rules and differs from the present one.
    virtual bool ValidateName(std::string_view name) const = 0;
    // Nothing happens for a name that is not valid.
    virtual void SetName(std::string name, std::string_view method) = 0;
    // Takes any id, also a locked or an unknown one.
    virtual void SetAvatar(std::string avatar_id, std::string_view source) = 0;
    // Throws `StateError` when a word list is empty.
    virtual std::string GetRandomUserName() const = 0;
};

class IUserPresentationAvatarController {
public:
    virtual ~IUserPresentationAvatarController() = default;

    // Raised only by a call that changes something.
    engine::Event<const UserAvatarUnLockEventArgs&> UserAvatarUnLockChanged;
    engine::Event<const UserAvatarLockEventArgs&> UserAvatarLockChanged;
    virtual void LockAvatar(std::string_view avatar_id, std::string_view source) = 0;
    virtual void UnlockAvatar(std::string_view avatar_id, std::string_view source) = 0;
    // Also true for an avatar that needs no unlocking. False for an avatar that the config does not have.
    virtual bool IsAvatarUnlocked(std::string_view avatar_id) const = 0;

    // Both throw `StateError` when no avatar may be picked at random. A bot's name always gives the same avatar.
    virtual std::string GetBotAvatarId(std::string_view bot_name) const = 0;
    virtual std::string GetRandomAvatarId() const = 0;
};

class IUserPresentationFacade : public core::serialize::IMementoController {
public:
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsInitialized() = 0;
    // Both throw `StateError` before `IsInitialized` is true.
    virtual IUserPresentationController& UserController() = 0;
    virtual IUserPresentationAvatarController& AvatarController() = 0;

    // Whether the first name or avatar was ever replaced.
    virtual bool IsDefaultUserSettingsChanged() const = 0;
    virtual const user_presentation::UserNameFormatSettings& UserNameFormatSettings() const = 0;
    virtual const std::vector<UserAvatarModel>& AllAvatarModels() const = 0;
};

} // namespace social::user_presentation

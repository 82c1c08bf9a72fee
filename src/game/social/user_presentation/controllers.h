/*
 * Declares the two controllers through which the player's name and avatars are read and changed.
 * Both work on the same user data provider and keep no copy of its state. They hold their settings
 * by reference, so the owner must keep the data and the configs alive, and at the same address,
 * for as long as the controllers exist.
 */
#pragma once

#include "game/social/user_presentation/models.h"
#include "game/social/user_presentation/name_pattern.h"

namespace social::user_presentation {

class UserPresentationController final : public IUserPresentationController {
public:
    // The pattern is built here once from the format. Later changes to the length limits are seen
    // through the reference, but a changed `name_symbols_regex` needs a new controller.
    UserPresentationController(UserPresentationUserDataProvider& user_data, const UserNameGeneratorDataModel& words,
                               const UserNameFormatSettings& format)
        : user_data_(user_data), words_(words), format_(format), pattern_(format.name_symbols_regex) {}

    const std::string& Name() const override { return user_data_.Name(); }
    const std::string& AvatarId() const override { return user_data_.AvatarId(); }
    bool ValidateName(std::string_view name) const override;
    // A name that `ValidateName` refuses is dropped without an error or an event, so a caller who
    // needs to know must validate first.
    void SetName(std::string name, std::string_view method) override;
    void SetAvatar(std::string avatar_id, std::string_view source) override;
    // Only proposes a name. Nothing is stored until it is passed to `SetName`, which validates it
    // like any other.
    std::string GetRandomUserName() const override { return words_.GenerateUserName(); }

private:
    UserPresentationUserDataProvider& user_data_;
    const UserNameGeneratorDataModel& words_;
    const UserNameFormatSettings& format_;
    const NamePattern pattern_;
};

class UserPresentationAvatarController final : public IUserPresentationAvatarController {
public:
    UserPresentationAvatarController(UserPresentationUserDataProvider& user_data,
                                     const UserPresentationDataModel& config)
        : user_data_(user_data), config_(config) {}

    void LockAvatar(std::string_view avatar_id, std::string_view source) override;
    void UnlockAvatar(std::string_view avatar_id, std::string_view source) override;
    bool IsAvatarUnlocked(std::string_view avatar_id) const override;
    std::string GetBotAvatarId(std::string_view bot_name) const override;
    std::string GetRandomAvatarId() const override;

private:
    // Never empty.
    std::vector<std::string> RandomCandidates() const;

    UserPresentationUserDataProvider& user_data_;
    const UserPresentationDataModel& config_;
};

} // namespace social::user_presentation

/*
 * Applies the rules for names and avatars on top of the stored user data. Setters ignore a change
 * that is refused or changes nothing. Otherwise they store it and then raise an event, which the
 * facade uses to ask for a save. The avatar part also picks avatars for bots and for new players
 * from those marked for random choice.
 */
#include "game/social/user_presentation/controllers.h"

#include <numeric>

#include "engine/base/text.h"
#include "game/game_foundation/random/random.h"

namespace social::user_presentation {

bool UserPresentationController::ValidateName(std::string_view name) const {
    // Length is counted in UTF-16 units, so a character outside the basic plane, such as most
    // emoji, counts as two. Both limits are inclusive, and the present name is refused.
    const auto length = std::int64_t(engine::Utf16Length(name));
    return name != Name() && length >= format_.name_min_length && length <= format_.name_max_length &&
           !pattern_.Forbids(name);
}

void UserPresentationController::SetName(std::string name, std::string_view method) {
    if (!ValidateName(name)) return;
    // Built before the store changes: afterwards `Name()` would give the new name, and `name` has
    // been moved from.
    const UserNameChangedEventArgs change{name, Name(), std::string(method)};
    user_data_.SetName(std::move(name));
    UserNameChanged.Raise(change);
}

void UserPresentationController::SetAvatar(std::string avatar_id, std::string_view source) {
    // Compares with the present avatar alone. Whether the id is known or unlocked is for the
    // caller to ask through `IsAvatarUnlocked`.
    if (avatar_id == AvatarId()) return;
    const UserAvatarChangedEventArgs change{avatar_id, AvatarId(), std::string(source)};
    user_data_.SetAvatar(std::move(avatar_id));
    UserAvatarChanged.Raise(change);
}

// --- avatars ---

void UserPresentationAvatarController::LockAvatar(std::string_view avatar_id, std::string_view source) {
    // The event follows only when the store answers true.
    if (user_data_.Lock(avatar_id)) UserAvatarLockChanged.Raise({std::string(avatar_id), std::string(source)});
}

void UserPresentationAvatarController::UnlockAvatar(std::string_view avatar_id, std::string_view source) {
    if (user_data_.Unlock(avatar_id)) UserAvatarUnLockChanged.Raise({std::string(avatar_id), std::string(source)});
}

bool UserPresentationAvatarController::IsAvatarUnlocked(std::string_view avatar_id) const {
    const auto avatar = std::ranges::find(config_.all_user_avatars, avatar_id, &UserAvatarModel::avatar_id);
    // An id that is not in the config counts as locked, even if the store has it as unlocked.
    return avatar != config_.all_user_avatars.end() && (!avatar->is_need_unlock || user_data_.IsUnlocked(avatar_id));
}

std::vector<std::string> UserPresentationAvatarController::RandomCandidates() const {
    std::vector<std::string> ids;
    for (const UserAvatarModel& avatar : config_.all_user_avatars)
        if (avatar.can_select_by_random) ids.push_back(avatar.avatar_id);
    // Callers take a remainder by the size or draw an item, and neither works on an empty list.
    if (ids.empty()) throw engine::StateError("Invalid avatar settings");
    return ids;
}

std::string UserPresentationAvatarController::GetBotAvatarId(std::string_view bot_name) const {
    const std::vector<std::string> candidates = RandomCandidates();
    const std::u16string units = engine::ToUtf16(bot_name);
    // The same name gives the same avatar while the candidates and their order stay the same. For
    // "Ab" the sum is 65 + 98 = 163, and with 5 candidates 163 % 5 picks index 3.
    return candidates[std::accumulate(units.begin(), units.end(), std::size_t(0)) % candidates.size()];
}

std::string UserPresentationAvatarController::GetRandomAvatarId() const {
    return game_foundation::random::RandomProvider().GetRandomItem(RandomCandidates());
}

} // namespace social::user_presentation

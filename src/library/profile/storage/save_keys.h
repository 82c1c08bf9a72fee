// The files of the profile, each as the child of the module's storage and the key in it.
#pragma once

namespace profile::save_keys {

inline constexpr const char* children[]{"LocalProfile", "RemoteProfile", "RemoteOperations", "Misc"};

inline constexpr const char* local_user_profile = "LocalProfile/LocalUserProfile";

inline constexpr const char* server_user_profile = "RemoteProfile/ServerUserProfile";
inline constexpr const char* skip_keys_profile = "RemoteProfile/SkipKeysProfile";
inline constexpr const char* skip_keys_profile_version = "RemoteProfile/SkipKeysProfileVersion";

inline constexpr const char* sending_operations = "RemoteOperations/SendingProfileOperations";
inline constexpr const char* pending_operations = "RemoteOperations/PendingProfileOperations";
inline constexpr const char* no_valid_operations = "RemoteOperations/NoValidProfileOperations";
inline constexpr const char* dirty_operations = "RemoteOperations/DirtyProfileOperations";

inline constexpr const char* local_profile_data_token = "Misc/LocalProfileDataToken";
inline constexpr const char* user_id = "Misc/UserId";
// Not empty when that player has an account.
inline constexpr const char* user_has_account = "Misc/UserHasAccount";
// Not empty while `server_user_profile` was made anew after a damage, and not compared with the server's document yet.
inline constexpr const char* is_server_copy_guessed = "Misc/IsServerCopyGuessed";
// What other players have left on this device.
inline constexpr const char* unsent_profiles = "Misc/UnsentProfiles";
inline constexpr const char* server_migration_uid = "Misc/ServerMigrationUid";
inline constexpr const char* server_reset_migration = "Misc/ServerResetMigrationKey";
// The checksums of the files above.
inline constexpr const char* checksums = "Misc/Checksums";
// There only while the other files are behind the game. The first outlasts a kill, the second a power cut too.
inline constexpr const char* journal = "Misc/Journal";
inline constexpr const char* flushed_journal = "Misc/FlushedJournal";

// Reserved: nothing reads or writes these two.
inline constexpr const char* profile_user_id = "Misc/ProfileUserId";
inline constexpr const char* profile_signature = "Misc/ProfileSignature";

} // namespace profile::save_keys

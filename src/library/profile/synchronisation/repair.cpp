#include "library/profile/synchronisation/repair.h"

#include "library/profile/operations/profile_diff_data.h"
#include "library/profile/operations/profile_utils.h"
#include "library/profile/storage/save_keys.h"

namespace profile {
namespace {

// The files of the operations that the server has not accepted yet, from the oldest to the newest.
constexpr const char* queue_files[]{save_keys::sending_operations, save_keys::pending_operations,
                                    save_keys::no_valid_operations, save_keys::dirty_operations};

class Repair {
public:
    Repair(ProfileStorage& storage, core::logging::ILogging* logger) : storage_(storage), logger_(logger) {}

    void Run() {
        const bool has_met_the_server = !storage_.Load(save_keys::user_id).empty();
        // Without the player's id or the token, the next validation compares the documents themselves.
        for (const char* const file :
             {save_keys::user_id, save_keys::user_has_account, save_keys::local_profile_data_token})
            if (!Check(file, Holds::Text)) storage_.Save(file, "");
        // There is no other copy of them, so what can still be read counts.
        if (!Check(save_keys::unsent_profiles, Holds::Dictionary))
            storage_.Save(save_keys::unsent_profiles, IsReadable(save_keys::unsent_profiles, Holds::Dictionary)
                                                          ? storage_.Load(save_keys::unsent_profiles)
                                                          : "");
        if (!Check(save_keys::skip_keys_profile, Holds::List)) storage_.Save(save_keys::skip_keys_profile, "[]");

        const bool is_local_intact = Check(save_keys::local_user_profile, Holds::Dictionary);
        const bool is_copy_intact = Check(save_keys::server_user_profile, Holds::Dictionary);
        bool are_queues_intact = true;
        for (const char* const file : queue_files) are_queues_intact &= Check(file, Holds::List);

        if (is_copy_intact && are_queues_intact) {
            if (!is_local_intact || storage_.Load(save_keys::local_user_profile, "{}") == "{}") RestoreLocalDocument();
            return;
        }
        if (!is_local_intact) SalvageLocalDocument(is_copy_intact);
        // An empty server's copy makes the next validation ask the resolver, which is right only where the server may
        // know more than the device.
        if (!is_local_intact || (!is_copy_intact && !has_met_the_server))
            storage_.Save(save_keys::server_user_profile, "{}");
        else if (!is_copy_intact)
            storage_.Save(save_keys::server_user_profile, storage_.Load(save_keys::local_user_profile, "{}"));
        storage_.Save(save_keys::is_server_copy_guessed, "yes");
        QueueLocalDocument();
    }

private:
    enum class Holds { Text, List, Dictionary };

    // False for a damaged file.
    bool Check(const char* file, Holds content) {
        if (storage_.IsDamaged(file) || (!storage_.HasChecksum(file) && !IsReadable(file, content))) {
            core::logging::IsError(logger_, this).LogFormat("The file {0} is damaged, and kept aside", file);
            storage_.KeepAside(file);
            return false;
        }
        if (!storage_.HasChecksum(file)) storage_.Save(file, storage_.Load(file));
        return true;
    }
    bool IsReadable(const char* file, Holds content) {
        const std::string text = storage_.Load(file);
        if (text.empty() || content == Holds::Text) return true;
        const auto value = engine::TryReadJson(text);
        return value && (content == Holds::List ? value->IsList() : value->IsDictionary());
    }

    void RestoreLocalDocument() {
        Dictionary document = utils::ReadDocument(storage_.Load(save_keys::server_user_profile));
        for (const char* const file : queue_files)
            utils::Replay(document, OperationsControl::Deserialize(storage_.Load(file)));
        if (document.empty() && storage_.Load(save_keys::local_user_profile).empty())
            return storage_.Save(save_keys::local_user_profile, "");
        if (!document.empty())
            core::logging::IsError(logger_, this)
                .Log("The local profile is lost, and restored from the server's copy and the queues");
        storage_.Save(save_keys::local_user_profile, core::serialize::JsonConverter::ToJson(document));
    }

    // Neither the local document nor the server's copy with the queues is intact. A local document that can still be
    // read is better than the older copy, and that is better than none.
    void SalvageLocalDocument(bool is_copy_intact) {
        std::string text = storage_.Load(save_keys::local_user_profile);
        if (text.empty() || !IsReadable(save_keys::local_user_profile, Holds::Dictionary))
            text = is_copy_intact ? storage_.Load(save_keys::server_user_profile, "{}") : "{}";
        storage_.Save(save_keys::local_user_profile, std::move(text));
    }

    // It is no longer known which values the server lacks, so it is sent all of them.
    void QueueLocalDocument() {
        for (const char* const file : queue_files) storage_.Save(file, "[]");
        OperationsControl(storage_, save_keys::no_valid_operations)
            .AddOperations(utils::ToProfileOperationsOnlyMainKeys(
                utils::ReadDocument(storage_.Load(save_keys::local_user_profile))));
    }

    ProfileStorage& storage_;
    core::logging::ILogging* const logger_;
};

} // namespace

void RepairFiles(ProfileStorage& storage, core::logging::ILogging* logger) {
    const ProfileStorage::Change change(storage);
    Repair(storage, logger).Run();
}

} // namespace profile

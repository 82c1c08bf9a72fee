// The profile's module, as the game gets it.
#pragma once

#include "library/profile/synchronisation/rlv_profile.h"

namespace profile {

// Passes the game's calls on to one RlvProfile, which it holds by value, so the documents, queues
// and state live there. What GetLocalProfile, GetRemoteProfile, SyncInfo and Migration return are
// references into that object, which must not be used after this manager is gone.
class DataProfileManager final : public IDataProfile {
public:
    // Begins the first load.
    explicit DataProfileManager(ModuleParameters parameters) : profile_(std::move(parameters)) { profile_.Init(); }

    void AddOperations(const Operations& operations) override { profile_.AddOperations(operations); }
    bool AddOperations(const Dictionary& diff) override { return profile_.AddOperations(diff); }
    engine::Task<> WhenOnDisk() override { return profile_.WhenOnDisk(); }
    bool IsOnServer(std::string_view key) const override { return profile_.IsOnServer(key); }

    IProfile& GetLocalProfile() override { return profile_.GetLocalProfile(); }
    IProfile& GetRemoteProfile() override { return profile_.GetRemoteProfile(); }
    // The wipe is over before the task is handed out, so the source is started and completed on
    // the spot. A false from RemoveProfile, which refuses during a validation, becomes its result.
    std::shared_ptr<core::tasks::ITaskSourceState> ClearProfile() override {
        const auto source = std::make_shared<core::tasks::TaskSource>();
        source->Start();
        source->TaskComplete(profile_.RemoveProfile());
        return source;
    }

    std::vector<Dictionary> GetOtherCopies() override { return profile_.GetOtherCopies(); }
    void CheckServer() override { profile_.CheckServer(); }

    IProfileSync& SyncInfo() override { return profile_; }
    IMigration& Migration() override { return profile_; }

private:
    RlvProfile profile_;
};

} // namespace profile

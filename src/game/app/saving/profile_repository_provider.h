#pragma once

#include "game/app/saving/mending.h"
#include "game/app/saving/save_manager.h"
#include "library/profile/data_profile.h"

namespace app::saving {

// The profile library as the save manager sees it.
class RlvProfileRepositoryProvider final : public IProfileStore {
public:
    // Whenever the player comes back to the game, the profile looks whether another device has played meanwhile.
    RlvProfileRepositoryProvider(std::shared_ptr<profile::IDataProfile> profile, engine::scene::World& world);

    ProfileExternalSignalsController signals;
    // A copy that shares nothing with the profile.
    IDataRepository Load() override;
    // Throws `ArgumentError` when the profile refuses it.
    void Save(const IDataRepository& repository) override;
    engine::Task<> WhenOnDisk() { return profile_->WhenOnDisk(); }
    bool IsOnDisk() const { return profile_->IsOnDisk(); }
    bool IsRefusedByDisk() const { return profile_->IsRefusedByDisk(); }
    // An empty name stands for the whole profile.
    bool IsOnServer(const std::string& name) const { return profile_->IsOnServer(name); }
    void SendSoon() { profile_->SendSoon(); }
    bool HasAccount() const { return profile_->HasAccount(); }
    // False before the server's profile was compared with this one.
    bool IsSettled() const { return profile_->SyncInfo().GetState() > profile::ProfileState::WaitValidation; }

    engine::List OtherCopies(const std::string& name) override;
    void Replace(const std::string& name, const engine::Value& data) override;
    void PutAside(const std::string& name, const engine::Value& unreadable) override {
        saving::PutAside(name, unreadable);
    }

private:
    const std::shared_ptr<profile::IDataProfile> profile_;
    engine::Subscriptions changes_;
};

} // namespace app::saving

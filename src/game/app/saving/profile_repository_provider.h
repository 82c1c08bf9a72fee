#pragma once

#include "game/app/saving/save_manager.h"
#include "library/profile/data_profile.h"

namespace app::saving {

// The profile library as the save manager sees it.
class RlvProfileRepositoryProvider final : public core::serialize::IRepositoryProvider {
public:
    explicit RlvProfileRepositoryProvider(std::shared_ptr<profile::IDataProfile> profile);

    ProfileExternalSignalsController signals;
    // A copy that shares nothing with the profile.
    IDataRepository Load() override;
    // Throws `ArgumentError` when the profile refuses it.
    void Save(const IDataRepository& repository) override;
    engine::Task<> WhenOnDisk() { return profile_->WhenOnDisk(); }

private:
    const std::shared_ptr<profile::IDataProfile> profile_;
    engine::Subscriptions changes_;
};

} // namespace app::saving

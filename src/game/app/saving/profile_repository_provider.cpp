#include "game/app/saving/profile_repository_provider.h"

namespace app::saving {

RlvProfileRepositoryProvider::RlvProfileRepositoryProvider(std::shared_ptr<profile::IDataProfile> profile)
    : profile_(std::move(profile)) {
    const auto relay = [this](profile::IProfile& document, engine::Event<>& replaced) {
        changes_ += document.ChangeEvent.Subscribe([&replaced](const profile::ProfileEventArgs& change) {
            if (!change.keys) replaced.Raise();
        });
    };
    relay(profile_->GetLocalProfile(), signals.LocalProfileChanged);
    relay(profile_->GetRemoteProfile(), signals.ExternalProfileChanged);
}

IDataRepository RlvProfileRepositoryProvider::Load() {
    return IDataRepository(std::make_shared<engine::Dictionary>(profile_->GetLocalProfile().GetData()));
}

void RlvProfileRepositoryProvider::Save(const IDataRepository& repository) {
    if (!profile_->AddOperations(*repository.GetRawDictionary()))
        throw engine::ArgumentError("the profile can't hold one of its values");
}

} // namespace app::saving

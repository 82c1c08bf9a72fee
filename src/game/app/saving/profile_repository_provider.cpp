/*
 * Stands between the saving code and the profile document. Load gives out the local data as a
 * repository, and Save and Replace send changes back as operations. The constructor passes events
 * of the profile on as signals, and has the server checked when the app gains focus.
 */
#include "game/app/saving/profile_repository_provider.h"

namespace app::saving {

RlvProfileRepositoryProvider::RlvProfileRepositoryProvider(std::shared_ptr<profile::IDataProfile> profile,
                                                           engine::scene::World& world)
    : profile_(std::move(profile)) {
    // The inner handler keeps a reference to the signal, so the signal must live as long as the
    // subscription in `changes_`.
    const auto relay = [this](profile::IProfile& document, engine::Event<>& replaced) {
        changes_ += document.ChangeEvent.Subscribe([&replaced](const profile::ProfileEventArgs& change) {
            // A change that lists its keys is not passed on; one without a list is taken as a
            // replacement of the whole document.
            if (!change.keys) replaced.Raise();
        });
    };
    relay(profile_->GetLocalProfile(), signals.LocalProfileChanged);
    relay(profile_->GetRemoteProfile(), signals.ExternalProfileChanged);
    changes_ += profile_->SyncInfo().Comparing.Subscribe([this] { signals.ProfilesCompared.Raise(); });
    changes_ += world.FocusChanged.Subscribe([this](bool has_focus) {
        if (has_focus) profile_->CheckServer();
    });
}

IDataRepository RlvProfileRepositoryProvider::Load() {
    // The repository gets a dictionary of its own, so edits to it reach the profile through Save
    // and not by themselves.
    return IDataRepository(std::make_shared<engine::Dictionary>(profile_->GetLocalProfile().GetData()));
}

void RlvProfileRepositoryProvider::Save(const IDataRepository& repository) {
    if (!profile_->AddOperations(*repository.GetRawDictionary()))
        throw engine::ArgumentError("the profile can't hold one of its values");
}

engine::List RlvProfileRepositoryProvider::OtherCopies(const std::string& name) {
    engine::List copies;
    // Copies without this name are skipped, so the list may be empty. The others keep their order,
    // which matters to Salvaged, as it takes the first that is readable.
    for (const engine::Dictionary& document : profile_->GetOtherCopies())
        if (const engine::Value* const data = document.Find(name)) copies.push_back(*data);
    return copies;
}

void RlvProfileRepositoryProvider::Replace(const std::string& name, const engine::Value& data) {
    // Sets this one name and leaves the rest of the profile alone.
    profile_->AddOperations(profile::Operations{profile::ProfileOperation::CreateSetOperation(name, data)});
}

} // namespace app::saving

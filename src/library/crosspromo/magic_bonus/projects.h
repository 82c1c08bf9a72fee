// The sponsors: the maker's other games in which the magic bonus is earned and spent.
#pragma once

#include "library/crosspromo/common/links.h"
#include "library/crosspromo/common/textures.h"

namespace server {
class IRlvManager;
}

namespace cross_promo::magic_bonus {

struct ProjectData : DeeplinkInfo {
    std::string AppId, Platform, Name, Description, RewardInfo, IconPath, InstallButtonText;

    static void Describe(auto& type) {
        type.template Base<DeeplinkInfo>();
        // The keys belong to the backend's answer and can differ from the members, as
        // `rewards_info` does from `RewardInfo`. Renaming a member must leave its key alone.
        type.Field("app_id", &ProjectData::AppId);
        type.Field("platform", &ProjectData::Platform);
        type.Field("name", &ProjectData::Name);
        type.Field("description", &ProjectData::Description);
        type.Field("rewards_info", &ProjectData::RewardInfo);
        type.Field("icon_path", &ProjectData::IconPath);
        type.Field("installation_button_text", &ProjectData::InstallButtonText);
    }
};

// One sponsor with its links and its icon. It copies the data, so it does not depend on the answer
// it came from.
class ProjectDataProvider {
public:
    ProjectDataProvider(ProjectData data, IProjectOpener& opener, TexturesProvider& icons)
        : data_(std::move(data)), links_(data_, opener), icons_(&icons) {}

    const ProjectData& Info() const { return data_; }
    const cross_promo::DeeplinkStuff& DeeplinkStuff() const { return links_; }
    // The icon is asked for here and not when the list arrives.
    TextureTask GetIcon() const { return icons_->GetOrLoadTexture(data_.IconPath); }

private:
    // Has to stay above `links_`, which is built from it: members are initialized in the order of
    // their declaration.
    ProjectData data_;
    cross_promo::DeeplinkStuff links_;
    // Not owned. It points to the `icons_` of the list provider, also in copies of the list, so no
    // icon may be asked for after that provider is gone.
    TexturesProvider* icons_;
};

// Holds references to the client and the opener, which must both outlive it.
class ProjectsListProvider {
public:
    using List = std::vector<ProjectDataProvider>;

    ProjectsListProvider(server::IRlvManager& client, IProjectOpener& opener, const Logger& logger)
        : client_(client), opener_(opener), icons_("MagicBonusIcons", logger) {}

    // Loads the list anew, for which the player need not be signed in. The list is empty when that fails.
    engine::Task<List> GetOrLoadProjects();
    // The result of the last load, empty before the first one and while one runs. The next load
    // changes the list behind this reference; the task of `GetOrLoadProjects` yields a list of its
    // own.
    const List& Projects() const { return projects_; }
    cross_promo::State State() const { return state_; }

private:
    struct MagicBonusProjectsResponse;
    void TakeAnswer(const std::optional<MagicBonusProjectsResponse>& answer);

    server::IRlvManager& client_;
    IProjectOpener& opener_;
    TexturesProvider icons_;
    cross_promo::State state_ = State::None;
    List projects_;
    // The load that callers share; `TakeAnswer` completes it.
    Pending<List> load_;
};

} // namespace cross_promo::magic_bonus

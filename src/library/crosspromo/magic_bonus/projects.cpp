/*
 * Asks the backend for the sponsors and wraps each in a provider that carries its links and its
 * icon. A call made during a load joins it; any other empties the list and sends a request.
 * `TakeAnswer` then sets the state, fills the list and hands a copy to everyone who waits.
 */
#include "library/crosspromo/magic_bonus/projects.h"

#include "library/crosspromo/common/requests.h"

namespace cross_promo::magic_bonus {

struct ProjectsListProvider::MagicBonusProjectsResponse : BaseRlvResponse {
    // An answer without the list says nothing about which icons can go; one with an empty list does.
    engine::Value active_projects;
    std::optional<std::vector<ProjectData>> projects;

    void OnLoaded() {
        if (!active_projects.IsNull()) projects = engine::FromValue<std::vector<ProjectData>>(active_projects);
    }
    static void Describe(auto& type) {
        type.template Base<BaseRlvResponse>();
        type.Field("active_projects", &MagicBonusProjectsResponse::active_projects);
    }
};

engine::Task<ProjectsListProvider::List> ProjectsListProvider::GetOrLoadProjects() {
    return load_.JoinOr([this] {
        projects_.clear();
        state_ = State::Loading;
        auto protocol = Protocol<MagicBonusProjectsResponse>(client_, "in.magicbonus_projects");
        protocol.SetAuthorizeRequire(false).AddPlatform().AddParameter("locale", LocaleOf(client_));
        Ask<MagicBonusProjectsResponse>(client_, protocol, std::bind_front(&ProjectsListProvider::TakeAnswer, this));
    });
}

void ProjectsListProvider::TakeAnswer(const std::optional<MagicBonusProjectsResponse>& answer) {
    // An answer with an error message counts as failed, just like none at all. The list then stays
    // as empty as the start of the load left it.
    state_ = answer && answer->MessageError().empty() ? State::Loaded : State::Error;
    if (state_ == State::Loaded && answer->projects) {
        std::vector<std::string> icons;
        for (const ProjectData& project : *answer->projects) {
            projects_.emplace_back(project, opener_, icons_);
            icons.push_back(project.IconPath);
        }
        // Reached only with a list from the backend, so a failed load removes no icons.
        icons_.PruneOnce(icons);
    }
    // Needed after a failure too, or those who joined the load would go on waiting.
    load_.Complete(projects_);
}

} // namespace cross_promo::magic_bonus

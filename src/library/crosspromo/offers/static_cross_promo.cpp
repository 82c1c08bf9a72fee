/*
 * Loads the maker's other games from the backend and offers each with its links, attribution data
 * and banner. Load empties the list and sends the question; OnResponseHandled fills the list, sets
 * the state and ends the waiting task. The entries share one banner store, which belongs to
 * StaticCrossPromo, so even a copied entry must not ask for its banner after that object is gone.
 */
#include "library/crosspromo/offers/static_cross_promo.h"

#include <fmt/format.h>

#include "library/crosspromo/common/requests.h"

namespace cross_promo {

std::string ProjectModel::ToString() const {
    return fmt::format("AppId: ({}), bundleId: ({}), priority: {}, buttonText: ({}), hasProfile: {}", app_id, bundle_id,
                       priority, installation_button_text, has_profile ? "True" : "False");
}

// The later members read model_, because the parameter has been moved from by then; this relies on
// model_ being declared first. A project uid "a" and an app id "7" give the campaign
// "a_crosspromo_static_7".
ProjectDataProvider::ProjectDataProvider(ProjectModel model, IProjectOpener& opener, TexturesProvider& banners,
                                         const Advertiser& advertiser)
    : model_(std::move(model)),
      links_(model_, opener),
      attribution_(AppsFlyerAttributionParameters::For(model_.bundle_id,
                                                       advertiser.project_uid + "_crosspromo_static_" + model_.app_id,
                                                       advertiser.apps_flyer_app_id)),
      banners_(&banners) {}

struct StaticCrossPromo::StaticProjectsResponse : BaseRlvResponse {
    std::vector<ProjectModel> projects;

    static void Describe(auto& type) {
        type.template Base<BaseRlvResponse>();
        type.Field("projects", &StaticProjectsResponse::projects);
    }
};

StaticCrossPromo::StaticCrossPromo(IRlvManager& client, IProjectOpener& opener, Advertiser advertiser,
                                   const Logger& logger)
    : client_(client),
      opener_(opener),
      advertiser_(std::move(advertiser)),
      banners_("CrossPromoBannersStatic", logger) {}

engine::Task<StaticCrossPromo*> StaticCrossPromo::Load() {
    return load_.JoinOr([this] {
        // Emptied here because a failed answer does not touch the list.
        projects_.clear();
        state_ = State::Loading;
        auto protocol = Protocol<StaticProjectsResponse>(client_, "in.static_crosspromo_projects");
        Ask<StaticProjectsResponse>(client_, protocol.AddParameter("locale", LocaleOf(client_)),
                                    std::bind_front(&StaticCrossPromo::OnResponseHandled, this));
    });
}

void StaticCrossPromo::OnResponseHandled(const std::optional<StaticProjectsResponse>& answer) {
    state_ = answer ? State::Loaded : State::Error;
    if (answer) {
        std::vector<std::string> banners;
        for (const ProjectModel& project : answer->projects) {
            // Entries keep the order of the answer; nothing here sorts them by priority.
            projects_.emplace_back(project, opener_, banners_, advertiser_);
            banners.push_back(project.banner);
        }
        banners_.PruneOnce(banners);
    }
    // State and list must be final before this, since waiting callers and listeners read them.
    load_.Complete(this);
    Loaded.Raise(*this);
}

} // namespace cross_promo

// The list of the maker's other games, each with a banner. All of it comes from the backend, whenever the game asks.
#pragma once

#include "library/crosspromo/common/links.h"
#include "library/crosspromo/common/textures.h"

namespace server {
class IRlvManager;
}

namespace cross_promo {

struct ProjectModel : DeeplinkInfo {
    std::string installation_button_text, app_id;
    // Games with a higher priority are shown first.
    int priority = 0;
    bool has_profile = false;
    std::string banner;

    std::string ToString() const;
    static void Describe(auto& type) {
        type.template Base<DeeplinkInfo>();
        type.Field("installation_button_text", &ProjectModel::installation_button_text);
        type.Field("app_id", &ProjectModel::app_id);
        type.Field("priority", &ProjectModel::priority);
        type.Field("has_profile", &ProjectModel::has_profile);
        type.Field("banner", &ProjectModel::banner);
    }
};

// One of the other games. A copy can still be used after the next load.
class ProjectDataProvider {
public:
    ProjectDataProvider(ProjectModel model, IProjectOpener& opener, TexturesProvider& banners,
                        const Advertiser& advertiser);

    const std::string& ButtonText() const { return model_.installation_button_text; }
    const std::string& AppId() const { return model_.app_id; }
    const std::string& BannerUrl() const { return model_.banner; }
    int Priority() const { return model_.priority; }
    bool HasProfile() const { return model_.has_profile; }
    const cross_promo::DeeplinkStuff& DeeplinkStuff() const { return links_; }
    const AppsFlyerAttributionParameters& AttributionParameters() const { return attribution_; }
    TextureTask GetBanner() const { return banners_->GetOrLoadTexture(model_.banner); }
    std::string ToString() const { return model_.ToString(); }

private:
    ProjectModel model_;
    cross_promo::DeeplinkStuff links_;
    AppsFlyerAttributionParameters attribution_;
    TexturesProvider* banners_;
};

class StaticCrossPromo {
public:
    StaticCrossPromo(server::IRlvManager& client, IProjectOpener& opener, Advertiser advertiser, const Logger& logger);

    // Loads the list. Without a network it waits until there is one.
    engine::Task<StaticCrossPromo*> Load();
    // Raised after every load, also after one that failed.
    engine::Event<StaticCrossPromo&> Loaded;

    cross_promo::State State() const { return state_; }
    // Empty while a load runs, and after one that has failed.
    const std::vector<ProjectDataProvider>& Data() const { return projects_; }

private:
    struct StaticProjectsResponse;
    void OnResponseHandled(const std::optional<StaticProjectsResponse>& answer);

    server::IRlvManager& client_;
    IProjectOpener& opener_;
    const Advertiser advertiser_;
    TexturesProvider banners_;
    cross_promo::State state_ = State::None;
    std::vector<ProjectDataProvider> projects_;
    Pending<StaticCrossPromo*> load_;
};

} // namespace cross_promo

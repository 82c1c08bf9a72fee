// What the backend tells about the maker's other games, and their banners.
#include "stand_ins/store/other_games.h"

#include "stand_ins/backend/requests/requests.h"

namespace stand_ins::backend {

using store::other_games;

// Serves both as the start of every banner's path and as the path that AddOtherGames registers, so
// the two cannot drift apart.
constexpr std::string_view banner_downloads = "banners/";

// Has no slash in front: BannerAddress adds one after the origin, and the handler in AddOtherGames
// compares this text with the path of a call as it is. A game with the id "abc" gets
// "banners/abc.png".
static std::string BannerPath(const OtherGame& game) {
    return std::string(banner_downloads) + std::string(game.id) + ".png";
}

// Both addresses start with the origin that the call carries, so no host is fixed here.
std::string BannerAddress(const Call& call, const OtherGame& game) { return call.origin + "/" + BannerPath(game); }
std::string StoreAddress(const Call& call, const OtherGame& game) { return call.origin + "/" + game.StorePath(); }

static Dictionary ProjectOf(const Call& call, const OtherGame& game) {
    return {{"app_id", game.id},
            {"bundle_id", game.BundleId()},
            {"link", StoreAddress(call, game)},
            {"deeplink", call.origin + "/" + game.DeepLinkPath()},
            {"installation_button_text", "Install"}};
}

static Dictionary StaticProjects(const Call& call, State&) {
    List projects;
    for (const OtherGame& game : other_games) {
        Dictionary project = ProjectOf(call, game);
        // Counts down in the order of the list: of three games the first gets 3 and the last 1. It
        // relies on the project not yet being in `projects`; added after the push, the numbers
        // would be one lower and end at 0.
        project.Append("priority", int(other_games.size() - projects.size()));
        project.Append("has_profile", false);
        project.Append("banner", BannerAddress(call, game));
        projects.push_back(std::move(project));
    }
    return {{"projects", projects}};
}

static Dictionary MagicBonusProjects(const Call& call, State&) {
    List projects;
    for (const OtherGame& game : other_games) {
        Dictionary project = ProjectOf(call, game);
        // Repeats what the caller named as its platform; the list of games is the same for each
        // platform.
        project.Append("platform", call.Text("platform"));
        project.Append("name", game.name);
        project.Append("description", "A made-up game");
        project.Append("rewards_info", "One hint");
        // The banner serves as the icon, too, so one picture for each game is enough.
        project.Append("icon_path", BannerAddress(call, game));
        projects.push_back(std::move(project));
    }
    return {{"active_projects", projects}};
}

static Dictionary Promotions(const Call& call, State&) {
    // Needs at least one game in the list, as back() of an empty one is undefined.
    const OtherGame& game = other_games.back();
    return {{"promotions", List{Dictionary{{"uid", "new_levels"},
                                           {"name", "New levels"},
                                           {"heading", game.name},
                                           {"text", "Fifty new levels are waiting."},
                                           {"btn_text", "Play"},
                                           {"image_url", BannerAddress(call, game)},
                                           {"btn_url", StoreAddress(call, game)},
                                           {"btn_logic_uid", ""},
                                           {"finish", std::numeric_limits<std::int32_t>::max()},
                                           {"client_conditions", ""},
                                           {"partner_bundle_id", game.BundleId()},
                                           {"campaign_name", "new_levels"},
                                           {"target_app_id", game.id}}}}};
}

// The handler below keeps its own copy of `banners`, because it is called long after this function
// has returned.
void AddOtherGames(Backend& backend, BannerSource banners) {
    backend.Add("in.static_crosspromo_projects", Session::Needed, StaticProjects);
    backend.Add("in.magicbonus_projects", Session::NotNeeded, MagicBonusProjects);
    backend.Add("in.get_promotions", Session::Needed, Promotions);
    // Compares the whole path with that of each known game instead of cutting an id out of it, so
    // a path can pick nothing but a listed game. An unknown name gets 404, and so does every
    // banner when no source was given.
    backend.AddPath(std::string(banner_downloads), [banners](const Call& call, State&) {
        for (const OtherGame& game : other_games)
            if (banners && call.path == BannerPath(game)) return net::Reply::Of(200, banners(game));
        return net::Reply::Of(404);
    });
}

} // namespace stand_ins::backend

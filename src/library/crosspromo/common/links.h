// The ways into another game: its deep link when it is installed, and else its page in the store.
#pragma once

#include "engine/base/event.h"
#include "library/crosspromo/common/state.h"

namespace cross_promo {

// The parameters of a link, in the order in which they are appended.
using LinkParameters = std::vector<std::pair<std::string, std::string>>;

// What the attribution service needs to open a store page and to credit this game with the visit.
struct AppsFlyerAttributionParameters {
    static AppsFlyerAttributionParameters For(std::string bundle_id, const std::string& campaign,
                                              const std::string& own_apps_flyer_id);
    std::string ToDebugString() const;

    // The id of the advertised game in the store.
    std::string AppId;
    std::string Campaign;
    LinkParameters Parameters;
};

// The ids that name this game as the advertiser.
struct Advertiser {
    std::string project_uid, apps_flyer_app_id;
};

struct DeeplinkInfo {
    std::string link, deeplink, bundle_id;

    static void Describe(auto& type) {
        type.Field("link", &DeeplinkInfo::link);
        type.Field("deeplink", &DeeplinkInfo::deeplink);
        type.Field("bundle_id", &DeeplinkInfo::bundle_id);
    }
};

class IProjectOpener {
public:
    virtual ~IProjectOpener() = default;

    virtual bool IsInstalled(const std::string& bundle_id) const = 0;
    // The parameters are appended to the address as they are, without escaping.
    virtual void Open(const DeeplinkInfo& info, const LinkParameters& parameters) = 0;
    engine::Event<> Opened;
};

using InstallChecker = std::function<bool(const std::string& bundle_id)>;

class ProjectOpener final : public IProjectOpener {
public:
    ProjectOpener(InstallChecker checker, Logger logger) : checker_(std::move(checker)), logger_(std::move(logger)) {}

    bool IsInstalled(const std::string& bundle_id) const override;
    void Open(const DeeplinkInfo& info, const LinkParameters& parameters) override;

private:
    InstallChecker checker_;
    Logger logger_;
};

// The links of one game, and the opener that follows them.
class DeeplinkStuff {
public:
    DeeplinkStuff(DeeplinkInfo info, IProjectOpener& opener) : info_(std::move(info)), opener_(&opener) {}

    const std::string& Link() const { return info_.link; }
    const std::string& Deeplink() const { return info_.deeplink; }
    const std::string& BundleId() const { return info_.bundle_id; }
    const std::string& GetAppIdentifierForCheckInstall() const { return info_.bundle_id; }

    bool IsInstalled() const { return opener_->IsInstalled(info_.bundle_id); }
    void Open(const LinkParameters& parameters = {}) const { opener_->Open(info_, parameters); }

private:
    DeeplinkInfo info_;
    IProjectOpener* opener_;
};

} // namespace cross_promo

/*
 * Builds the attribution parameters for a link to another game, checks whether that game is
 * installed and opens the matching address. The check runs anew on each `Open`, so a game
 * installed meanwhile is reached by its deep link.
 */
#include "library/crosspromo/common/links.h"

#include "engine/device/device.h"

namespace cross_promo {

using namespace core::logging;

AppsFlyerAttributionParameters AppsFlyerAttributionParameters::For(std::string bundle_id, const std::string& campaign,
                                                                   const std::string& own_apps_flyer_id) {
    // The campaign is given twice, as a field and as the parameter "c", and both must agree.
    return {.AppId = std::move(bundle_id),
            .Campaign = campaign,
            .Parameters = {{"pid", "af_cross_promotion"}, {"c", campaign}, {"af_siteid", own_apps_flyer_id}}};
}

std::string AppsFlyerAttributionParameters::ToDebugString() const {
    LogBuilder text;
    text.AddNode("AppId", AppId).AddNode("Campaign", Campaign);
    for (const auto& [key, value] : Parameters) text.AddNode(key, value);
    return text.ToString();
}

bool ProjectOpener::IsInstalled(const std::string& bundle_id) const {
    const bool is_installed = checker_(bundle_id);
    IsDebug(logger_.get(), this).LogFormat("App with bundleId=({0}) is installed={1}", bundle_id, is_installed);
    return is_installed;
}

void ProjectOpener::Open(const DeeplinkInfo& info, const LinkParameters& parameters) {
    const bool is_installed = IsInstalled(info.bundle_id);
    std::string address = is_installed ? info.deeplink : info.link;
    // The separator is chosen for each pair from the address so far. With a=1 and b=2, "game"
    // becomes "game?a=1&b=2", and "game?x=0" becomes "game?x=0&a=1&b=2".
    for (const auto& [key, value] : parameters)
        address += (address.find('?') == address.npos ? "?" : "&") + key + "=" + value;
    IsDebug(logger_.get(), this).Log((is_installed ? "Open installed Deeplink=" : "Open app Link=") + address);
    engine::device::OpenAddress(address);
    // Raised for both kinds of address, after `OpenAddress` has returned.
    Opened.Raise();
}

} // namespace cross_promo

#include "library/analytics_clients/ulvo/module/appsflyer_id_control.h"

#include "library/analytics_clients/ulvo/basics/constants.h"
#include "library/core/modules/shared_keys.h"

namespace ulvo {

using core::modules::TypeAction;
using core::runtime::ToText;
namespace keys = core::modules::keys;

void AppsFlyerIdControl::Run() {
    const std::string cached = storage_.GetString(UMDConstant::AppsFlyerIdKey);
    Log("Debug log: cached id right now is " + cached + ".");

    const bool has_module = observer_.IsExistParameter(keys::appsflyer);
    Log("Does AppsFlyer module exist? " + ToText(has_module));
    if (!has_module) {
        Log("AppsFlyer does not exist. Previously cached value (" + cached + ") will be used.");
        AppsFlyerId = cached;
        return;
    }

    const bool has_arrived = observer_.IsExistParameter(keys::appsflyer_id);
    Log("Has AppsFlyer id already arrived? " + ToText(has_arrived));
    if (has_arrived) return Take("It has! AppsFlyer id to be used is ", observer_.GetParameter(keys::appsflyer_id));

    Log("It hasn't. Waiting for it to arrive.");
    changes_ = observer_.AddListener([this](TypeAction action, const std::string& key, const engine::Value& id) {
        if (action != TypeAction::Remove && key == keys::appsflyer_id.name)
            Take("AppsFlyer id has arrived with value ", ToText(id));
    });
}

void AppsFlyerIdControl::Take(const std::string& announcement, const std::string& id) {
    Log(announcement + id + ". It will be cached.");
    AppsFlyerId = id;
    storage_.SaveString(UMDConstant::AppsFlyerIdKey, id);
}

void AppsFlyerIdControl::Log(const std::string& message) const {
    const auto logger = observer_.GetParameter(keys::logger);
    core::logging::IsDebug(logger.get(), this).Log(message);
}

} // namespace ulvo

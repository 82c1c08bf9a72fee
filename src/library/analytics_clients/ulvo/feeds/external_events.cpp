#include "library/analytics_clients/ulvo/feeds/external_events.h"

#include <fmt/format.h>

#include "library/analytics_clients/ulvo/basics/debug_logger.h"
#include "library/analytics_clients/ulvo/basics/tools.h"
#include "library/analytics_clients/ulvo/feeds/updaters.h"
#include "library/core/modules/shared_keys.h"

namespace ulvo {

using core::modules::TypeAction;
using engine::Dictionary;
using engine::Value;
namespace keys = core::modules::keys;

ObserverDataListener::ObserverDataListener(core::modules::DynamicParametersObserver& observer)
    : observer_(observer),
      changes_(observer.AddListener([this](TypeAction action, const std::string& key, const Value& value) {
          if (action != TypeAction::Remove) PassOn(key, value);
      })) {}

void ObserverDataListener::TryGetData(const std::string& key) {
    if (observer_.IsExistParameter(key)) PassOn(key, observer_.GetParameterObject(key));
}

void ObserverDataListener::PassOn(const std::string& key, const Value& value) {
    data_ = value;
    DataArrived.RaiseSafely(key, value);
}

void ExternalEventsProvider::Listen(ObserverDataListener& listener) {
    const auto feed = [&](std::string_view wanted, void (ExternalEventsProvider::*take)(const Value&)) {
        feeds_ += listener.DataArrived.Subscribe([=, this](const std::string& key, const Value& value) {
            if (key == wanted) (this->*take)(value);
        });
        listener.TryGetData(std::string(wanted));
    };
    feed(keys::conversion_data.name, &ExternalEventsProvider::TakeConversionData);
    feed(keys::push_token.name, &ExternalEventsProvider::TakePushToken);
}

void ExternalEventsProvider::TakeConversionData(const Value& data) {
    Dictionary entries = data.IsDictionary() ? data.As<Dictionary>() : Dictionary();
    const std::string prefix = core::runtime::ToText(entries["prefix"]) + "_";
    entries.Remove("prefix");
    const auto install_time = entries["install_time"].Object<engine::DateTime>();
    if (!install_time) entries.Remove("install_time");

    const auto attributes = std::make_shared<Dictionary>();
    for (const auto& [key, value] : entries) attributes->Append(prefix + key, value);
    client_.UpdateUserAttributes(attributes);

    if (!install_time) return;
    const std::uint32_t seconds = UMDTools::SecondsFromUnixEra(*install_time);
    DebugLogger::Log(
        fmt::format("Updating UMD install time from conversion data with {} which is {} seconds from unix era.",
                    UMDTools::FromUnixEra(*install_time).TotalSeconds(), seconds));
    internal_options_.UpdateInstallTime(seconds);
}

void ExternalEventsProvider::TakePushToken(const Value& token) {
    if (token.IsText()) push_tokens_.SendPushToken(token.As<std::string>());
}

} // namespace ulvo

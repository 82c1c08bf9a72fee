/*
 * Drives the attribution SDK: sets it up, starts it when the conditions allow, passes reports on
 * and turns its callbacks into events of this module. Init subscribes to the callbacks and then
 * initialises the SDK; Start either goes on to StartSdk or looks again on a timer. Ad revenue
 * logged before the start waits in a list that StartSdk empties, whereas LogEvent hands its event
 * over at once. Each callback passes through the wrapper in ListenToSdk before its handler stores
 * data, raises an event or opens a link.
 */
#include "library/analytics_clients/apps_flyer/decorator.h"

#include "engine/base/text.h"
#include "engine/device/device.h"
#include "library/analytics_clients/apps_flyer/conversion.h"
#include "library/server/http/messages/secrets.h"

namespace apps_flyer {

using core::logging::LogBuilder;
using core::runtime::ToText;
using server::http::Masked;

// All entries for the log, one per line.
static std::string LinesOf(const engine::Dictionary& entries) {
    using namespace server::http;
    // MaskedField is given the key along with the value, and its result then passes through Masked
    // as well.
    std::string lines;
    for (const auto& [key, value] : entries)
        lines += MaskedEmails(key) + ": " + Masked(MaskedField(key, ToText(value))) + "\n";
    return lines;
}

static CallbackData CallbackStringToDictionary(const std::string& json) {
    // Text that cannot be read becomes null, and null or JSON of another kind, such as [1, 2],
    // ends as no data. An empty object {} still counts as data.
    const engine::Value read = engine::TryReadJson(json).value_or(nullptr);
    return read.IsDictionary() ? CallbackData(read.As<engine::Dictionary>()) : std::nullopt;
}

std::string AdRevenueModel::ToString() const {
    // Gives only the number of the parameters, so their contents do not reach the log through this
    // text.
    return "Network=" + revenue_data.monetization_network + ", Type=" + engine::ToText(revenue_data.mediation_network) +
           ", Revenue=" + engine::ToText(revenue_data.revenue) + ", Currency=(" + revenue_data.currency +
           "), ParametersCount=" + engine::ToText(parameters.size());
}

// --- beginning ---

void AppsFlyerDecorator::Init() {
    // A second call ends here, which also keeps ListenToSdk from subscribing twice.
    if (is_inited_) return;
    LogBuilder(Debug())
        .AddNode("AppsFlyerDecorator init info:")
        .AddNode("ModuleVersion", module_version)
        .AddNode("DeviceUid", DeviceUid())
        .AddNode("CurrencyCode", config_.currency_code)
        .AddNode("AppId", config_.app_id)
        .Build();
    // Comes before InitSdk, so that an answer arriving during the initialisation finds its
    // listener.
    ListenToSdk();
    Info().LogFormat("Init sdk, debug({0}), appId({1})", config_.is_sdk_debug_mode, config_.app_id);
    sdk_.SetIsDebug(config_.is_sdk_debug_mode);
    SetCurrencyCode(config_.currency_code);
    sdk_.InitSdk(config_.dev_key, config_.app_id);
    sdk_.EnableTcfDataCollection(true);
    sdk_.AfLog("AF callbacks tracker started.", "");
    // Set before the event is raised, so a listener that calls Init again returns at once.
    is_inited_ = true;
    InitEvent.RaiseToEach();
}

void AppsFlyerDecorator::Start() {
    if (is_started_) return;
    if (connections_.disable_start) return Info().Log("Disable start from builder method DEBUG_DisableStart");
    // Only this mode looks at the conditions; Manual and Auto go on at once, even without a device
    // uid. While the conditions are not met, the call ends in WaitForConditions, which leads back
    // here.
    if (config_.launch_mode == LaunchMode::AutoWithConditions && !IsConditionsCompleted()) return WaitForConditions();
    next_look_.reset();
    Info().Log("Complete conditions before start module");
    StartSdk();
    Info().LogFormat("Track uninstalls({0})", config_.need_track_uninstalls);
    if (config_.need_track_uninstalls) TrackUninstalls();
}

// Without a result this gives an empty text, which IsConditionsCompleted takes for a device that
// is not known yet.
std::string AppsFlyerDecorator::DeviceUid() const {
    return core::tasks::InvokeTry(connections_.get_device_uid).value_or("");
}

// While the device uid is empty, the condition is not called at all. Both must hold in the same
// look.
bool AppsFlyerDecorator::IsConditionsCompleted() {
    auto& conditions = connections_.manual_conditions;
    // A condition that throws counts as not met.
    if (DeviceUid().empty() || (conditions && !core::tasks::InvokeSafe(conditions))) return false;
    // Cleared through the reference, so connections_ itself forgets the function; a condition that
    // was met once is not asked again.
    conditions = nullptr;
    return true;
}

void AppsFlyerDecorator::WaitForConditions() {
    // The timer is made at the first failed look and only restarted after later ones, so the
    // message appears once. If the conditions come true after 1.2 seconds, the looks at about 0,
    // 0.5 and 1 second fail and the one at about 1.5 seconds starts the SDK.
    if (!next_look_) {
        Info().Log("Wait conditions before start module");
        next_look_.emplace(engine::TimeSpan::Seconds(0.5), [this] { Start(); });
    }
    next_look_->Restart();
}

void AppsFlyerDecorator::StartSdk() {
    const std::string uid = DeviceUid();
    Info().Log("Start sdk, userId/DeviceUid(" + uid + ")");
    // The id is set before StartSdk, so that it already goes with the first data the SDK sends.
    sdk_.SetCustomerUserId(uid);
    sdk_.StartSdk();
    sdk_.AfLog("startSdk", "(no params)");
    // Set before the event, so a report that a listener makes goes straight to the SDK, ahead of
    // the waiting ones below.
    is_started_ = true;
    StartEvent.RaiseToEach();
    // The list is taken out and left empty before the loop, so each waiting report is sent once,
    // in the order of arrival.
    for (const AdRevenueModel& model : std::exchange(revenue_before_start_, {})) InvokeLogAdRevenue(model);
}

// The service notices an uninstall when its push messages are no longer delivered.
void AppsFlyerDecorator::TrackUninstalls() {
    using namespace core::modules;
    ObserverDataListener* const shared = connections_.observer_data_listener.get();
    if (!shared) return;
    const auto log = [this](std::string_view text) {
        core::logging::IsDebug(logger_.get(), this, "[AppsFlyer Android uninstalls tracker]").Log(text);
    };
    // Other keys, and values that are not text, are passed over while the subscription goes on.
    // The first text token ends it, so a later token is not handed on.
    push_token_ = shared->DataArrived.Subscribe([this, log](const ParameterKey& key, const Value& token) {
        if (key != ParameterKey(keys::push_token) || !token.IsText()) return;
        push_token_.End();
        log("Uninstall token is set.");
        sdk_.UpdateServerUninstallToken(token.As<std::string>());
    });
    // Asked for only after subscribing, so that a token delivered during this call is taken. The
    // subscription has then ended, and the message below is left out.
    shared->TryGetData(keys::push_token);
    if (push_token_) log("Push token has not arrived yet.");
}

// --- reports ---

void AppsFlyerDecorator::SetCurrencyCode(const std::string& code) {
    // An empty code keeps the present currency, which is then passed to the SDK once more.
    if (!code.empty()) currency_ = code;
    sdk_.SetCurrencyCode(currency_);
}

void AppsFlyerDecorator::LogEvent(const std::string& name, const engine::Dictionary& parameters) {
    // Masking is for the log alone: the SDK gets the values as they are. The lines are built only
    // when debug entries are wanted.
    if (const auto log = Debug()) log.Log("Event '" + name + "':\n" + LinesOf(parameters));
    Parameters texts;
    texts.reserve(parameters.size());
    for (const auto& [key, value] : parameters) texts.emplace_back(key, ToText(value));
    sdk_.SendEvent(name, std::move(texts));
}

void AppsFlyerDecorator::LogAdRevenue(std::string monetization_network, MediationNetwork mediation_network,
                                      double revenue, std::optional<std::string> currency, Parameters parameters) {
    // An "app_version" from the caller is removed first, so the key occurs once and holds the
    // version from the config.
    std::erase_if(parameters, [](const auto& parameter) { return parameter.first == "app_version"; });
    parameters.emplace_back("app_version", config_.app_version);
    // A currency that is absent and one that is empty differ. With "EUR" in the config, an absent
    // currency becomes "EUR", but an empty one becomes the default "USD" with a warning; an absent
    // one also ends as "USD" when the config has none.
    if (!currency) currency = config_.currency_code;
    if (currency->empty()) {
        currency = default_currency;
        core::logging::IsWarn(logger_.get(), this)
            .Log("InvokeLogAdRevenue: currencyCode is null, used default " + *currency);
    }
    AdRevenueModel model{{std::move(monetization_network), mediation_network, *currency, revenue},
                         std::move(parameters)};
    if (is_started_) return InvokeLogAdRevenue(model);
    Debug().LogFormat("AdRevenue not started yet, model saved ({0})", model);
    revenue_before_start_.push_back(std::move(model));
}

void AppsFlyerDecorator::InvokeLogAdRevenue(const AdRevenueModel& model) {
    sdk_.LogAdRevenue(model.revenue_data, model.parameters);
    Debug().LogFormat("InvokeLogAdRevenue: log ad revenue ({0})", model);
}

// --- what the service answers ---

void AppsFlyerDecorator::ListenToSdk() {
    using Text = const std::string&;
    // Wraps a handler: the callback is noted in the SDK's log with its text masked, then the
    // handler gets the text unmasked. The subscriptions are kept in callbacks_. Only the pointer
    // of the name is captured, so pass a literal.
    const auto listen = [this](engine::Event<Text>& callback, const char* name, std::function<void(Text)> take) {
        callbacks_ += callback.Subscribe([this, name, take = std::move(take)](Text text) {
            sdk_.AfLog(name, Masked(text));
            take(text);
        });
    };
    listen(sdk_.ConversionDataSuccess, "didReceiveConversionData", [this](Text json) { TakeConversionData(json); });
    listen(sdk_.ConversionDataFail, "didReceiveConversionDataWithError", [this](Text error) {
        Info().Log("Couldn't get AppsFlyer conversion data (" + Masked(error) + ")");
        ConversionDataReceivedWithError.RaiseToEach(error);
    });
    listen(sdk_.AppOpenAttribution, "onAppOpenAttribution", [this](Text json) { TakeAttributionData(json); });
    listen(sdk_.AppOpenAttributionFailure, "onAppOpenAttributionFailure", [this](Text error) {
        Info().Log("Couldn't get AppsFlyer attribution data (" + Masked(error) + ")");
        // Earlier attribution data is dropped before the listeners hear of the failure, whereas a
        // failure of the conversion data leaves conversion_data_ as it was.
        attribution_data_.reset();
        AttributionDataReceivedWithError.RaiseToEach(error);
    });
    listen(sdk_.InviteLinkGenerated, "onInviteLinkGenerated", [this](Text link) { InviteLinkGenerated.Raise(link); });
    listen(sdk_.InviteLinkGeneratedFailure, "onInviteLinkGeneratedFailure",
           [this](Text error) { InviteLinkGeneratedFailure.Raise(error); });
    listen(sdk_.OpenStoreLinkGenerated, "onOpenStoreLinkGenerated", [this](Text link) { OpenStore(link); });
}

void AppsFlyerDecorator::TakeConversionData(const std::string& json) {
    const CallbackData data = CallbackStringToDictionary(json);
    Info().Log("AppsFlyer conversion data received (" + (data ? LinesOf(*data) : "") + ")");
    // Stored before the event, so the member is already up to date when listeners run. Text that
    // is no dictionary replaces earlier data with none, and the event is raised all the same.
    conversion_data_ = data;
    ConversionDataReceived.RaiseToEach(data);
    // Runs on after this method has returned. It takes the data and the connections by value, so a
    // later answer does not change what it works with.
    SendConversionData(data, connections_, logger_).Detach();
}

void AppsFlyerDecorator::TakeAttributionData(const std::string& json) {
    const CallbackData data = CallbackStringToDictionary(json);
    Info().Log("AppsFlyer attribution data received (" + (data ? LinesOf(*data) : "") + ")");
    attribution_data_ = data;
    AttributionDataReceived.RaiseToEach(data);
}

void AppsFlyerDecorator::OpenStore(const std::string& link) {
    Debug().Log("Open store link generated: " + Masked(link));
    const std::string lowered = engine::Lowered(link);
    if (lowered.starts_with("https://") || lowered.starts_with("http://"))
        engine::device::OpenAddress(link);
    else
        core::logging::IsWarn(logger_.get(), this).Log("The store link is no web address: " + Masked(link));
}

} // namespace apps_flyer

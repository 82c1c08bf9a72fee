/*
 * Delivers the hub's events to AppsFlyer, Ulvo and Firebase, each of which needs the parameters in
 * another form. AppsFlyer looks its module up once in `Run`, while Ulvo asks the registry for its
 * client at each event. Firebase puts every event through a queue that is emptied only after its
 * service has started. The parameters arrive by value, so each back end can rewrite them without
 * touching the others' copies.
 */
#include "game/game_analytics/hub/back_ends.h"

#include <fmt/format.h>

#include "engine/base/text.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/analytics/expressions/value_text.h"
#include "library/analytics_clients/apps_flyer/apps_flyer.h"
#include "library/analytics_clients/firebase/firebase_wrapper.h"
#include "library/analytics_clients/ulvo/ulvo_client.h"
#include "library/core/tasks/waiting.h"

namespace game_analytics::hub {

using analytics::expressions::TextOf;
using app::library_modules::FindModule;
using engine::Dictionary;
using engine::Value;
using FirebaseParameter = engine::outside::IFirebaseAnalytics::Parameter;

// Turns dates and versions into text: expressions return them as wrapped objects that the clients do not know.
static Value Readable(Value value) {
    // Only objects are converted. One that has no text form is passed on unchanged.
    if (value.Kind() != engine::ValueKind::Object) return value;
    const auto text = TextOf(value);
    return text ? Value(*text) : value;
}

// --- AppsFlyer ---

void AppsFlyerAnalytics::Run() {
    const auto module = FindModule<apps_flyer::IAppsFlyerDecorator>(registry_);
    // With the switch on, `module_` stays null and both log methods return early, but the data
    // provider below still gets the module and its conversion data.
    module_ = project_.IsAppsFlyerDisabled() ? nullptr : module;
    // Comes last because it throws for a missing module; `module_` is then null already, so later
    // events are dropped.
    data_.Initialize(module);
}

void AppsFlyerAnalytics::LogEvent(const std::string& name, Dictionary parameters) {
    if (!module_) return;
    for (auto& [key, value] : parameters) value = Readable(std::move(value));
    module_->LogEvent(name, parameters);
}

void AppsFlyerAnalytics::LogRevenue(const AdRevenueModel& model) {
    if (!module_) return;
    module_->LogAdRevenue(model.Network, model.Mediation, model.Revenue, model.Currency,
                          {{"ad_type", engine::ToText(model.AdType)}});
}

// --- Ulvo ---

void UlvoAnalytics::Run() {
    quitting_ = quit_.ApplicationQuit.Subscribe([this] {
        // The client is looked up at the moment of quitting, so it need not exist when `Run` is
        // called.
        if (const auto client = FindModule<ulvo::IUlvoClient>(registry_)) client->ForceSaveEvents();
    });
}

void UlvoAnalytics::LogEvent(const std::string& name, Dictionary parameters) {
    const auto client = FindModule<ulvo::IUlvoClient>(registry_);
    if (!client) return;
    for (auto& [key, value] : parameters) {
        // The client writes dates in its own format, so they stay dates.
        const auto date = engine::expressions::Unwrapped<engine::DateTime>(value);
        // A date is put into a fresh object that holds the `DateTime` itself, without the
        // expression's wrapper. Everything else goes through `Readable`.
        value = date ? Value(std::make_shared<engine::DateTime>(*date)) : Readable(std::move(value));
    }
    client->LogEvent(name, std::move(parameters));
}

// --- Firebase ---

static std::string Shortened(std::string text) {
    // Counted in UTF-16 units, not in bytes of the UTF-8 string, and with the dots included. A
    // text of 150 units keeps its first 97 and gets 3 dots, which makes 100.
    constexpr std::size_t longest = 100;
    constexpr std::string_view dots = "...";
    if (engine::Utf16Length(text) <= longest) return text;
    std::u16string start = engine::ToUtf16(text).substr(0, longest - dots.size());
    // True if the last unit kept is the first half of a surrogate pair (0xD800 to 0xDBFF) whose
    // second half was cut off. Dropping it leaves 96 units and the dots, 99 in all, and a text
    // that can be turned back into valid UTF-8.
    const bool ends_in_half_a_character = (start.back() & 0xFC00) == 0xD800;
    if (ends_in_half_a_character) start.pop_back();
    return engine::ToUtf8(start).append(dots);
}

// Firebase gets every value that can be parsed as a number as a number, even if it is a string.
static FirebaseParameter ForFirebase(std::string name, const Value& value) {
    if (const auto* const whole = value.If<std::int32_t>()) return {std::move(name), std::int64_t(*whole)};
    std::string text = TextOf(value).value_or("");
    // Lists and dictionaries are sent as JSON.
    if (text.empty()) text = core::runtime::ToText(value);
    // Keeps a real number real even if its text looks whole: a double of 3 is sent as a double,
    // while the string "3" is sent as an integer.
    const bool is_real = value.IsNumber() && !value.IsInteger();
    if (const auto whole = engine::ParseNumber<std::int64_t>(text); whole && !is_real) return {std::move(name), *whole};
    // Reached by real numbers and by texts that are not whole, such as "1.5". What parses to
    // infinity or NaN is sent as text instead.
    if (const auto real = engine::ParseNumber<double>(text); real && std::isfinite(*real))
        return {std::move(name), *real};
    return {std::move(name), Shortened(std::move(text))};
}

void FirebaseAnalytics::Run() {
    // Events logged from here on wait in the cache until `Initialize` has succeeded. The cache
    // itself is not cleared, so events from before `Run` are sent too.
    is_initialized_ = false;
    initialization_ = Initialize();
    initialization_.Start();
}

engine::Routine FirebaseAnalytics::Initialize() {
    const auto firebase = FindModule<firebase::IFirebaseWrapper>(registry_);
    // Without the module the flag stays false: events only gather in the cache, and the oldest
    // give way once it is full.
    if (!firebase) throw engine::NullError("[FirebaseAnalytics] there is no module that starts the service");
    while (true) {
        const auto end = co_await core::tasks::WaitTask(firebase->Init());
        if (end.Status == core::tasks::TaskState::Success) break;
        // Any result but success leads to another try after a second, with no limit on the number
        // of tries.
        co_await engine::RealSeconds(1);
    }
    // Has to be set before `SendCache`, whose loop does nothing while the flag is false.
    is_initialized_ = true;
    SendCache();
}

void FirebaseAnalytics::LogEvent(const std::string& name, Dictionary parameters) {
    // Makes room before adding: with 500 events waiting, the first is dropped and the new one
    // becomes the 500th.
    if (cache_.size() == most_cached) cache_.pop_front();
    cache_.emplace_back(name, std::move(parameters));
    // Even after the start an event goes through the cache, so it can't overtake older ones that
    // still wait.
    SendCache();
}

void FirebaseAnalytics::SendCache() {
    while (is_initialized_ && !cache_.empty()) {
        // Removed from the cache first, so that an event that fails does not block the others.
        auto [name, parameters] = std::move(cache_.front());
        cache_.pop_front();
        // Too many parameters are logged as an error, but the event is still sent. Of 30
        // parameters, the first 25 in the dictionary's order are kept.
        if (parameters.size() > MaxEventParametersCount)
            game_foundation::logger::ProjectLogger::LogError(
                fmt::format("Invalid parameters count: {} in event: {}. Max parameters count is: {}", parameters.size(),
                            name, MaxEventParametersCount));
        std::vector<FirebaseParameter> converted;
        for (auto& [key, value] : parameters)
            if (converted.size() < MaxEventParametersCount) converted.push_back(ForFirebase(std::move(key), value));
        try {
            service_.LogEvent(std::move(name), std::move(converted));
        } catch (...) {
            engine::LogCurrentException("hub.FirebaseAnalytics");
        }
    }
}

} // namespace game_analytics::hub

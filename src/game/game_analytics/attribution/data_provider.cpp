/*
 * Passes the attribution module's conversion data on to the game and logs it on the way.
 * `Initialize` keeps the module, announces the data it holds at that moment and then subscribes,
 * so early and later data take the same path through `Announce`. No copy of the data is kept here;
 * the getters ask the module.
 */
#include "game/game_analytics/attribution/data_provider.h"

#include "engine/base/text.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/core/runtime/texts.h"
#include "library/server/http/messages/secrets.h"

namespace game_analytics::attribution {

static std::string LogTextOf(const engine::Dictionary& data) {
    using namespace server::http;
    if (data.empty()) return "[AppsFlyer] Conversation data received but it's empty";
    std::vector<std::string> entries;
    // The value is masked by the name of its field first, and the result is then masked again as
    // plain text.
    for (const auto& [key, value] : data)
        entries.push_back(MaskedEmails(key) + "=" + Masked(MaskedField(key, core::runtime::ToText(value))));
    return "[AppsFlyer] Conversation data received: " + engine::Joined(entries, ";");
}

void AppsFlyerDataProvider::Initialize(std::shared_ptr<apps_flyer::IAppsFlyerDecorator> module) {
    // Checked before anything changes, so a failed call leaves an earlier module and its
    // subscription in place.
    if (!module) throw engine::NullError("[AppsFlyerDataProvider] there is no attribution module");
    module_ = std::move(module);
    // `module_` is already set here, so a listener that calls `GetId` during this announcement
    // gets the module's id.
    Announce(module_->ConversionData());
    conversions_ = module_->ConversionDataReceived.Subscribe(this, &AppsFlyerDataProvider::Announce);
}

void AppsFlyerDataProvider::Announce(const apps_flyer::CallbackData& data) {
    const engine::Dictionary entries = data.value_or(engine::Dictionary());
    game_foundation::logger::ProjectLogger::Log(LogTextOf(entries));
    ConversionDataReceived.RaiseToEach(entries);
}

} // namespace game_analytics::attribution

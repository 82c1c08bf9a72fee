/*
 * Takes links from three sources, namely the launch, an opening while the program runs, and the
 * attribution data of a first launch, and makes the latest one current. All three end in
 * ParseDeepLink. Initialize has to run first, as it makes the subscriptions.
 */
#include "game/app/flow/deep_links_facade.h"

#include "engine/base/text.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/core/serialize/change_type.h"
#include "library/server/http/messages/secrets.h"

namespace app::deep_links {

using server::http::Masked;

// From "offer?id=5&x=&y" comes the type "offer" with id=5 alone, as a parameter needs exactly one
// "=" with text on both sides. A repeated name keeps its last value, and text after a second "?"
// is ignored.
DeepLinkDataModel GenerateDeepLinksDataModel(std::string_view link) {
    if (link.empty()) return {};
    const auto pieces = engine::Split(link, '?');
    DeepLinkDataModel model{std::string(pieces[0]), {}};
    if (pieces.size() < 2) return model;
    for (const std::string_view parameter : engine::Split(pieces[1], '&')) {
        const auto sides = engine::Split(parameter, '=');
        if (sides.size() == 2 && !sides[0].empty() && !sides[1].empty())
            model.parameters[std::string(sides[0])] = sides[1];
    }
    return model;
}

DeepLinksType ParseDeepLinkType(std::string_view type) {
    if (type == "saga_map") return DeepLinksType::SagaMap;
    if (type == "daily_sudoku") return DeepLinksType::DailySudoku;
    if (type == "offer") return DeepLinksType::Offer;
    return DeepLinksType::Unknown;
}

void DeepLinksFacade::Initialize(Logs logs) {
    logs_ = logs;
    Log("Initialize call");
    links_ = application_.LinkOpened.Subscribe([this](const std::string& link) {
        Log("Application deep link activated: " + Masked(link));
        ParseDeepLink(link);
    });
    conversions_ = attribution_.ConversionDataReceived.Subscribe(this, &DeepLinksFacade::HandleConversionData);
    // A launch link goes before attribution data that is already there. Data that arrives later
    // still comes through the subscription above.
    if (!application_.launch_link.empty())
        ParseDeepLink(application_.launch_link);
    else
        HandleConversionData(attribution_.AppsFlyerConversionData().value_or(engine::Dictionary()));
}

void DeepLinksFacade::ParseDeepLink(const std::string& link) {
    Log("Parse deep link: " + Masked(link));
    if (!link.starts_with(DeeplinkUrlPrefix)) return;
    const DeepLinkDataModel model = GenerateDeepLinksDataModel(std::string_view(link).substr(DeeplinkUrlPrefix.size()));
    // Set before the event is raised, so that a listener who asks for the current controller gets
    // the new link.
    current_ = std::make_shared<IDeepLinkController>(ParseDeepLinkType(model.deep_link_type), model.parameters);
    DeepLinksParsed.Raise({link, model});
}

void DeepLinksFacade::HandleConversionData(const engine::Dictionary& data) {
    using core::serialize::ChangeType;
    Log("Try to handle conversation data");
    const engine::Value *const is_first = data.Find("is_first_launch"), *const value = data.Find("deep_link_value");
    // Only a first launch counts, so that the link which led to the installation is not followed
    // again at later starts.
    if (!is_first || !value || !ChangeType<bool>(*is_first).value_or(false)) return;
    const std::string link = ChangeType<std::string>(*value).value_or("");
    Log("Try to handle deep link " + Masked(link) + " from apps flyer conversation data");
    ParseDeepLink(link);
}

void DeepLinksFacade::Log(const std::string& text) const {
    if (logs_ == Logs::On) game_foundation::logger::ProjectLogger::Log("[DEEP LINKS] " + text);
}

} // namespace app::deep_links

#pragma once

#include "engine/application/application.h"
#include "game/app/api/deep_links.h"
#include "game/game_analytics/api/attribution.h"

namespace app::deep_links {

// Of a link without its prefix. Nothing is decoded.
DeepLinkDataModel GenerateDeepLinksDataModel(std::string_view link);
DeepLinksType ParseDeepLinkType(std::string_view type);

// A link starts the game, is opened while it runs, or has led to its installation.
class DeepLinksFacade final : public IDeepLinksFacade {
public:
    DeepLinksFacade(engine::application::Application& application,
                    game_analytics::attribution::IAppsFlyerDataProvider& attribution)
        : application_(application), attribution_(attribution) {}

    enum class Logs { Off, On };
    void Initialize(Logs logs);
    std::shared_ptr<IDeepLinkController> CurrentDeepLinkController() const override { return current_; }

private:
    void ParseDeepLink(const std::string& link);
    void HandleConversionData(const engine::Dictionary& data);
    void Log(const std::string& text) const;

    engine::application::Application& application_;
    game_analytics::attribution::IAppsFlyerDataProvider& attribution_;
    Logs logs_ = Logs::Off;
    std::shared_ptr<IDeepLinkController> current_ = std::make_shared<IDeepLinkController>();
    engine::Subscription links_, conversions_;
};

} // namespace app::deep_links

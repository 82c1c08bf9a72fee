/*
 * Implements the game's view of the attribution data on top of the module that `Initialize` hands
 * over. Until then the getters answer with an empty id and no data.
 */
#pragma once

#include "game/game_analytics/api/attribution.h"
#include "library/analytics_clients/apps_flyer/apps_flyer.h"

namespace game_analytics::attribution {

class AppsFlyerDataProvider final : public IAppsFlyerDataProvider {
public:
    void Initialize(std::shared_ptr<apps_flyer::IAppsFlyerDecorator> module) override;
    std::string GetId() const override { return module_ ? module_->Id() : ""; }
    std::optional<engine::Dictionary> AppsFlyerConversionData() const override {
        return module_ ? module_->ConversionData() : std::nullopt;
    }

private:
    void Announce(const apps_flyer::CallbackData& data);

    std::shared_ptr<apps_flyer::IAppsFlyerDecorator> module_;
    // Declared after `module_` and so destroyed before it: the module is still held when the
    // subscription goes.
    engine::Subscription conversions_;
};

} // namespace game_analytics::attribution

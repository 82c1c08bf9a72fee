// Cards in the settings that tell of the maker's other games.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/waiting/task.h"

namespace engine::graphics {
class Texture;
}

namespace crosspromo {

// The campaign for one game.
class IStaticCrossPromoController {
public:
    virtual ~IStaticCrossPromoController() = default;

    // Of the game, and of the campaign's badge.
    virtual std::string Id() const = 0;
    virtual bool IsAppInstalled() const = 0;
    // The higher comes first.
    virtual int Priority() const = 0;
    // Its banner; null when it has none.
    virtual engine::Task<std::shared_ptr<engine::graphics::Texture>> GetTexture() = 0;

    // The game, or its page in the store.
    virtual void OpenApp() = 0;
    // Its badge goes.
    virtual void MarkAsViewed() = 0;
};

class IStaticCrossPromoManager {
public:
    virtual ~IStaticCrossPromoManager() = default;

    // Once the condition has held, its badges are there for good.
    virtual void ValidateFeature() = 0;
    virtual void UpdateCampaigns() = 0;

    using Campaigns = std::vector<std::shared_ptr<IStaticCrossPromoController>>;
    virtual Campaigns ActiveCampaigns() const = 0;
    bool IsAnyActiveCampaign() const { return !ActiveCampaigns().empty(); }
};

} // namespace crosspromo

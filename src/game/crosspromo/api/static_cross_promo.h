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

    // The id of the advertised game, which is also that of the campaign's badge.
    virtual std::string Id() const = 0;
    virtual bool IsAppInstalled() const = 0;
    // Campaigns with a higher priority are shown first.
    virtual int Priority() const = 0;
    // The campaign's banner; null when it can't be loaded.
    virtual engine::Task<std::shared_ptr<engine::graphics::Texture>> GetTexture() = 0;

    // Opens the advertised game or, when that is not installed, its page in the store.
    virtual void OpenApp() = 0;
    // Removes the campaign's badge.
    virtual void MarkAsViewed() = 0;
};

class IStaticCrossPromoManager {
public:
    virtual ~IStaticCrossPromoManager() = default;

    // Allows badges if the condition in the config holds. They stay allowed for good.
    virtual void ValidateFeature() = 0;
    virtual void UpdateCampaigns() = 0;

    using Campaigns = std::vector<std::shared_ptr<IStaticCrossPromoController>>;
    virtual Campaigns ActiveCampaigns() const = 0;
    bool IsAnyActiveCampaign() const { return !ActiveCampaigns().empty(); }
};

} // namespace crosspromo

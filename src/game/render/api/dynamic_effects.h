// Effects that play over a window: coins that fly to their counter, a spark that runs from here to there.
//
//     co_await effects.PlayEffect(std::make_shared<UiParticlesFlightDynamicEffectController>(
//         "profile.coins", "RewardsAutoFlow", "product.profile.coins", "profile.coins", "50"));
//     deferred_rewards.ClearAll(); // the counter moves
#pragma once

#include "engine/base/event.h"
#include "engine/base/geometry.h"
#include "engine/waiting/task.h"
#include "game/game_foundation/user_data/currencies.h"

namespace packs::loading {
class ICancelToken;
}

namespace render {

struct DynamicEffectsContext;

class IDynamicEffectController {
public:
    virtual ~IDynamicEffectController() = default;
    virtual const std::string& EffectId() const = 0;
    virtual engine::Task<> Play(const DynamicEffectsContext& context) = 0;
};

class IDynamicEffectsManager {
public:
    virtual ~IDynamicEffectsManager() = default;
    // Keeps the effect until it has ended.
    virtual engine::Task<> PlayEffect(std::shared_ptr<IDynamicEffectController> controller) = 0;
    // Raised with the id of an effect that has ended.
    engine::Event<const std::string&> EffectDone;
};

// Particles that fly from one registered element of a window to another, with the amount written where they start. The
// effect always ends, and never with an exception: a missing element or template is logged, and nothing flies.
class UiParticlesFlightDynamicEffectController final : public IDynamicEffectController {
public:
    UiParticlesFlightDynamicEffectController(std::string effect_id, std::string window_token,
                                             std::string from_element_id, std::string to_element_id, std::string amount)
        : effect_id_(std::move(effect_id)),
          window_token_(std::move(window_token)),
          from_element_id_(std::move(from_element_id)),
          to_element_id_(std::move(to_element_id)),
          amount_(std::move(amount)) {}

    const std::string& EffectId() const override { return effect_id_; }
    engine::Task<> Play(const DynamicEffectsContext& context) override;

private:
    const std::string effect_id_, window_token_, from_element_id_, to_element_id_, amount_;
};

// An object that flies from one place of the world to another. A cancelled flight ends with the frame.
class UiParticleTrailEffectController final : public IDynamicEffectController {
public:
    UiParticleTrailEffectController(std::string effect_id, std::string window_token, engine::Vector3 from,
                                    engine::Vector3 to, std::shared_ptr<packs::loading::ICancelToken> cancel_token)
        : effect_id_(std::move(effect_id)),
          window_token_(std::move(window_token)),
          from_(from),
          to_(to),
          cancel_token_(std::move(cancel_token)) {}

    const std::string& EffectId() const override { return effect_id_; }
    engine::Task<> Play(const DynamicEffectsContext& context) override;

private:
    const std::string effect_id_, window_token_;
    const engine::Vector3 from_, to_;
    const std::shared_ptr<packs::loading::ICancelToken> cancel_token_;
};

// The id of a currency's panel, such as "profile.coins". The effect that flies to the panel has the same id.
struct UiRegisteredElementsNamesHelper {
    static std::string HudProfileItem(game_foundation::user_data::UserProfileItemType type);
};
struct UiParticlesNamesHelper {
    static std::string HudProfileItemParticles(game_foundation::user_data::UserProfileItemType type) {
        return UiRegisteredElementsNamesHelper::HudProfileItem(type);
    }
};

} // namespace render

/*
 * Holds the haptics switch and the data that maps a haptic type to its description. The facade
 * checks its switch, looks the type up in the data asset and hands the result to the device
 * interface, so another kind of device needs a new implementation of that interface and nothing
 * else here.
 */
#pragma once

#include "engine/data/type.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/sound/api/haptics.h"
#include "library/core/serialize/memento.h"

namespace sound {

struct HapticDescriptionModel {
    GameHapticTypes type = GameHapticTypes::Unknown;
    // The data calls this field "kind", so the data must keep that key even if the member is
    // renamed.
    static void Describe(auto& type) { type.Field("kind", &HapticDescriptionModel::type); }
};

class HapticDataProvider final : public engine::Asset {
public:
    // The order counts when a type occurs twice, because the lookup takes the first.
    std::vector<HapticDescriptionModel> descriptions;

    // The first description of this type; null when there is none.
    const HapticDescriptionModel* GetHapticDescriptionModel(GameHapticTypes type) const;
    static void Describe(auto& type) { type.Field("descriptions", &HapticDataProvider::descriptions); }
};

// Makes the device vibrate.
class IHapticImplementationController {
public:
    virtual ~IHapticImplementationController() = default;
    // An implementation must accept null, which it gets for a type that the data doesn't describe.
    virtual void Play(const HapticDescriptionModel* description) = 0;
};
class VibrationHapticImplementationController final : public IHapticImplementationController {
public:
    void Play(const HapticDescriptionModel*) override {}
};

class HapticModuleFacade final : public IHapticModuleFacade, public core::serialize::IMementoController {
public:
    HapticModuleFacade(IHapticImplementationController& device, HapticDataProvider& data)
        : device_(device), data_(data) {}

    bool IsEnabled() const override { return is_enabled_; }
    void SetEnabledState(bool is_enabled) override;
    void PlayHaptic(GameHapticTypes type) override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::HapticSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    // Nothing has to be applied after a restore, because PlayHaptic reads the flag at each call.
    void Run() override {}
    void Stop() override {}

private:
    IHapticImplementationController& device_;
    const HapticDataProvider& data_;
    bool is_enabled_ = false;
};

} // namespace sound

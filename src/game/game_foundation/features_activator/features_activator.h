#pragma once

#include "game/game_foundation/features_activator/features.h"
#include "game/game_foundation/saving/save_utils.h"

namespace game_foundation::features_activator {

class FeaturesActivator final : public IFeaturesActivator {
public:
    void Initialize(FeaturesActivatorDataSettings settings) override;

    const std::vector<FeatureDataModel>& FeaturesData() const override { return features_; }
    const FeatureDataModel* TryGetFeatureData(std::string_view feature_name) const override;
    bool IsFeatureInFinalState(std::string_view feature_name) const override;
    bool IsFeatureElementActive(std::string_view feature_name, std::string_view element_name) const override;

    void ChangeFeatureState(FeatureState state, std::string_view feature_name) override;
    void ChangeFeatureElementsState(bool is_active, std::string_view feature_name,
                                    const std::vector<std::string>& element_names) override;
    void ApplyFinalState() override;

    std::string MementoName() const override { return saving::SaveUtils::FeaturesActivatorSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    // Adds the features of the config that the player's save does not have yet. A saved feature keeps its elements.
    void Run() override;
    void Stop() override {}

private:
    // Null for an unknown feature, and for all until the player's data is run.
    const FeatureDataModel* FindRunning(std::string_view feature_name) const;
    // False when the element was in that state already.
    bool ChangeElement(std::string_view feature_name, std::string_view element_name, bool is_active);
    void TellOfChange(std::string_view feature_name);

    std::vector<FeatureDataModel> features_;
    std::vector<FeatureUserDataModel> features_user_data_;
    bool is_running_ = false;
};

} // namespace game_foundation::features_activator

// Parts of the user interface that open as the player goes on, such as a booster's button. A feature is a group of
// named elements; each is active or not, for every player by himself.
#pragma once

#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"

namespace game_foundation::features_activator {

// The features that code knows; the config has to spell them in the same way.
struct ActivatableFeatureNames {
    static constexpr std::string_view FeatureBoosterHint = "BoosterHint";
    static constexpr std::string_view FeatureBoosterMagicLamp = "BoosterMagicLamp";
    static constexpr std::string_view FeatureBoosterQuickPick = "BoosterQuickPick";
    static constexpr std::string_view FeatureBoosterCelLCheck = "BoosterCelLCheck";
    static constexpr std::string_view FeatureBoosterMagicEye = "BoosterMagicEye";
    static constexpr std::string_view StartWindowBooster = "StartWindowBooster";
};

// --- the config "features_activator_config" ---

struct FeatureElementDataModel : core::serialize::SavedRecord<FeatureElementDataModel> {
    std::string feature_element_name;
    // Whether the element is active for a new player, and whether it is once the whole feature is open.
    bool start_state = false, final_state = false;

    static void Keys(auto& key, auto& model) {
        key("feature_element_name", model.feature_element_name);
        key("start_state", model.start_state);
        key("final_state", model.final_state);
    }
};
struct FeatureDataModel : core::serialize::SavedRecord<FeatureDataModel> {
    std::string feature_name;
    std::vector<FeatureElementDataModel> feature_elements;

    static void Keys(auto& key, auto& model) {
        key("feature_name", model.feature_name);
        key("feature_elements", model.feature_elements);
    }
};
struct FeaturesActivatorDataSettings : core::serialize::SavedRecord<FeaturesActivatorDataSettings> {
    std::vector<FeatureDataModel> features;

    static void Keys(auto& key, auto& model) { key("features", model.features); }
};

// --- what is saved of a player ---

struct FeatureElementUserDataModel : core::serialize::SavedRecord<FeatureElementUserDataModel> {
    std::string feature_element_name;
    bool is_active = false;

    static void Keys(auto& key, auto& model) {
        key("feature_element_name", model.feature_element_name);
        key("is_active", model.is_active);
    }
};
struct FeatureUserDataModel : core::serialize::SavedRecord<FeatureUserDataModel> {
    std::string feature_name;
    std::vector<FeatureElementUserDataModel> feature_elements;

    static void Keys(auto& key, auto& model) {
        key("feature_name", model.feature_name);
        key("feature_elements", model.feature_elements);
    }
};

enum class FeatureState { Start, Final };

// An unknown feature or element is not active and can't be changed. `FeatureChanged` is raised once when several
// elements change together.
class IFeaturesActivator : public core::serialize::IMementoController {
public:
    // Called before `Run`.
    virtual void Initialize(FeaturesActivatorDataSettings settings) = 0;

    // Raised with the name of the feature, before `MementoChanged`.
    engine::Event<const std::string&> FeatureChanged;

    virtual const std::vector<FeatureDataModel>& FeaturesData() const = 0;
    // Null for an unknown feature.
    virtual const FeatureDataModel* TryGetFeatureData(std::string_view feature_name) const = 0;
    virtual bool IsFeatureInFinalState(std::string_view feature_name) const = 0;
    virtual bool IsFeatureElementActive(std::string_view feature_name, std::string_view element_name) const = 0;

    virtual void ChangeFeatureState(FeatureState state, std::string_view feature_name) = 0;
    virtual void ChangeFeatureElementsState(bool is_active, std::string_view feature_name,
                                            const std::vector<std::string>& element_names) = 0;
    // Puts every feature into its final state.
    virtual void ApplyFinalState() = 0;
};

// A component that shows the activity of an element. A view hands it the activator when it is opened.
class IActivatableFeatureComponent {
public:
    virtual ~IActivatableFeatureComponent() = default;
    virtual void Initialize(IFeaturesActivator& features_activator) = 0;
    virtual void Clear() = 0;
};

} // namespace game_foundation::features_activator

/*
 * Checks the switchboard that turns elements of features on and off for a player. A config gives
 * each element a start and a final state, a save may bring the player's own states, and Run() puts
 * them into force; until then elements read as inactive and changes are ignored. A change is
 * announced by the feature's name and then by a request to save. The last test follows these
 * announcements into scene components that show, enable or unlock controls.
 */
#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "engine/files/files.h"
#include "engine/scene/world.h"
#include "game/game_foundation/features_activator/components.h"
#include "game/game_foundation/features_activator/features_activator.h"

namespace game_foundation::features_activator {
namespace {

using core::serialize::DataRepository;
using engine::LogChannel;
using testing::ElementsAre;

DataRepository Read(std::string_view json) { return DataRepository(engine::ReadJson(json).SharedEntries()); }

class Features : public testing::Test {
protected:
    // The subscriptions come before Configure(), so an event raised by the configuration itself
    // would be heard as well. A state left out of the config counts as false: Lock is on at the
    // start and off at the end, Count the other way round.
    Features() {
        listeners_ += features_.FeatureChanged.Subscribe([this](const std::string& name) { heard_.push_back(name); });
        listeners_ += features_.MementoChanged.Subscribe([this](auto&) { heard_.push_back("save"); });
        Configure(R"({"features": [{"feature_name": "Hint", "feature_elements": [
            {"feature_element_name": "Lock", "start_state": true},
            {"feature_element_name": "Count", "final_state": true}]}]})");
    }
    void Configure(std::string_view json) {
        FeaturesActivatorDataSettings settings;
        settings.DeSerialize(Read(json));
        features_.Initialize(settings);
    }
    // Empties the list as it returns it, so each check sees only what happened since the one
    // before.
    std::vector<std::string> Heard() { return std::exchange(heard_, {}); }

    // listeners_ is declared last and therefore destroyed first, while heard_, which its callbacks
    // write to, still exists.
    engine::LogCapture log_;
    FeaturesActivator features_;
    std::vector<std::string> heard_;
    engine::Subscriptions listeners_;
};

TEST_F(Features, OpenForAPlayerAndAreSaved) {
    EXPECT_FALSE(features_.IsFeatureElementActive("Hint", "Lock"));
    // Before Run() this has no effect and raises nothing.
    features_.ChangeFeatureState(FeatureState::Final, "Hint");
    EXPECT_THAT(Heard(), ElementsAre());

    features_.Run();
    // A player without a save gets the start states. That asks for a save but names no feature as
    // changed.
    EXPECT_THAT(Heard(), ElementsAre("save"));
    EXPECT_TRUE(features_.IsFeatureElementActive("Hint", "Lock"));
    EXPECT_FALSE(features_.IsFeatureInFinalState("Hint"));

    features_.ChangeFeatureElementsState(true, "Hint", {"Lock", "Count"});
    EXPECT_THAT(Heard(), ElementsAre("Hint", "save"));
    // Both elements are on, so the first call still has to turn Lock off. The second finds nothing
    // to change and stays silent, which leaves one pair of events for two calls.
    features_.ChangeFeatureState(FeatureState::Final, "Hint");
    features_.ChangeFeatureState(FeatureState::Final, "Hint");
    EXPECT_THAT(Heard(), ElementsAre("Hint", "save"));
    EXPECT_TRUE(features_.IsFeatureInFinalState("Hint"));

    features_.ChangeFeatureState(FeatureState::Start, "Hint");
    Heard();
    features_.ApplyFinalState();
    // Both elements differ from their final states, and ApplyFinalState() announces the feature
    // twice, unlike ChangeFeatureState(), which sends one pair for the same change.
    EXPECT_THAT(Heard(), ElementsAre("Hint", "save", "Hint", "save"));
    EXPECT_EQ(engine::WriteJson(features_.GetMemento().GetRawDictionary()),
              R"({"features_user_data":[{"feature_name":"Hint","feature_elements":[)"
              R"({"feature_element_name":"Lock","is_active":false},)"
              R"({"feature_element_name":"Count","is_active":true}]}]})");
    // Asking for a feature that is not configured gives false and, as the next line shows, logs
    // nothing.
    EXPECT_FALSE(features_.IsFeatureInFinalState("Eye"));
    EXPECT_TRUE(log_.Lines().empty());
}

TEST_F(Features, AreSavedAlthoughAListenerFails) {
    features_.Run();
    Heard();
    // This listener throws on every change. The exception must neither leave ChangeFeatureState()
    // nor keep the save from following.
    listeners_ += features_.FeatureChanged.Subscribe([](auto&) { throw engine::StateError("no"); });
    features_.ChangeFeatureState(FeatureState::Final, "Hint");
    EXPECT_THAT(Heard(), ElementsAre("Hint", "save"));
}

TEST_F(Features, AreInactiveUntilThePlayersDataIsRun) {
    features_.SetMemento(Read(R"({"features_user_data": [{"feature_name": "Hint", "feature_elements": [
        {"feature_element_name": "Lock", "is_active": true}]}]})"));
    EXPECT_FALSE(features_.IsFeatureElementActive("Hint", "Lock"));
    // Made before Run(), this change is lost: Lock is still on afterwards, as in the save.
    features_.ChangeFeatureElementsState(false, "Hint", {"Lock"});
    features_.Run();
    EXPECT_TRUE(features_.IsFeatureElementActive("Hint", "Lock"));
}

TEST_F(Features, OpenAlthoughAnElementIsNamedTwice) {
    Configure(R"({"features": [{"feature_name": "Hint", "feature_elements": [
        {"feature_element_name": "Count", "final_state": true}, {"feature_element_name": "Count"}]}]})");
    features_.Run();
    features_.ChangeFeatureState(FeatureState::Final, "Hint");
    // The second "Count" has no final_state. If it were compared too, the feature could never
    // reach its final state, so only the first may count.
    EXPECT_TRUE(features_.IsFeatureInFinalState("Hint") && features_.IsFeatureElementActive("Hint", "Count"));
}

// The saved player knows neither "Count" nor that "Old" is gone.
TEST_F(Features, OpenWithTheSaveOfAnOlderVersion) {
    // The 7 is no feature entry and has to be skipped without spoiling the rest of the save.
    features_.SetMemento(Read(R"({"features_user_data": [7, {"feature_name": "Hint", "feature_elements": [
        {"feature_element_name": "Old", "is_active": true}, {"feature_element_name": "Lock", "is_active": true}]}]})"));
    features_.Run();
    EXPECT_THAT(Heard(), ElementsAre());
    EXPECT_FALSE(features_.IsFeatureInFinalState("Hint"));
    features_.ChangeFeatureState(FeatureState::Final, "Hint");
    EXPECT_THAT(Heard(), ElementsAre("Hint", "save"));
    // The element missing from the save does not keep the feature from its final state, although
    // it stays inactive itself.
    EXPECT_TRUE(features_.IsFeatureInFinalState("Hint"));
    EXPECT_FALSE(features_.IsFeatureElementActive("Hint", "Count"));
    // The log is not cleared during this test, so the 2 covers all the calls above together.
    EXPECT_EQ(log_.Count(LogChannel::Error, "feature element not found: 'Count'!"), 2);
}

TEST_F(Features, TakeTheFirstOfTwoWithOneName) {
    Configure(R"({"features": [
        {"feature_name": "Eye", "feature_elements": [
            {"feature_element_name": "Lock", "start_state": true}, {"feature_element_name": "Lock"}]},
        {"feature_name": "Eye", "feature_elements": [{"feature_element_name": "Count", "start_state": true}]}]})");
    // One error is for the second Lock inside "Eye", the other for the second "Eye". Count stands
    // only in that dropped feature, so it stays inactive despite its start_state.
    EXPECT_EQ(log_.Count(LogChannel::Error, "is there twice"), 2);
    features_.Run();
    EXPECT_TRUE(features_.IsFeatureElementActive("Eye", "Lock"));
    EXPECT_FALSE(features_.IsFeatureElementActive("Eye", "Count"));
}

TEST_F(Features, AreSpelledInTheConfigAsInCode) {
    // Reads the game's real config from the source folder, so renaming a feature there or in
    // ActivatableFeatureNames alone fails here.
    Configure(*engine::files::ReadFile(SOURCE_FOLDER + "/content/configs/features_activator_config.json"));
    using Names = ActivatableFeatureNames;
    for (const std::string_view name :
         {Names::FeatureBoosterHint, Names::FeatureBoosterMagicLamp, Names::FeatureBoosterQuickPick,
          Names::FeatureBoosterCelLCheck, Names::FeatureBoosterMagicEye, Names::StartWindowBooster})
        EXPECT_TRUE(features_.TryGetFeatureData(name)) << name;
}

TEST_F(Features, ShowAndHideControlsOfWindows) {
    features_.Run();
    engine::scene::World world;
    // The type_identity argument only carries the component type, so that T can be deduced. data
    // is taken by value, which keeps the shared dictionaries below unchanged while the names are
    // added. The fields are filled through the component's type description before Initialize() is
    // called.
    const auto add = [&]<class T>(std::type_identity<T>, engine::scene::SceneObject& object, engine::Dictionary data) {
        data["feature_name"] = "Hint";
        data["feature_element_name"] = "Count";
        T& component = object.Add<T>();
        component.GetType().Read(data, &component);
        return static_cast<IActivatableFeatureComponent*>(&component);
    };
    auto& icon = world.New("icon");
    auto& late = world.New("late");
    auto& usable = world.New("usable").Add<engine::ui::Button>();
    auto& enabled = world.New("enabled").Add<engine::ui::Toggle>();
    const engine::Dictionary follows{{"subscribe_on_feature_activator_changed", true}};
    engine::Dictionary whole = follows;
    // With "Enabled" the component switches the whole control on and off; without it, only whether
    // the control can be used.
    whole["activate_type"] = "Enabled";
    const std::vector<IActivatableFeatureComponent*> components{
        add(std::type_identity<ActivatableFeatureComponent>(), icon, follows),
        add(std::type_identity<ActivatableFeatureComponent>(), late, {}),
        add(std::type_identity<ClickableActivatableFeatureComponent>(), usable.GetObject(), follows),
        add(std::type_identity<ClickableActivatableFeatureComponent>(), enabled.GetObject(), whole),
    };
    const auto shown = [&] {
        return std::vector<bool>{icon.IsActive(), late.IsActive(), usable.IsInteractable(), enabled.IsEnabled()};
    };
    for (auto* const component : components) component->Initialize(features_);
    // Initialize() applies the current state at once, and Count is off at the start, so even the
    // component that does not subscribe hides its object.
    EXPECT_THAT(shown(), ElementsAre(false, false, false, false));
    features_.ChangeFeatureState(FeatureState::Final, "Hint");
    // "late" was not told to subscribe, so it keeps the state it got from Initialize().
    EXPECT_THAT(shown(), ElementsAre(true, false, true, true));
    for (auto* const component : components) component->Clear();
    features_.ChangeFeatureState(FeatureState::Start, "Hint");
    // Count is off again, but after Clear() the components no longer follow, and they leave their
    // controls as they were.
    EXPECT_THAT(shown(), ElementsAre(true, false, true, true));
}

} // namespace
} // namespace game_foundation::features_activator

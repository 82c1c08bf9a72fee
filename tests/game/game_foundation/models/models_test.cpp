/*
 * Checks the small models that game code passes around, saves and listens to. The saving tests
 * send a model through a DataRepository and compare its JSON, so a renamed key or a changed number
 * format shows up as a failure. Others cover what happens with duplicate, missing or unreadable
 * keys, where some types log an error, some throw and some answer a default. The rest subscribe to
 * events of locks, dynamic events and animator states, and check how often and in which order
 * listeners are told.
 */
#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "engine/scene/world.h"
#include "game/game_foundation/dynamic_properties/property_changes.h"
#include "game/game_foundation/formatting/large_number.h"
#include "game/game_foundation/models/dynamic_event.h"
#include "game/game_foundation/models/holders.h"
#include "game/game_foundation/models/params.h"
#include "game/game_foundation/models/saved_values.h"
#include "game/game_foundation/models/serializable_dictionary.h"
#include "game/game_foundation/models/simple_state.h"
#include "game/game_foundation/models/state_machine_behaviour.h"

namespace game_foundation::models {
namespace {

using core::serialize::DataRepository;
using testing::ElementsAre;

TEST(Params, KeepTheFirstValueOfAnId) {
    engine::LogCapture log;
    // The second x is logged and dropped, so the value stays 1.
    Params params(ParamsData{{"x", "1"}, {"x", "2"}});
    params.Put("level", 14).Put("name", "Ann");
    params.Update("level", 15);
    // Updating an unknown key logs an error and does not add the key, as the empty TryGet below
    // confirms.
    params.Update("speed", 3);
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "Key x is already exist."), 1);
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "Key speed doesn't exist."), 1);
    // The value was given as text and is converted to a number on reading.
    EXPECT_EQ(params.Get<int>("x"), 1);
    // Get answers 0 for a missing key, which looks like a stored 0. TryGet tells the two apart.
    EXPECT_EQ(params.Get<int>("speed"), 0);
    EXPECT_EQ(params.TryGet<int>("speed"), std::nullopt);
    // The text keeps the order in which the keys were added; sorted by name, x would come last.
    EXPECT_EQ(params.ToString(), "Key: 'x'; Value: '1'\nKey: 'level'; Value: '15'\nKey: 'name'; Value: 'Ann'\n");
}

// The saved data of the model as JSON. It must be the same after it was read.
template <class T>
std::string Saved(const T& model) {
    // The model is nested under a key of an outer repository, so that it is read back the way a
    // field of a larger save would be.
    const T read = DataRepository([&] {
                       DataRepository outer;
                       outer.Put("model", model);
                       return outer;
                   }())
                       .template Get<T>("model");
    const std::string json = engine::WriteJson(DataRepository::Of(model).GetRawDictionary());
    // Comparing the JSON instead of the models means that T needs no equality operator.
    EXPECT_EQ(engine::WriteJson(DataRepository::Of(read).GetRawDictionary()), json);
    return json;
}

TEST(SavedValues, KeepTheirKeys) {
    EXPECT_EQ(Saved(SerializableId{.id = "abc"}), R"({"id":"abc"})");
    EXPECT_EQ(Saved(RectModel{{10, 20, 300, 40}}), R"({"value_position":[10,20],"value_size":[300,40]})");
    EXPECT_EQ(Saved(AssetObjectReferenceModel{.value = bundles::references::AssetObjectReference("f00")}),
              R"({"guid":"f00"})");
    // 425 minutes are 7 hours and 5 minutes. The hour is written without a leading zero, the
    // minutes with one.
    EXPECT_EQ(Saved(TimeDataModel{engine::TimeSpan::Minutes(425)}), R"({"time":"7:05"})");
    TimeDataModel midnight;
    midnight.SetDefaultDateTime();
    EXPECT_EQ(Saved(midnight), R"({"time":")" + TimeDataModel::GetDefaultTime() + R"("})");
    // A model whose time was never set saves a placeholder text, and that text must survive the
    // reading too.
    EXPECT_EQ(Saved(TimeDataModel()), R"({"time":"hh:mm"})");
    using formatting::LargeNumber;
    // Both parts are saved as strings, not as JSON numbers.
    EXPECT_EQ(Saved(LargeNumber()), R"({"value_coefficient":"0","value_magnitude":"0"})");
    EXPECT_EQ(Saved(LargeNumber{1.5, 3}), R"({"value_coefficient":"1.5","value_magnitude":"3"})");

    DataRepository repository;
    repository.Put("value_size", engine::Vector2{3, 4});
    // The key exists but its text is not a number. That throws, unlike the missing keys, which
    // fall back to defaults.
    repository.Put("value_coefficient", "many");
    RectModel rectangle;
    rectangle.DeSerialize(repository);
    // No position was saved, so the rectangle starts at 0, 0 and takes only its size from the
    // data.
    EXPECT_EQ(rectangle.value, (engine::Rectangle{0, 0, 3, 4}));
    EXPECT_THROW(LargeNumber().DeSerialize(repository), engine::FormatError);
    // A whole model that is absent is read as a default one without an error.
    EXPECT_EQ(repository.Get<LargeNumber>("absent"), LargeNumber());
}

// Reads its id but always answers false, to show what the holder does with that answer.
struct Picky {
    std::string id;
    void Serialize(DataRepository& repository) const { repository.Put("id", id); }
    bool DeSerialize(const DataRepository& repository) {
        id = repository.Get("id", "");
        return false;
    }
};

TEST(SerializableModel, HoldsAModelUnderItsSavedKeys) {
    SerializableModel<Picky> asset;
    engine::TypeOf<SerializableModel<Picky>>().Read({{"model", engine::Dictionary{{"id", "spin"}}}}, &asset);
    EXPECT_EQ(asset.Model().id, "spin");
    // The holder answers true although the model inside answered false.
    EXPECT_TRUE(asset.DeSerialize(DataRepository()));
    // Reading empty data replaces the earlier id with the default instead of leaving "spin" in
    // place.
    EXPECT_EQ(asset.Model().id, "");
}

TEST(DynamicPropertyChanges, KeepTheFirstChangeOfASubgroup) {
    engine::LogCapture log;
    dynamic_properties::DynamicPropertyChangedEventArgs changes("Hint", 1, 2);
    // The constructor has already stored a change for Hint, so this one is logged and dropped, and
    // the new value stays 2.
    changes.AddValue("Hint", 2, 3);
    changes.AddValue("Lamp", {}, 1);
    EXPECT_EQ(changes.ChangedValues().size(), 2u);
    EXPECT_EQ(changes.ChangedValues().at("Hint").new_value, engine::Value(2));
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "already contains value for subgroup 'Hint'!"), 1);
}

TEST(SerializableDictionary, AnswersTheFallbackForOtherKeys) {
    SerializableDictionary<std::shared_ptr<int>> pictures;
    pictures.name = "Pictures";
    pictures.values["a"] = std::make_shared<int>(1);
    EXPECT_EQ(*pictures.GetValue("a"), 1);
    // Without a fallback an unknown key throws. Once a fallback is set, the same key answers it.
    EXPECT_THROW(pictures.GetValue("c"), engine::KeyError);
    pictures.fallback_value = std::make_shared<int>(9);
    EXPECT_EQ(*pictures.GetValue("c"), 9);
}

TEST(Holders, LockUntilTheLastOwnerIsRemoved) {
    SynchronizationObject lock;
    int changes = 0;
    const auto listener = lock.Changed.Subscribe([&] { ++changes; });
    engine::scene::World world;
    engine::scene::SceneObject& window = world.New("window");
    lock.AddLock("loading");
    // The same owner locks once however often it asks, so one RemoveLock is enough later on.
    lock.AddLock("loading");
    lock.AddLock(&window);
    lock.RemoveLock("saving");
    // The second lock by "loading" and the removal of an owner that held none change nothing. The
    // two events come from the first lock and from the window.
    EXPECT_EQ(changes, 2);
    lock.RemoveLock("loading");
    EXPECT_TRUE(lock.IsLock());
    // The window never calls RemoveLock. Its lock ends because the object itself is gone.
    window.Destroy();
    EXPECT_FALSE(lock.IsLock());
}

TEST(DynamicEvent, TellsItsListenersBeforeTheBindings) {
    DynamicEvent<int> closed;
    std::vector<std::string> heard;
    const auto binding = closed.ModelChanged.Subscribe([&] { heard.push_back("changed"); });
    const auto listener = closed.Event.Subscribe([&](int prize) { heard.push_back(std::to_string(prize)); });
    closed.Trigger(3);
    // The typed event comes first, so bindings that hear ModelChanged run after the listeners have
    // handled the prize.
    EXPECT_THAT(heard, ElementsAre("3", "changed"));
}

TEST(StateMachineBehaviour, TellsEventsOfAState) {
    using engine::animation::Animator;
    using engine::animation::StateMachine;
    engine::TypeList::Common().Add<CommonStateMachineBehaviour>();
    // One round of the clip takes a second. Since it loops, an event at 0.5 comes due again in
    // each round.
    const auto clip = std::make_shared<engine::animation::Clip>();
    clip->length = 1;
    clip->loops = true;
    const auto machine = std::make_shared<StateMachine>();
    machine->start = "Spin";
    machine->states["Spin"].clips = {clip};
    const auto behaviour = std::make_shared<CommonStateMachineBehaviour>();
    engine::TypeOf<CommonStateMachineBehaviour>().Read(*engine::ReadJson(R"({"state_id": "spin", "custom_events": [
            {"time": 0.5, "message": "often", "loop": true}, {"time": 0.5, "message": "once"}]})")
                                                            .If<engine::Dictionary>(),
                                                       behaviour.get());
    machine->states["Spin"].behaviours = {behaviour};

    engine::scene::World world;
    auto& animator = world.New("wheel").Add<Animator>();
    animator.machine = machine;
    std::vector<std::string> heard;
    const auto listener = animator.FindBehaviour<CommonStateMachineBehaviour>()->Changed.Subscribe(
        [&](const StateMachineBehaviourDataModel& data) {
            // Updates are left out so that the list holds just the entry and the custom events.
            if (data.event_type != StateMachineBehaviourEventType::StateUpdate)
                heard.push_back(data.state_id + " " + engine::ToText(data.event_type) + " " + data.message);
        });
    // No exit waits for this trigger, so the wheel stays in Spin and no exit event is heard.
    animator.SetTrigger("wake");
    // 12 steps of 0.25 make 3 seconds. The looping event is heard at 0.5, 1.5 and 2.5, the other
    // one in the first round alone.
    for (int i = 0; i < 12; ++i) world.Step(0.25f);
    // The id comes from the data read above and not from the state's name, hence the small letter.
    // The entry has no message, which leaves the space at its end.
    EXPECT_THAT(heard, ElementsAre("spin StateEnter ", "spin CustomEvent often", "spin CustomEvent once",
                                   "spin CustomEvent often", "spin CustomEvent often"));
}

} // namespace
} // namespace game_foundation::models

/*
 * Turns clicks, object events, template calls, animation events and passing time into sounds. The
 * components choose a sound from their own lists and hand it to one helper, which passes it to the
 * sound manager if there is one. Random choices share a single generator.
 */
#include "game/sound/components/sounding.h"

#include "engine/ui/control.h"
#include "game/game_foundation/helpers/animations.h"
#include "game/game_foundation/random/random.h"
#include "game/sound/sound_manager.h"

namespace sound {

using game_foundation::helpers::AnimationEventData;
using game_foundation::helpers::AnimationEventListener;

static game_foundation::random::IRandomProvider& Chance() {
    static game_foundation::random::RandomProvider chance;
    return chance;
}

static void Play(const SoundModel& sound) {
    if (SoundManager::instance) SoundManager::instance->Play(sound);
}

// A missing neighbour shows up only when it is looked for: a button in Awake, a listener in
// OnEnable, a toggle at the first primary click.
template <class T>
static T& Neighbour(const engine::scene::Component& component) {
    T* const found = component.GetObject().Get<T>();
    if (!found) throw engine::NullError(component.GetObject().name + " has no " + engine::NameOf(typeid(T)));
    return *found;
}

void SoundUiButtonClickComponent::Awake() {
    clicks_ = Neighbour<engine::ui::Button>(*this).onClick.Subscribe([self = engine::Ref(*this)] {
        if (self && !self->sounds.empty()) Play(Chance().GetRandomItem(self->sounds));
    });
}

void SoundUiToggleClickComponent::OnPointerClick(const engine::ui::PointerEvent& event) {
    if (event.button == engine::ui::PointerButton::Primary && Neighbour<engine::ui::Toggle>(*this).CanInteract())
        Play(sound);
}

// Every entry for the event is played, so two entries for OnEnable both sound.
void SoundObjectEventComponent::PlayAll(ObjectEventType event) const {
    for (const ObjectSound& sound : sounds)
        if (sound.event == event) Play(sound);
}

void SoundCallbackEventComponent::PlaySound(const std::string& id) {
    for (const auto& sound : sounds)
        if (sound.id == id) Play(sound);
}

void SoundAnimationEventComponent::OnEnable() {
    // The handler holds a plain `this`, so the subscription must not outlast the component;
    // OnDisable drops it.
    listening_ =
        Neighbour<AnimationEventListener>(*this).EventRaised.Subscribe([this](const AnimationEventData& raised) {
            for (const auto& [event, sounds] : events) {
                if (event != raised.text || sounds.empty()) continue;
                // An `is_empty` entry takes part in the draw, which makes silence one of the
                // outcomes.
                if (const SoundData chosen = Chance().GetRandomItem(sounds); !chosen.is_empty) Play(chosen);
            }
        });
}

void BackgroundMusicComponent::Start() {
    // Played just once from here; repeating is up to the model's own `loop` and `channel`.
    Play(main_sound);
    until_next_ = Chance().GetRange(min_random_time, max_random_time);
}

void BackgroundMusicComponent::Update(float seconds) {
    elapsed_ += seconds;
    if (elapsed_ < until_next_ || random_sounds.empty() || !SoundManager::instance) return;
    // Reset before the clip is checked: if it isn't loaded, the old pause runs again in full, and
    // then a new sound is drawn.
    elapsed_ = 0;
    const SoundModel chosen = Chance().GetRandomItem(random_sounds);
    const auto [state, length] = SoundManager::instance->GetInfo(chosen.clip);
    if (state != LoadingState::Loaded) return;
    Play(chosen);
    // The length is added so that the pause counts from the end of the sound: a clip of 2 seconds
    // and a pause of 3 make 5.
    until_next_ = Chance().GetRange(min_random_time, max_random_time) + length;
}

} // namespace sound

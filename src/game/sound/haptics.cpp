/*
 * Passes haptic requests on to the device while the switch is on, and carries the switch into and
 * out of a memento.
 */
#include "game/sound/haptics.h"

#include "engine/base/first_with.h"

namespace sound {

using core::serialize::IDataRepository;

const HapticDescriptionModel* HapticDataProvider::GetHapticDescriptionModel(GameHapticTypes type) const {
    return engine::FirstWith(descriptions, &HapticDescriptionModel::type, type);
}

void HapticModuleFacade::SetEnabledState(bool is_enabled) {
    // The exchange stores the new value and yields the old one, so setting true twice raises the
    // event once.
    if (std::exchange(is_enabled_, is_enabled) != is_enabled) MementoChanged.Raise(*this);
}

void HapticModuleFacade::PlayHaptic(GameHapticTypes type) {
    // A type without a description arrives at the device as null.
    if (is_enabled_) device_.Play(data_.GetHapticDescriptionModel(type));
}

IDataRepository HapticModuleFacade::GetMemento() {
    IDataRepository memento;
    memento.Put("Enabled", is_enabled_);
    return memento;
}

// Without the key haptics stay off. No event is raised, since a restored value is no change to
// save.
void HapticModuleFacade::SetMemento(const IDataRepository& memento) { is_enabled_ = memento.Get("Enabled", false); }

} // namespace sound

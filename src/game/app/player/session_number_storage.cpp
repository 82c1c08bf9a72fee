/*
 * Counts sessions without losing one that is reported before the profile is there.
 * IncSessionNumber collects in held_back_, and CatchUp adds this to the saved number while the
 * storage runs.
 */
#include "game/app/player/session_number_storage.h"

#include "engine/base/numbers.h"

namespace app::sessions {

using core::serialize::IDataRepository;

void SessionNumberStorage::IncSessionNumber() {
    ++held_back_;
    if (is_running_) CatchUp();
}

IDataRepository SessionNumberStorage::GetMemento() {
    IDataRepository memento;
    memento.Put("session_number", number_);
    return memento;
}

void SessionNumberStorage::SetMemento(const IDataRepository& memento) { number_ = memento.Get("session_number", 0); }

void SessionNumberStorage::Run() {
    is_running_ = true;
    CatchUp();
}

void SessionNumberStorage::CatchUp() {
    // Emptied at once, so that no session is added twice: 7 saved and 1 held back give 8, and the
    // next call adds 0.
    const int added = std::exchange(held_back_, 0);
    number_ = engine::SaturatedSum(number_, added);
    // The library modules began before the profile was loaded, and were told 0.
    if (const auto modules = registry_.GetModule())
        modules->GetObserver().SetParameter(core::modules::keys::session_number, number_);
    if (added > 0) MementoChanged.Raise(*this);
}

} // namespace app::sessions

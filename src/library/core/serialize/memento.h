// What the save manager and the features with persistent data know of each other.
#pragma once

#include "engine/base/event.h"
#include "library/core/serialize/data_repository.h"

namespace core::serialize {

// A feature whose data belongs to the player's profile.
class IMementoController {
public:
    virtual ~IMementoController() = default;

    // The key of its data in the profile, such as "Wallet". It never changes.
    virtual std::string MementoName() const = 0;
    // Raised by the feature, with itself, whenever its data changed and should be written. Loading is no change.
    engine::Event<IMementoController&> MementoChanged;
    // The data as it is now, in a fresh repository at every call.
    virtual IDataRepository GetMemento() = 0;
    // Loads the data. A repository without the feature's keys belongs to a new player.
    virtual void SetMemento(const IDataRepository& memento) = 0;
    // Between `Run` and `Stop` the feature works with the data that was set.
    virtual void Run() = 0;
    virtual void Stop() = 0;
};

// The whole profile: one nested repository for each memento name.
class IRepositoryProvider {
public:
    virtual ~IRepositoryProvider() = default;
    virtual IDataRepository Load() = 0;
    virtual void Save(const IDataRepository& repository) = 0;
};

} // namespace core::serialize

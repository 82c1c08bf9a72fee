/*
 * Declares the session counter, whose number is kept in the profile. Increments are accepted at
 * any time but reach the number only between Run and Stop.
 */
#pragma once

#include "game/app/api/library_modules.h"
#include "game/app/api/sessions.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/core/serialize/memento.h"

namespace app::sessions {

class SessionNumberStorage final : public ISessionNumberStorage, public core::serialize::IMementoController {
public:
    explicit SessionNumberStorage(library_modules::IMasterModuleController& registry) : registry_(registry) {}

    int SessionNumber() const override { return number_; }
    void IncSessionNumber() override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::SessionNumberStorageSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override;
    void Stop() override { is_running_ = false; }

private:
    void CatchUp();

    library_modules::IMasterModuleController& registry_;
    // The two are apart because SetMemento overwrites number_. An increment made before loading
    // survives in held_back_, which is not saved itself.
    int number_ = 0, held_back_ = 0;
    bool is_running_ = false;
};

} // namespace app::sessions

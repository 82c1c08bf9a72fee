/*
 * Declares the saved record of a tutorial and the facade that answers for it. The facade is also a
 * memento controller, so the same list serves the game's questions and the save.
 */
#pragma once

#include "game/game_foundation/saving/save_utils.h"
#include "game/tutorial/api/simple_tutorials.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"

namespace tutorial::simple {

struct TutorialUserDataModel : core::serialize::SavedRecord<TutorialUserDataModel> {
    std::string id;
    bool is_passed = false;

    // These strings are the names in the save. Renaming one would cut off the values stored under
    // the old name.
    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("isPassed", model.is_passed);
    }
};

class TutorialsFacade final : public ITutorialsFacade, public core::serialize::IMementoController {
public:
    bool IsTutorialPassed(std::string_view id) const override;
    void SetTutorialPassed(std::string_view id) override;
    void ResetTutorial(std::string_view id) override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::TutorialsFacadeSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    // Nothing to start or stop: the state changes only within calls.
    void Run() override {}
    void Stop() override {}

private:
    // In the order in which they were passed.
    std::vector<TutorialUserDataModel> tutorials_;
};

} // namespace tutorial::simple

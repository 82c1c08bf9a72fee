/*
 * Keeps a flag that tells whether the notice has been shown, and can write it to a memento and
 * read it back. Asking whether to show the notice always answers yes and clears the flag, so
 * MarkIsShown has to come after the question.
 */
#pragma once

#include "game/app/api/coming_soon.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/core/serialize/memento.h"

namespace app::coming_soon {

// The manager could be saved like other features, but is not among those that the profile keeps.
class ComingSoonManager final : public IComingSoonManager, public core::serialize::IMementoController {
public:
    bool IsNeedShowComingSoon() override {
        is_shown_ = false;
        return true;
    }
    void MarkIsShown() override {
        is_shown_ = true;
        MementoChanged.Raise(*this);
    }

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::ComingSoonSaveKey; }
    core::serialize::IDataRepository GetMemento() override {
        core::serialize::IDataRepository memento;
        memento.Put("already_shown", is_shown_);
        memento.Put("collection_count_when_shown", 0);
        return memento;
    }
    void SetMemento(const core::serialize::IDataRepository& memento) override {
        // A memento without the key counts as not yet shown.
        is_shown_ = memento.Get("already_shown", false);
    }
    void Run() override {}
    void Stop() override {}

private:
    bool is_shown_ = false;
};

} // namespace app::coming_soon

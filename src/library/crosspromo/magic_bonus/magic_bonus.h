// A reward that the player earns in one of the maker's games and spends in another.
//
//     co_await bonus.Update();
//     bonus.IncreaseScore(10);
//     if (bonus.Reward().RewardCanBeSpentInThisProject() && co_await bonus.Reward().UseMagicBonus()) ...
#pragma once

#include "library/crosspromo/magic_bonus/logic.h"
#include "library/crosspromo/magic_bonus/projects.h"

namespace cross_promo::magic_bonus {

class MagicBonus {
public:
    MagicBonus(const Config& config, core::io::IDataStorage& storage, IRlvManager& client, IProjectOpener& opener,
               Logger logger);

    // Loads the sponsors, the score and the balance. That also happens by itself when the player comes back from a game
    // that the opener has opened.
    engine::Task<MagicBonus*> Update();
    engine::Event<MagicBonus&> Updated;
    // The state of the sponsors and the score together. That of the balance is `Reward().State()`.
    cross_promo::State State() const { return MergeStates(projects_.State(), logic_.State()); }

    void IncreaseScore(int delta) { logic_.IncreaseScore(delta); }
    int Score() const { return logic_.Score(); }
    MagicBonusRewardController& Reward() { return logic_.Reward(); }
    engine::Task<ProjectsListProvider::List> GetProjects() { return projects_.GetOrLoadProjects(); }

    // From now on the bonus ignores all events.
    void Dispose();

private:
    engine::Task<MagicBonus*> LoadAll();
    void OnFocusChanged(bool has_focus);

    const Logger logger_;
    MagicBonusLogic logic_;
    ProjectsListProvider projects_;
    engine::Task<MagicBonus*> update_{this};
    bool reloads_on_focus_ = false;
    engine::Subscriptions subscriptions_;
};

// Calls `dispose` once a second after the application has ended. For programs whose objects live on after that, such as
// an editor that plays the game.
class DisposeAfterEditorStopPlaying {
public:
    explicit DisposeAfterEditorStopPlaying(std::function<void()> dispose);
    void Dispose() { watch_ = {}; }

private:
    engine::Routine watch_;
};

} // namespace cross_promo::magic_bonus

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
    // Of the sponsors and the score; the balance has its own.
    cross_promo::State State() const { return MergeStates(projects_.State(), logic_.State()); }

    void IncreaseScore(int delta) { logic_.IncreaseScore(delta); }
    int Score() const { return logic_.Score(); }
    MagicBonusRewardController& Reward() { return logic_.Reward(); }
    engine::Task<ProjectsListProvider::List> GetProjects() { return projects_.GetOrLoadProjects(); }

    // It reacts to nothing any more.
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

// For a game whose objects outlive its playing: calls back once a second from the application's end on.
class DisposeAfterEditorStopPlaying {
public:
    explicit DisposeAfterEditorStopPlaying(std::function<void()> dispose);
    void Dispose() { watch_ = {}; }

private:
    engine::Routine watch_;
};

} // namespace cross_promo::magic_bonus

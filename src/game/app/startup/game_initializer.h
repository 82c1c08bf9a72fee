#pragma once

#include "engine/scene/world.h"
#include "game/app/api/startup.h"

namespace app::startup {

// Runs the entries on the application's queue, and logs what each has cost.
class GameInitializer final : public IGameInitializer {
public:
    GameInitializer(engine::Container& services, game_foundation::commands::IGlobalCommandsExecutor& executor,
                    engine::scene::World& world)
        : services_(services), executor_(executor), world_(world) {}

    void Initialize() override;
    void Start() override;
    bool IsFinished() const override { return is_finished_; }

    // What the entry `ShowStartWindow` does.
    void AnnounceStartWindow();

private:
    using Provider = game_foundation::commands::ICommandProvider;
    // The steady clock, as the frame's time stands still while entries run within one frame.
    using Time = std::chrono::steady_clock;

    void HearStarted(const Provider& provider);
    void HearCompleted(const Provider& provider);
    void HearFailed(const Provider& provider);
    engine::Routine TryAgain();
    void HearAllCompleted();
    static double SecondsSince(Time::time_point start);

    engine::Container& services_;
    game_foundation::commands::IGlobalCommandsExecutor& executor_;
    engine::scene::World& world_;
    engine::Subscriptions queue_;
    engine::Routine another_try_;
    int completed_count_ = 0, all_count_ = 0;
    Time::time_point entry_started_, all_started_;
    bool is_running_ = false, is_finished_ = false;
};

} // namespace app::startup

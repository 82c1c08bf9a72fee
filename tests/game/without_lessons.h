// A player who needs no lessons, for the tests and benchmarks of everything else. Every `PlayedGame` has one.
#pragma once

#include "engine/application/application.h"
#include "game/app/api/startup.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/game_foundation/features_activator/features.h"

// Between assembling and launching.
inline void WithoutLessons(engine::application::Application& application) {
    using namespace game_foundation::custom_events;
    using namespace game_foundation::features_activator;
    // The first level would open the puzzle screen's buttons by a lesson.
    struct Expert {
        engine::Subscription levels;
    };
    const auto open_hud = [](Expert& expert, ICustomEventsManager& bus, IFeaturesActivator& features) {
        expert.levels = bus.CustomEvent.Subscribe([&features](const CustomEventData& event, auto&) {
            if (event.event_type == CustomEventTriggerType::SudokuGameStarted)
                features.ChangeFeatureState(FeatureState::Final, "GameWindowHud");
        });
    };
    application.services.Add<Expert>();
    app::startup::AddEntry(application.services, app::startup::Entry::TutorialInitialize, open_hud);
}

// The start of the game: its entries, one after another, behind the loading screen. The order is written here; what an
// entry does is said in the door of the room that it starts, by a function of services:
//
//     static void StartOffers(IServerConfigsManager& configs, IOffersFacade& offers) { ... }
//     app::startup::AddEntry(services, Entry::InitializeOffers, StartOffers);
//
// Its services are made when its turn comes. One that has to wait answers with a `Task<>`. One that throws, at once or
// later, has failed: the player is offered another try, which calls the function again.
#pragma once

#include "engine/base/enumeration.h"
#include "game/app/api/with_services.h"
#include "game/game_foundation/commands/commands.h"

namespace app::startup {

NAMED_ENUM(Entry, std::int32_t, InitializeProjectSettings = 1, IncSessionNumber, CocosMigrationInit,
           MasterModuleFacadeInitialize, ServerConfigsInit, AnalyticsInit, FirebaseCrashlyticsImplInit,
           CloudDiagnosticInit, NavigationSystemInit, BundlesModuleInitialize, PoolManagerInitialization,
           SoundManagerInit, VisualQualityModuleInit, RenderStart, InitializeTouches, UiSystemInitialization,
           ForceUpdateModuleInit, DeepLinksInitialization, ShowStartWindow, DynamicPropertiesInit,
           InitializeSpecificEventsManager, BoostersUnlockModuleInit, FeaturesActivatorInit, SaveManagerInit,
           StartAbTests, GraphInitialize, TutorialInitialize, BoosterModuleInit, UserProfileInit, BundlePacksLoading,
           TimeModuleInit, InitializeUserPresentation, DebugMenuStart, AdInit, PersonalDataConsentInit,
           AppReviewModuleInit, MobileNotificationsInit, CheckFpsInit, StoreInit, InitializeOffers,
           DailyLoginModuleInit, DailyBonusIngameEventInit, GameLevelsModuleInit, CampaignGameModeInit,
           SagaMapModuleInitialize, SudokuModuleInitialize, InitializeStartFlow, MigrationCompleted,
           AuthorizationModuleInit, InitializeFacebook, InitializeIdfa, SocialFeaturesInit, DailySpinInit,
           LadderedOfferInit, OneTimeRewardModuleInit, DailySudokuInit, StatisticsModuleInit, SupportCenterInit,
           SendPtId, ChooseProgressInit, CrossPromoInit, EnableLagsDetectorInit)

using InitializeCommand = game_foundation::commands::Command;
using MakeCommand = std::function<std::shared_ptr<InitializeCommand>(engine::Container&)>;

// Registering an entry again replaces what it did before.
void AddEntryCommand(engine::Container& services, Entry entry, MakeCommand make);
void AddEntryTask(engine::Container& services, Entry entry, std::function<engine::Task<>(engine::Container&)> run);

template <class Function>
void AddEntry(engine::Container& services, Entry entry, Function function) {
    AddEntryTask(services, entry, [function = std::function(std::move(function))](engine::Container& services) {
        return TaskWithServices(services, function);
    });
}

// For an entry that goes on after it has completed: a command, made anew from services for every try.
template <std::derived_from<InitializeCommand> Command>
void AddEntry(engine::Container& services, Entry entry) {
    AddEntryCommand(services, entry, engine::Container::Make<Command>);
}

class IGameInitializer {
public:
    virtual ~IGameInitializer() = default;

    // Queues the entries. Once.
    virtual void Initialize() = 0;
    // Begins, or goes on with the entry that failed. Nothing happens while the queue runs.
    virtual void Start() = 0;
    virtual bool IsFinished() const = 0;

    // Windows can be shown from now on. The player's profile is not loaded yet.
    engine::Event<> ReadyToShowStartWindow;
    // The share of the entries that are done, from 0 to 1.
    engine::Event<float> ProgressUpdated;
    // The queue stands still until the next `Start`.
    engine::Event<> Error;
    engine::Event<> InitializationFinished;
};

} // namespace app::startup

#include "game/not_yet/entries.h"

#include "game/app/api/logger.h"
#include "game/app/api/startup.h"

namespace not_yet {

using app::startup::AddEntry;
using app::startup::Entry;

// Who builds one takes it out of this list, and adds it in the door of his room.
constexpr Entry not_built[]{
    // tutorial
    Entry::GraphInitialize,
    Entry::TutorialInitialize,
    // daily features
    Entry::MobileNotificationsInit,
    Entry::DailyLoginModuleInit,
    Entry::DailyBonusIngameEventInit,
    Entry::DailySpinInit,
    Entry::DailySudokuInit,
    // advertisements and consent
    Entry::AdInit,
    Entry::SupportCenterInit,
    // accounts and friends
    Entry::InitializeUserPresentation,
    Entry::AuthorizationModuleInit,
    Entry::SocialFeaturesInit,
    Entry::StatisticsModuleInit,
    // other games
    Entry::CrossPromoInit,
};

void AddEntries(engine::Container& services) {
    for (const Entry entry : not_built)
        AddEntry(services, entry,
                 [entry] { app::logger::ProjectLogger::Log(engine::ToText(entry) + " is not available yet."); });
}

} // namespace not_yet

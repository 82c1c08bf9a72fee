/*
 * Turns the predefined event types and their argument objects into the plain names and
 * dictionaries that the general `LogEvent` overloads take. A table lists which arguments belong to
 * each type. The extractor asks the argument object for each of these by name, drops the absent
 * ones, and stores the rest under the names that are sent. Types without an entry in the table are
 * logged without parameters.
 */
#include "library/analytics_clients/ulvo/events/standard_events.h"

#include "engine/base/text.h"

namespace ulvo {
namespace {

using enum UMDDefaultEventTypes;

// One row of the table: event types that share the same arguments.
struct ArgumentSet {
    std::vector<UMDDefaultEventTypes> events;
    // The arguments' names, separated by blanks.
    std::string_view names;
};

std::vector<std::string_view> ArgumentsOf(UMDDefaultEventTypes type) {
    // The names serve twice: they are passed to `Argument`, which has to recognize the exact
    // spelling, and they are converted into the parameter names that are sent. Renaming one
    // changes both.
    static const ArgumentSet sets[]{
        {{AppClosedEvent, AppPausedEvent, AppResumedEvent}, "ScreenName LevelNumber"},
        {{AppLaunchedEvent, DeepLinkOpenedEvent, NotificationOpenedEvent}, "Source"},
        {{AppLoadedEvent}, "Duration"},
        {{AppUpdatedEvent}, "PreviousVersion"},
        {{AchievementUnlockedEvent, QuestStartedEvent, QuestCompletedEvent}, "Name LevelNumber"},
        {{AdClickedEvent, AdFailedEvent, AdShownEvent}, "AdType Placement Network"},
        {{BoostBoughtEvent, BoostReceivedEvent, BoostUsedEvent}, "BoostType Amount LevelNumber"},
        {{ButtonPressedEvent}, "Name ScreenName"},
        {{CurrencyEarnedEvent, CurrencySpentEvent}, "Currency Amount Reason NumberOfHardCurrency"},
        {{DailyRewardEvent}, "Day Rewards"},
        {{FriendInvitedEvent, GiftReceivedEvent, GiftSentEvent, SharedEvent}, "Network Amount"},
        {{SocialLoginEvent, SocialLogoutEvent}, "Network"},
        {{HardPurchaseEvent, PurchaseRestoredEvent, SubscriptionStartedEvent}, "Sku TransactionID Price Currency"},
        {{PurchaseCanceledEvent, PurchaseFailedEvent, SubscriptionEndedEvent}, "Sku Reason"},
        {{SoftPurchaseEvent}, "Sku Price Currency NumberOfHardCurrency"},
        {{LevelStartedEvent, LevelContinuedEvent}, "LevelNumber Attempt Boosts"},
        {{LevelAbandonedEvent, LevelFailedEvent, LevelWonEvent}, "LevelNumber Attempt Duration Score Boosts"},
        {{LivesEndedEvent, SupportContactedEvent}, "LevelNumber"},
        {{OfferAcceptedEvent, OfferDeclinedEvent, OfferShownEvent}, "OfferID Sku"},
        {{ProfileChangedEvent, SettingChangedEvent}, "Name Value"},
        {{RatingGivenEvent}, "Stars"},
        {{ScreenClosedEvent, ScreenOpenedEvent, StoreClosedEvent, StoreOpenedEvent}, "ScreenName Source"},
        {{SessionEnd}, "Duration Reason"},
        {{SessionTickEvent}, "Gender Age Cutoff LevelNumber"},
        {{TutorialCompletedEvent, TutorialStepEvent}, "Name Step"},
    };
    // The first row that contains the type wins, so a type should stand in one row only. The
    // returned views point into string literals and stay valid.
    for (const ArgumentSet& set : sets)
        if (std::ranges::count(set.events, type)) return engine::Split(set.names, ' ');
    return {};
}

// Turns "TransactionID" into "transaction_id".
std::string SnakeCase(std::string_view name) {
    std::string text;
    for (std::size_t i = 0; i < name.size(); ++i) {
        if (i > 0 && std::isupper(name[i]) && !std::isupper(name[i - 1])) text += '_';
        text += name[i];
    }
    return engine::Lowered(text);
}

std::string NameOf(UMDDefaultEventTypes type, const char* parameter = "eventType") {
    // `NotSet` has no name to log. The exception carries the name of the caller's parameter, which
    // is why the overload for whole events passes its own.
    if (type == NotSet) throw engine::ArgumentError(parameter);
    return engine::ToText(type);
}

} // namespace

std::string WireText(UMDCutoff cutoff) {
    // Cuts the word "Cutoff" out of the enumerator's name, wherever it stands, and puts the rest
    // in lower case.
    return engine::Lowered(engine::Replaced(engine::ToText(cutoff), "Cutoff", ""));
}

std::string WireText(UMDBoostType boost) { return boost == UMDBoostType::None ? "" : SnakeCase(engine::ToText(boost)); }

engine::Value UMDSessionEndEvent::Argument(std::string_view name) const {
    if (name == "Duration") return duration;
    if (name == "Reason") return WireText(reason);
    // A null value tells the extractor that there is no such argument.
    return {};
}

engine::Dictionary UMDEventParametersExtractorService::ExtractParameters(UMDDefaultEventTypes type,
                                                                         const IUMDBaseEventArgs& arguments) {
    engine::Dictionary parameters;
    try {
        for (const std::string_view name : ArgumentsOf(type)) {
            engine::Value value = arguments.Argument(name);
            // Only null and empty lists are left out. Zero, false and an empty text are real
            // values and are sent.
            if (value.IsNull() || (value.IsList() && value.Items().empty())) continue;
            // "Sku" is the one exception to the naming rule: it is sent as "SKU", where
            // `SnakeCase` would give "sku".
            parameters.Append(name == "Sku" ? "SKU" : SnakeCase(name), std::move(value));
        }
    } catch (const std::exception&) {
        // The event is sent with the arguments that were read before the exception.
    }
    return parameters;
}

// These overloads translate the type and leave the logging itself to the overloads that take a
// name. `NotSet` makes them throw `ArgumentError`, and nothing is logged.
void IUMD::LogEvent(UMDDefaultEventTypes type, UMDEventType kind) { LogEvent(NameOf(type), kind); }

void IUMD::LogEvent(UMDDefaultEventTypes type, Parameters parameters, UMDEventType kind) {
    LogEvent(NameOf(type), std::move(parameters), kind);
}

void IUMD::LogEvent(UMDDefaultEventTypes type, const IUMDBaseEventArgs& arguments, UMDEventType kind) {
    LogEvent(NameOf(type), UMDEventParametersExtractorService::ExtractParameters(type, arguments), kind);
}

void IUMD::LogEvent(const IUMDBaseEvent& event, UMDEventType kind) {
    LogEvent(NameOf(event.EventType(), "mdEvent"), UMDEventParametersExtractorService::ExtractParameters(event), kind);
}

} // namespace ulvo

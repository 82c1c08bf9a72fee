// The events that all of the maker's games have in common, each with a fixed set of arguments.
//
//     client.LogEvent(UMDSessionEndEvent(12.5, UMDSessionTimeoutReason::Timeout));
#pragma once

#include "library/analytics_clients/ulvo/ulvo_client.h"

namespace ulvo {

NAMED_ENUM(UMDDefaultEventTypes, std::int32_t, NotSet, AppClosedEvent, AppLaunchedEvent, AppLoadedEvent, AppPausedEvent,
           AppResumedEvent, AppUpdatedEvent, AchievementUnlockedEvent, AdClickedEvent, AdFailedEvent, AdShownEvent,
           BoostBoughtEvent, BoostReceivedEvent, BoostUsedEvent, ButtonPressedEvent, CurrencyEarnedEvent,
           CurrencySpentEvent, DailyRewardEvent, DeepLinkOpenedEvent, FriendInvitedEvent, GiftReceivedEvent,
           GiftSentEvent, HardPurchaseEvent, LevelAbandonedEvent, LevelContinuedEvent, LevelFailedEvent,
           LevelStartedEvent, LevelWonEvent, LivesEndedEvent, NotificationOpenedEvent, OfferAcceptedEvent,
           OfferDeclinedEvent, OfferShownEvent, ProfileChangedEvent, PurchaseCanceledEvent, PurchaseFailedEvent,
           PurchaseRestoredEvent, QuestCompletedEvent, QuestStartedEvent, RatingGivenEvent, ScreenClosedEvent,
           ScreenOpenedEvent, SettingChangedEvent, SharedEvent, SocialLoginEvent, SocialLogoutEvent, SoftPurchaseEvent,
           StoreClosedEvent, StoreOpenedEvent, SessionEnd, SessionStart, SessionTickEvent, SubscriptionEndedEvent,
           SubscriptionStartedEvent, SupportContactedEvent, TutorialCompletedEvent, TutorialStepEvent)

// --- enumerations among the arguments, and what the collector calls their values ---

NAMED_ENUM(UMDSessionTimeoutReason, std::int32_t, Timeout, UnexpectedAppExit)
NAMED_ENUM(UMDCutoff, std::int32_t, Cutoff30Sec, Cutoff1Min, Cutoff3Min, Cutoff10Min, Cutoff30Min)
NAMED_ENUM(UMDBoostType, std::int32_t, None, Anchor, Arrow, Balloon, Beam, Bell, Bomb, Boomerang, Bridge, Broom, Brush,
           Bubble, Bucket, Candle, Cannon, CellCheck, Clover, ColourBomb, ColumnBlast, Comet, Compass, CrossBlast,
           Crown, Dice, DoubleCoins, DoubleScore, Drill, Dynamite, Eraser, ExtraLife, ExtraMoves, ExtraSlot, ExtraTime,
           Fan, Feather, Firefly, Firework, Freeze, Glove, Hammer, Hint, Hook, Hourglass, Joker, Key, Kite, Ladder,
           Lantern, Lasso, Lightning, MagicEye, MagicLamp, Magnet, Magnifier, Meteor, Mirror, Net, Pickaxe, Pinwheel,
           Potion, QuickPick, Rainbow, Rake, Reveal, Rocket, Rope, RowBlast, Scissors, Shield, Shovel, Shuffle, Skip,
           Slingshot, Snowflake, Spring, Swap, Torch, Tornado, Undo, Wand, WateringCan, Whistle)

std::string WireText(UMDCutoff cutoff);
std::string WireText(UMDBoostType boost);
template <engine::NamedEnum T>
std::string WireText(T value) {
    return engine::ToText(value);
}
template <engine::NamedEnum T>
engine::List WireText(const std::vector<T>& values) {
    engine::List texts;
    for (const T value : values) texts.emplace_back(WireText(value));
    return texts;
}

// --- events ---

class IUMDBaseEventArgs {
public:
    virtual ~IUMDBaseEventArgs() = default;
    // An argument by its name in the event's set, such as "LevelNumber". Null when there is no such argument.
    // Enumerations are given as their `WireText`.
    virtual engine::Value Argument(std::string_view name) const = 0;
};

class IUMDBaseEvent : public IUMDBaseEventArgs {
public:
    virtual UMDDefaultEventTypes EventType() const = 0;
};

class UMDSessionStartEvent final : public IUMDBaseEvent {
public:
    UMDDefaultEventTypes EventType() const override { return UMDDefaultEventTypes::SessionStart; }
    engine::Value Argument(std::string_view) const override { return {}; }
};

class UMDSessionEndEvent final : public IUMDBaseEvent {
public:
    UMDSessionEndEvent(double seconds, UMDSessionTimeoutReason reason) : duration(seconds), reason(reason) {}
    UMDDefaultEventTypes EventType() const override { return UMDDefaultEventTypes::SessionEnd; }
    engine::Value Argument(std::string_view name) const override;

    double duration;
    UMDSessionTimeoutReason reason;
};

struct UMDEventParametersExtractorService {
    // The event's arguments in the order of its set, under the collector's names. Null values and empty lists are left
    // out. When an argument throws, the rest is left out too.
    static engine::Dictionary ExtractParameters(UMDDefaultEventTypes type, const IUMDBaseEventArgs& arguments);
    static engine::Dictionary ExtractParameters(const IUMDBaseEvent& event) {
        return ExtractParameters(event.EventType(), event);
    }
};

} // namespace ulvo

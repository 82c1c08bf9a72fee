// The life of one offer: begun by its conditions, ended by time, purchases or another condition, and begun again.
#pragma once

#include "game/economy/api/offers.h"
#include "game/economy/offers/user_data.h"
#include "game/game_foundation/timers/timer_controllers.h"
#include "game/sudoku/api/campaign.h"

namespace economy::offers {

struct OfferServices {
    game_foundation::expressions::IExpressionsEvaluator& evaluator;
    game_foundation::clock::ITimeProvider& clock;
    game_foundation::engine_events::IEngineEventRaiser& ticks;
    sudoku::campaign::ICampaignGameModeFacade& campaign;
};

// The timer is the only state of an offer that is not in the saved data.
class OfferController {
public:
    OfferController(OfferModel model, OffersUserDataModel& user_data, const OfferServices& services)
        : model_(std::move(model)),
          user_data_(user_data),
          services_(services),
          timer_(services.ticks, services.clock) {}

    engine::Event<const OfferEventArgs&> OfferActivated, OfferPurchased;
    engine::Event<const OfferDeactivatedEventArgs&> OfferDeactivated;
    // Raised when the main menu is to present the offer again.
    engine::Event<> Changed;

    const OfferModel& Model() const { return model_; }
    bool IsActive() const { return user_data_.IsOfferActive(model_.offer_id); }
    OfferUserDataModel& History() const { return user_data_.GetOfferUserDataModel(model_.offer_id); }
    // Throws `ArgumentError` when the offer is not active.
    ActiveOfferUserDataModel& Activation() const { return user_data_.GetActiveOfferUserDataModel(model_.offer_id); }
    game_foundation::timers::ITimerController& Timer() { return timer_; }

    void Initialize();
    // Ends the offer when its time ran out while no timer watched it.
    void CheckExpiration();
    void TryActivate();
    void ProcessPurchase();
    void MarkAsPresentedInMenu();
    void StopTimer();

private:
    bool IsLimited() const { return !model_.duration_model.is_duration_unlimited; }
    bool Holds(const OfferConditionModel& condition) const {
        return services_.evaluator.Evaluate<bool>(condition.expression);
    }
    engine::DateTime Now() const { return services_.clock.GetUtcNowDateTime(); }
    void RepairDatesAhead();
    int Duration() const;
    void Activate();
    void End(OfferDeactivationReason reason, engine::DateTime date);
    void PresentAgainWhenDue();

    const OfferModel model_;
    OffersUserDataModel& user_data_;
    const OfferServices services_;
    game_foundation::timers::TimerController timer_;
    engine::Subscriptions subscriptions_;
};

} // namespace economy::offers

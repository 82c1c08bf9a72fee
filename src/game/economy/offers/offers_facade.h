/*
 * Answers the game's questions about a player's offers from a list of offer controllers. Questions
 * about one offer look its controller up by id and read its model, timer, history or activation;
 * counts for a group are summed from the histories of its offers. The facade also hands its state
 * out and takes it back as a memento under the offers save key.
 */
#pragma once

#include "game/economy/offers/offer_controller.h"
#include "game/game_foundation/saving/save_utils.h"

namespace economy::offers {

class OffersFacade final : public IOffersFacade {
public:
    OffersFacade(game_foundation::expressions::IExpressionsEvaluator& evaluator,
                 game_foundation::clock::ITimeProvider& clock,
                 game_foundation::engine_events::IEngineEventRaiser& ticks,
                 sudoku::campaign::ICampaignGameModeFacade& campaign)
        : services_{evaluator, clock, ticks, campaign} {}

    void Initialize(const OffersConfigModel& config) override;
    void TryActivateOffers() override;

    std::vector<OfferModel> AllOffers() const override;
    std::vector<OfferModel> ActiveOffers() const override;
    // False for an empty list, so it may be asked before there are offers.
    bool IsAnyOfferActive() const override { return std::ranges::any_of(offers_, &OfferController::IsActive); }
    // An unknown id counts as inactive. Find is tested first because it gives null for such an id.
    bool IsOfferActive(std::string_view id) const override { return Find(id) && Find(id)->IsActive(); }
    // The result can be null, and callers such as the purchase listener test for that before they
    // use it.
    const OfferModel* GetOfferByPurchaseId(std::string_view purchase_id) const override;
    std::string GetNextOfferToPresentInMenu() const override;

    std::vector<OfferModel> GetOffersFromGroupModels(std::string_view group_id) const override;
    bool IsAnyOfferFromGroupActive(std::string_view group_id) const override;
    int GetOfferFromGroupPurchasedCount(std::string_view group_id) const override {
        // The member pointer picks the counter to add up, so both group counts share one loop.
        return SumOfGroup(group_id, &OfferUserDataModel::purchase_count);
    }
    int GetOfferFromGroupActivationCount(std::string_view group_id) const override {
        return SumOfGroup(group_id, &OfferUserDataModel::activation_count);
    }

    const OfferModel& GetOfferModel(std::string_view id) const override { return Get(id).Model(); }
    game_foundation::timers::ITimerController& GetOfferTimerController(std::string_view id) override {
        return Get(id).Timer();
    }
    // Returned by value: the caller gets a snapshot that does not follow later purchases or
    // activations.
    OfferUserDataModel GetOfferUserDataModel(std::string_view id) const override { return Get(id).History(); }
    int GetOfferPurchasedCount(std::string_view id) const override { return Get(id).History().purchase_count; }
    int GetOfferActivationCount(std::string_view id) const override { return Get(id).History().activation_count; }
    engine::DateTime GetOfferLastActivationDate(std::string_view id) const override {
        return Get(id).History().last_activation_date;
    }
    engine::DateTime GetOfferLastDeactivationDate(std::string_view id) const override {
        return Get(id).History().last_deactivation_date;
    }
    void ProcessOfferPurchased(std::string_view id) override;

    ActiveOfferUserDataModel GetActiveOfferUserDataModel(std::string_view id) const override {
        return Get(id).Activation();
    }
    void ProcessOfferPresentedInMenu(std::string_view id) override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::OffersSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override;
    void Stop() override { next_update_.End(); }

private:
    void TakeOverProfile();
    void Add(const OfferModel& model);
    // Const methods can still return a controller that may be changed, since a const unique_ptr
    // does not make its target const.
    OfferController* Find(std::string_view id) const;
    OfferController& Get(std::string_view id) const;
    int SumOfGroup(std::string_view group_id, int OfferUserDataModel::* count) const;

    // Members are destroyed in reverse order: the subscriptions end first, then the controllers
    // go, and the saved data and these services go last.
    const OfferServices services_;
    OffersUserDataModel user_data_;
    // Held by pointer, so a controller keeps its address when the vector grows.
    std::vector<std::unique_ptr<OfferController>> offers_;
    bool has_tried_to_activate_ = false;
    engine::Subscriptions subscriptions_;
    engine::Subscription next_update_;
};

} // namespace economy::offers

#include "game/economy/offers/offers_facade.h"

#include "engine/base/numbers.h"
#include "game/game_foundation/logger/project_logger.h"

namespace economy::offers {

void OffersFacade::Initialize(const OffersConfigModel& config) {
    for (const OfferModel& model : config.offer_models)
        if (Find(model.offer_id))
            game_foundation::logger::ProjectLogger::LogError("Repeated offer id: " + model.offer_id);
        else
            Add(model);
    for (const auto& offer : offers_) offer->CheckExpiration();
}

void OffersFacade::Add(const OfferModel& model) {
    OfferController& offer = *offers_.emplace_back(std::make_unique<OfferController>(model, user_data_, services_));
    const auto save_and_raise = [this](const auto& event) {
        return [this, &event](const auto& arguments) {
            MementoChanged.Raise(*this);
            event.Raise(arguments);
        };
    };
    subscriptions_ += offer.OfferActivated.Subscribe(save_and_raise(OfferActivated));
    subscriptions_ += offer.OfferDeactivated.Subscribe(save_and_raise(OfferDeactivated));
    subscriptions_ += offer.OfferPurchased.Subscribe(save_and_raise(OfferPurchased));
    subscriptions_ += offer.Changed.Subscribe([this] { MementoChanged.Raise(*this); });
    offer.Initialize();
}

void OffersFacade::TryActivateOffers() {
    has_tried_to_activate_ = true;
    for (const auto& offer : offers_) offer->TryActivate();
}

void OffersFacade::ProcessOfferPurchased(std::string_view id) {
    Get(id).ProcessPurchase();
    MementoChanged.Raise(*this);
}

void OffersFacade::ProcessOfferPresentedInMenu(std::string_view id) {
    Get(id).MarkAsPresentedInMenu();
    MementoChanged.Raise(*this);
}

// --- questions ---

OfferController* OffersFacade::Find(std::string_view id) const {
    for (const auto& offer : offers_)
        if (offer->Model().offer_id == id) return offer.get();
    return nullptr;
}

OfferController& OffersFacade::Get(std::string_view id) const {
    if (OfferController* const offer = Find(id)) return *offer;
    throw engine::ArgumentError("Invalid offer id: " + std::string(id));
}

std::vector<OfferModel> OffersFacade::AllOffers() const {
    std::vector<OfferModel> models;
    for (const auto& offer : offers_) models.push_back(offer->Model());
    return models;
}

std::vector<OfferModel> OffersFacade::ActiveOffers() const {
    std::vector<OfferModel> models;
    for (const auto& offer : offers_)
        if (offer->IsActive()) models.push_back(offer->Model());
    return models;
}

const OfferModel* OffersFacade::GetOfferByPurchaseId(std::string_view purchase_id) const {
    for (const auto& offer : offers_)
        if (offer->Model().store_product_id == purchase_id) return &offer->Model();
    return nullptr;
}

std::string OffersFacade::GetNextOfferToPresentInMenu() const {
    const OfferController* newest = nullptr;
    for (const auto& offer : offers_) {
        if (!offer->IsActive() || offer->Activation().is_presented_in_menu) continue;
        if (!offer->Model().visual_model.present_in_main_menu_opening) continue;
        const engine::DateTime begun = offer->History().last_activation_date;
        if (!newest || begun > newest->History().last_activation_date) newest = offer.get();
    }
    return newest ? newest->Model().offer_id : "";
}

std::vector<OfferModel> OffersFacade::GetOffersFromGroupModels(std::string_view group_id) const {
    std::vector<OfferModel> models;
    for (const auto& offer : offers_)
        if (offer->Model().group_id == group_id) models.push_back(offer->Model());
    return models;
}

bool OffersFacade::IsAnyOfferFromGroupActive(std::string_view group_id) const {
    return std::ranges::any_of(
        offers_, [&](const auto& offer) { return offer->Model().group_id == group_id && offer->IsActive(); });
}

int OffersFacade::SumOfGroup(std::string_view group_id, int OfferUserDataModel::* count) const {
    int sum = 0;
    for (const auto& offer : offers_)
        if (offer->Model().group_id == group_id) sum = engine::SaturatedSum(sum, offer->History().*count);
    return sum;
}

// --- saving ---

core::serialize::IDataRepository OffersFacade::GetMemento() {
    core::serialize::DataRepository memento;
    memento.Put("offers_user_data", user_data_);
    return memento;
}

void OffersFacade::SetMemento(const core::serialize::IDataRepository& memento) {
    user_data_ = memento.Get<OffersUserDataModel>("offers_user_data");
    // They count down the offers of the profile that was replaced.
    for (const auto& offer : offers_) offer->StopTimer();
}

void OffersFacade::Run() {
    // Until the main menu has tried the conditions for the first time, nobody waits for this. They ask other features,
    // which run by the next update.
    if (has_tried_to_activate_)
        next_update_ = services_.ticks.EngineUpdate.Subscribe([this](float) { TakeOverProfile(); });
}

void OffersFacade::TakeOverProfile() {
    next_update_.End();
    TryActivateOffers();
    ProfileReplaced.Raise();
}

} // namespace economy::offers

/*
 * Answers conditions about boosters and offers by parsing a text subgroup and asking the matching
 * facade, without keeping any state. Unusable text is handled in three ways: booster questions
 * fall back quietly, offer questions log the problem and give no value, and the activation time of
 * a group throws when the number of pieces is wrong.
 */
#include "game/economy/dynamic_properties.h"

#include "engine/base/text.h"
#include "game/game_foundation/dynamic_properties/dynamic_properties.h"

namespace economy {

using boosters::BoosterType;
using offers::OfferModel;

// std::nullopt_t converts to an optional of any type, so callers with different results can log
// and return in one statement.
static std::nullopt_t NoValue(const std::string& problem) {
    engine::LogError("economy.DynamicProperties", problem);
    return std::nullopt;
}

int BoostersCountDynamicProperty(boosters::IBoosterStorageFacade& boosters, std::string_view subgroup) {
    const auto type = engine::ParseEnum<BoosterType>(subgroup, engine::Enumeration::Letters::AnyCase);
    return type ? boosters.GetAmount(*type) : 0;
}

bool IsBoosterUnlockedDynamicProperty(boosters::IBoostersUnlockModuleFacade& boosters, std::string_view subgroup) {
    const auto type = engine::ParseEnum<BoosterType>(subgroup);
    return type && boosters.IsBoosterUnlocked(*type);
}

std::optional<bool> IsOfferActiveDynamicProperty(offers::IOffersFacade& offers, std::string_view subgroup) {
    constexpr std::string_view except = "Except";
    const std::vector<OfferModel> active = offers.ActiveOffers();
    const std::vector<std::string_view> pieces = engine::Split(subgroup, ',');
    // Split has to give at least one piece even for empty text, since the first is read before the
    // check for emptiness.
    if (pieces[0] != "Any") {
        if (subgroup.empty() || pieces.size() > 1) return NoValue("Invalid data");
        return std::ranges::count(active, subgroup, &OfferModel::offer_id) > 0;
    }
    // For "Any,ExceptDaily" an active offer of group "Daily" does not count, while one of group
    // "Weekly" makes the answer true. With no active offers the answer is false.
    return std::ranges::any_of(active, [&](const OfferModel& offer) {
        return std::ranges::none_of(pieces, [&](std::string_view piece) {
            const std::size_t place = piece.find(except);
            // What follows the first "Except" must equal the group id exactly. A piece without
            // that word, such as "Any" itself, excludes nothing.
            return place != piece.npos && piece.substr(place + except.size()) == offer.group_id;
        });
    });
}

std::optional<engine::DateTime> LastOfferFromGroupActivationDateTimeDynamicProperty(offers::IOffersFacade& offers,
                                                                                    std::string_view subgroup) {
    const std::vector<std::string_view> pieces = engine::Split(subgroup, ',');
    if (pieces.size() != 2) throw engine::ArgumentError("Invalid property parameters");
    const std::vector<OfferModel> group = offers.GetOffersFromGroupModels(pieces[1]);
    if (group.empty()) return NoValue("Invalid offer group id: " + std::string(pieces[1]));
    engine::DateTime last;
    for (const OfferModel& offer : group)
        last = std::max(last, offers.GetOfferUserDataModel(offer.offer_id).last_activation_date);
    // The latest date is found among the stored times first, and only the result is converted.
    return game_foundation::dynamic_properties::NeedLocalKindOfTime(pieces[0]) ? last.ToLocal() : last;
}

std::optional<int> OfferFromGroupPurchasedCountDynamicProperty(offers::IOffersFacade& offers,
                                                               std::string_view subgroup) {
    if (subgroup.empty()) return NoValue("Invalid offer group id: ");
    return offers.GetOfferFromGroupPurchasedCount(subgroup);
}

std::optional<int> OfferPurchasedCountDynamicProperty(offers::IOffersFacade& offers, std::string_view subgroup) {
    if (subgroup.empty()) return NoValue("Invalid offer id: ");
    return offers.GetOfferPurchasedCount(subgroup);
}

} // namespace economy

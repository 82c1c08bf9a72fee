/*
 * Stores the ad unit ids, reports the configured start outcome through `SdkInitialized` in a later
 * frame, and builds a panel page from the settings received so far.
 */
#include "stand_ins/ads/mediation.h"

#include <set>

#include "stand_ins/common/answer_later.h"

namespace stand_ins::ads {

void Mediation::InitializeSdk(std::vector<std::string> ids) {
    units = std::move(ids);
    // The outcome is read when the answer falls due, not when the call is made. With
    // `NeverAnswers` nothing is raised.
    AnswerLater([this] {
        if (behaviour.start != Outcome::NeverAnswers) SdkInitialized.Raise(behaviour.start == Outcome::Succeeds);
    });
}

// For testers, so it is in English only.
void Mediation::ShowMediationDebugger() {
    const auto flag = [](std::optional<bool> value) { return !value ? "not set" : *value ? "yes" : "no"; };
    panel::Page page{.service = "StandInAds/Service", .title = "Mediation debugger"};
    page.rows = {{.title = "User consent", .aside = flag(has_user_consent)},
                 {.title = "Do not sell", .aside = flag(do_not_sell)},
                 {.title = "Muted", .aside = flag(is_muted)},
                 {.title = "Verbose logging", .aside = flag(is_verbose)},
                 {.title = "User id", .text = user_id}};
    // The set drops duplicates and sorts, so a unit that was passed twice gets one row.
    for (const std::string& unit : std::set(units.begin(), units.end()))
        page.rows.push_back({.title = "Ad unit", .text = unit});
    panel_.Show(std::move(page)).Detach();
}

} // namespace stand_ins::ads

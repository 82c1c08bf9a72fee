/*
 * Recovers the player's ids from the old database and reports them once. Init has to run before
 * SendPtIdEvent, which sends nothing while the pt id is empty.
 */
#include "game/app/config/previous_edition.h"

namespace app::migration {

// The text of the first JSON member of this name; empty when there is none.
static std::string MemberOf(std::string_view text, const std::string& name) {
    // Matches only a text value with no space around the colon: for pt_uid, "pt_uid":"pt42" gives
    // pt42, while a bare number gives nothing.
    const std::string prefix = '"' + name + "\":\"";
    const std::size_t found = text.find(prefix);
    if (found == text.npos) return "";
    text.remove_prefix(found + prefix.size());
    const std::size_t end = text.find('"');
    return end == text.npos ? "" : std::string(text.substr(0, end));
}

void CocosMigrationManager::Init() {
    std::error_code out_of_reach;
    // With the error code, a path that can't be examined counts as absent instead of throwing.
    if (!std::filesystem::exists(old_database, out_of_reach)) return;
    const auto text = engine::files::ReadFile(old_database);
    if (!text) throw engine::StateError("can't read " + old_database.string());
    pt_uid_ = MemberOf(*text, "pt_uid");
    // The search runs over raw file contents, so a find that lacks the expected form is discarded.
    if (!pt_uid_.starts_with("pt")) pt_uid_.clear();
    fb_uid_ = MemberOf(*text, "fb_uid");
    if (fb_uid_.find_first_not_of("0123456789") != fb_uid_.npos) fb_uid_.clear();
}

void SendPtIdEvent(ICocosMigrationManager& ids, game_foundation::custom_events::ICustomEventsManager& bus,
                   engine::files::Preferences& preferences) {
    constexpr std::string_view was_sent = "PtIdSendToken";
    if (ids.PtUid().empty() || preferences.Int(was_sent) == 1) return;
    engine::Dictionary parameters{{"plumtile_id", ids.PtUid()}};
    if (!ids.FbUid().empty()) parameters["fb_id"] = ids.FbUid();
    bus.ThrowEvent(game_foundation::custom_events::CustomEventTriggerType::SendPtId, std::move(parameters));
    // Marked only after the event was thrown, so an exception there leaves it to be sent next
    // time.
    preferences.Set(was_sent, 1);
    preferences.Save();
}

} // namespace app::migration

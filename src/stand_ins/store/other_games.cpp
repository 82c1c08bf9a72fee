/*
 * Leads the links to the other games to pages on the panel; opening a store page also marks the
 * game as installed, in the phone's set and in the kept file.
 */
#include "stand_ins/store/other_games.h"

#include "stand_ins/panel/browser.h"
#include "stand_ins/panel/panel.h"
#include "stand_ins/phone/system_plugin.h"

namespace stand_ins::store {

void OtherGamesPages::Start() {
    phone_.installed.insert(installed_->bundle_ids.begin(), installed_->bundle_ids.end());
    for (const OtherGame& game : other_games) {
        // `game` lies in the constant array, so the reference stays valid after `Start`.
        browser_.AddPage(game.StorePath(), [this, &game](const std::string&) { ShowStorePage(game); });
        browser_.AddPage(game.DeepLinkPath(), [this, &game](const std::string&) { ShowGame(game); });
    }
}

void OtherGamesPages::ShowStorePage(const OtherGame& game) {
    // Only a first visit inserts, so the file gets each game once.
    if (phone_.installed.insert(game.BundleId()).second) {
        installed_->bundle_ids.push_back(game.BundleId());
        installed_.Save();
    }
    panel_.Show({.service = "StandIns/AppStore", .title = std::string(game.name), .text = "StandIns/OtherGame_Store"})
        .Detach();
}

void OtherGamesPages::ShowGame(const OtherGame& game) {
    panel_.Show({.service = "StandIns/OtherGame", .title = std::string(game.name), .text = "StandIns/OtherGame_Open"})
        .Detach();
}

} // namespace stand_ins::store

// The maker's other games, which are made up. The backend advertises them, and the panel shows where their links lead.
#pragma once

#include <array>

#include "stand_ins/common/own_files.h"

namespace stand_ins::panel {
class Browser;
class Panel;
} // namespace stand_ins::panel
namespace stand_ins::phone {
class SystemPlugin;
}

namespace stand_ins::store {

struct OtherGame {
    // Its banner is `content/resources/StandIns/Games/ID.svg`.
    std::string_view id, name;

    std::string BundleId() const { return "invalid.plumtile." + std::string(id); }
    // Paths on any made-up host. The links of the attribution service lead to the first, too.
    std::string StorePath() const { return "store/" + BundleId(); }
    std::string DeepLinkPath() const { return "open/" + std::string(id); }
};

inline constexpr std::array other_games{OtherGame{"kite_harbour", "Kite Harbour"},
                                        OtherGame{"lantern_words", "Lantern Words"},
                                        OtherGame{"pebble_pond", "Pebble Pond"}};

// A game counts as installed once its page in the store has been opened.
class OtherGamesPages {
public:
    OtherGamesPages(panel::Browser& browser, panel::Panel& panel, phone::SystemPlugin& phone)
        : browser_(browser), panel_(panel), phone_(phone) {}

    // Adds the games' pages to the browser, and tells the phone which games were installed in earlier runs.
    void Start();

private:
    struct Installed {
        std::vector<std::string> bundle_ids;
        static void Describe(auto& type) { type.Field("installed", &Installed::bundle_ids); }
    };
    void ShowStorePage(const OtherGame& game);
    void ShowGame(const OtherGame& game);

    panel::Browser& browser_;
    panel::Panel& panel_;
    phone::SystemPlugin& phone_;
    Kept<Installed> installed_{"OtherGames"};
};

} // namespace stand_ins::store

// Keeps made-up addresses away from the real browser. What the game opens (`device::OpenAddress`) on a host that ends
// in ".invalid", or in the platform's store, is a page on the panel: a plain one, unless a stand-in has one for it.
//
//     services.WhenBuilt([](engine::Container& services) {
//         services.Get<panel::Browser>().AddPage("privacy", [&services](const std::string&) {
//             services.Get<panel::Panel>().Show({.title = "StandIns/Privacy", .text = "StandIns/Policy"}).Detach();
//         });
//     });
#pragma once

#include <functional>
#include <map>
#include <string>

namespace stand_ins::panel {

class Panel;

class Browser {
public:
    // For the game's pages: "https://www.numbergrove.invalid/privacy".
    static constexpr const char* address = "https://www.numbergrove.invalid";

    // Catches the addresses for as long as it lives.
    explicit Browser(Panel& panel);
    ~Browser();
    Browser(const Browser&) = delete;

    // Shows the page for this address.
    using Opener = std::function<void(const std::string& address)>;
    // Adds a page for all paths that begin with this text, without the first slash, on any made-up host. When several
    // fit, the longest counts.
    void AddPage(std::string beginning, Opener opener);
    // Adds the store's page of an application, "market://details?id=ID" or the same on the store's site.
    void AddStorePage(std::string application_id, Opener opener);

private:
    // Shows the page. False for a real address, which is left to the real browser.
    bool Open(const std::string& address);

    Panel& panel_;
    std::map<std::string, Opener> pages_, store_pages_;
};

} // namespace stand_ins::panel

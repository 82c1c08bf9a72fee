// Keeps made-up addresses away from the real browser. What the game opens (`device::OpenAddress`) on a host that ends
// in
// ".invalid", or in the platform's store, is a page on the panel: a plain one, unless a stand-in has one for it.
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

    // It takes the addresses for as long as it lives.
    explicit Browser(Panel& panel);
    ~Browser();
    Browser(const Browser&) = delete;

    // Gets the whole address, and shows what it likes.
    using Opener = std::function<void(const std::string& address)>;
    // For the paths that begin so, without the first slash, on any made-up host. The longest beginning counts.
    void AddPage(std::string beginning, Opener opener);
    // For the store's page of an application: "market://details?id=ID", or the same on the store's site.
    void AddStorePage(std::string application_id, Opener opener);

private:
    // False for a real address.
    bool Open(const std::string& address);

    Panel& panel_;
    std::map<std::string, Opener> pages_, store_pages_;
};

} // namespace stand_ins::panel

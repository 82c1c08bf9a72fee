#include "stand_ins/panel/browser.h"

#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/net/in_process.h"
#include "stand_ins/panel/panel.h"

namespace stand_ins::panel {
namespace {

bool IsOfStore(const std::string& address) {
    const std::string host = engine::net::HostOf(address);
    return engine::Lowered(address).starts_with("market://") || host == "play.google.com" || host == "apps.apple.com";
}

// What follows the host and its slash.
std::string_view PathOf(std::string_view address) {
    const std::size_t end_of_host = address.find_first_of("/?#", address.find("://") + 3);
    return end_of_host == address.npos || address[end_of_host] != '/' ? "" : address.substr(end_of_host + 1);
}

std::string ApplicationIdIn(std::string_view address) {
    const std::size_t key = std::min(address.find("?id="), address.find("&id="));
    if (key == address.npos) return "";
    address.remove_prefix(key + 4);
    return std::string(address.substr(0, address.find_first_of("&#")));
}

} // namespace

Browser::Browser(Panel& panel) : panel_(panel) {
    engine::device::SetAddressCatcher(std::bind_front(&Browser::Open, this));
}

// The catcher holds `this`, so it must be gone before the browser is.
Browser::~Browser() { engine::device::SetAddressCatcher({}); }

void Browser::AddPage(std::string beginning, Opener opener) { pages_[std::move(beginning)] = std::move(opener); }

void Browser::AddStorePage(std::string application_id, Opener opener) {
    store_pages_[std::move(application_id)] = std::move(opener);
}

bool Browser::Open(const std::string& wanted) {
    Opener opener;
    Page plain;
    if (IsOfStore(wanted)) {
        if (const auto known = store_pages_.find(ApplicationIdIn(wanted)); known != store_pages_.end())
            opener = known->second;
        plain = {
            .service = "StandIns/AppStore", .title = "StandIns/StorePage_Title", .text = "StandIns/StorePage_Text"};
    } else if (engine::net::HostOf(wanted).ends_with(".invalid")) {
        // In the order of the alphabet, the longest beginning that fits is the last.
        for (const auto& [beginning, page] : pages_)
            if (PathOf(wanted).starts_with(beginning)) opener = page;
        plain = {.service = "StandIns/Browser", .title = "StandIns/Address_Title", .text = "StandIns/Address_Text"};
    } else {
        return false;
    }
    plain.rows = {{.text = wanted}};
    // An opener gets the whole address, not just the path that was matched, and the plain page is
    // then dropped.
    opener ? opener(wanted) : panel_.Show(std::move(plain)).Detach();
    return true;
}

} // namespace stand_ins::panel

/*
 * Answers questions about the device from environment variables, system calls and one small file
 * with its id. Language, language code and region are cut from the same locale text, which is read
 * anew at each call. Reachability and the opening of addresses first consult replacements held in
 * variables of this namespace, and fall back on the device's own answer when those are empty. The
 * id works the other way round: the file comes first, then the caller's copy, then a new one.
 */
#include "engine/device/device.h"

#include <SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include "engine/base/guid.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/language_code.h"
#include "engine/files/lasting.h"

namespace engine::device {

namespace {

std::optional<Reachability> set_reachability;
std::function<bool(const std::string&)> address_opener, address_catcher;

// The structure starts out as zeros, so a failing `uname` leaves empty texts.
utsname System() {
    utsname system{};
    uname(&system);
    return system;
}

// Such as "de_DE.UTF-8"; empty when nothing is set.
std::string_view Locale() {
    // A variable that is set but empty is passed over. The view points into the environment, so it
    // holds only until that variable changes.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value) return value;
    return {};
}

} // namespace

std::string UniqueId(const std::string& copy) {
    const auto path = files::DataFolder() / "device_id";
    std::error_code ignored;
    // A folder of this name would block both reading and writing the id, so it is moved aside.
    if (std::filesystem::is_directory(path, ignored))
        std::filesystem::rename(path, path.string() + ".damaged", ignored);
    if (const auto kept = files::ReadLastingFile(path); kept && IsGuid(*kept)) return *kept;
    // The same for the whole run even when it can't be kept.
    static std::string unkept;
    // A valid copy also replaces an id that an earlier call made but couldn't write.
    if (IsGuid(copy)) unkept = copy;
    if (unkept.empty()) unkept = NewGuid();
    std::filesystem::create_directories(files::DataFolder(), ignored);
    // Once written, the id is handed out and `unkept` emptied, so the next call reads the file.
    // After a failed write it stays, and the next call tries again.
    return files::WriteLastingFile(path, unkept) == files::Result::Done ? std::exchange(unkept, {}) : unkept;
}

std::string Model() { return std::string("Phone ") + System().machine; }
std::string OperatingSystem() {
    const utsname system = System();
    return std::string("Android (") + system.sysname + " " + system.release + ")";
}
// Widened to 64 bits first: 2097152 pages of 4096 bytes are 8192 MB, too many bytes for 32 bits.
int MemoryInMegabytes() { return int(std::int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) / (1024 * 1024)); }

Language SystemLanguage() {
    // In the order of the enumeration.
    static constexpr std::string_view codes =
        "af ar eu be bg ca zh cs da nl en et fo fi fr de el he hu is id it ja ko lv lt nb pl pt ro ru sr sk sl es sv "
        "th tr uk vi";
    static constexpr std::pair<std::string_view, Language> others[] = {{"zh_CN", Language::ChineseSimplified},
                                                                       {"zh_SG", Language::ChineseSimplified},
                                                                       {"zh_TW", Language::ChineseTraditional},
                                                                       {"zh_HK", Language::ChineseTraditional},
                                                                       {"no", Language::Norwegian},
                                                                       {"nn", Language::Norwegian},
                                                                       {"hr", Language::SerboCroatian},
                                                                       {"bs", Language::SerboCroatian}};
    const std::string_view locale = Locale();
    // These come before the codes, or "zh_TW" would be cut to "zh" and lose its script.
    for (const auto& [beginning, language] : others)
        if (locale.starts_with(beginning)) return language;
    if (locale.empty() || locale.starts_with("C.") || locale == "C" || locale == "POSIX") return Language::English;
    const std::size_t place = codes.find(locale.substr(0, locale.find_first_of("_.@")));
    // Each code takes three characters with its blank, so "de_DE.UTF-8" finds "de" at 45, and 45 /
    // 3 = 15 is German. A new code needs the same place here as in the enumeration.
    return place == codes.npos || place % 3 != 0 ? Language::Unknown : Language(place / 3);
}

std::string LanguageCode() {
    const std::string_view locale = Locale(), code = locale.substr(0, locale.find_first_of("_.@"));
    // "C" and "POSIX" don't have two letters and so become "en".
    return code.size() == 2 ? Lowered(code) : "en";
}

std::string Region() {
    const std::string_view locale = Locale();
    const std::size_t place = locale.find('_');
    // At least two characters must follow the underscore: "de_AT.UTF-8" gives "AT", plain "de"
    // gives "US".
    return place == locale.npos || locale.size() < place + 3 ? "US" : Raised(locale.substr(place + 1, 2));
}

// The computer's own interfaces do not count: without a network nothing is sent, not even to a server that is inside
// the program or on this machine. Whether anybody answers is found out by asking.
Reachability NetworkReachability() {
    if (set_reachability) return *set_reachability;
    const char* const testers = std::getenv("NUMBER_GROVE_NETWORK");
    const auto wanted = testers ? ParseEnum<Reachability>(testers, Enumeration::Letters::AnyCase) : std::nullopt;
    return wanted.value_or(Reachability::LocalNetwork);
}

void SetReachability(std::optional<Reachability> reachability) { set_reachability = reachability; }

bool OpenAddress(const std::string& address) {
    const std::string scheme = Lowered(std::string_view(address).substr(0, address.find(':')));
    // The first "://" must stand right where the scheme ends. This also refuses an address without
    // a colon, whose whole text is taken for the scheme.
    if (address.find("://") != scheme.size() || (scheme != "http" && scheme != "https" && scheme != "market")) {
        LogError("device.Device", "no address to open: " + address);
        return false;
    }
    if (address_catcher && address_catcher(address)) return true;
    if (address_opener) return address_opener(address);
    // Starts the browser with the address as it is, without a shell.
    if (SDL_OpenURL(address.c_str()) == 0) return true;
    LogError("device.Device", "can't open " + address + ": " + SDL_GetError());
    return false;
}
void SetAddressCatcher(std::function<bool(const std::string&)> catcher) { address_catcher = std::move(catcher); }
void SetAddressOpener(std::function<bool(const std::string&)> opener) { address_opener = std::move(opener); }

} // namespace engine::device

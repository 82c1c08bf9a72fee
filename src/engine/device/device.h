// What the game knows of the device it runs on. It presents itself as an Android phone, whatever it is. The game ends
// itself by `World::Quit`.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/enumeration.h"

namespace engine::device {

NAMED_ENUM(Platform, int, Other, Android, Ios)
constexpr Platform platform = Platform::Android;
constexpr std::string_view store = "googleplay";

constexpr std::string_view application_id = "com.plumtile.numbergrove";
constexpr std::string_view application_version = "3.2.30";

// The id of this device, made at the first start and kept with the player's data. Never empty. A copy that is kept
// elsewhere takes its place when it is lost or damaged.
std::string UniqueId(const std::string& copy = "");
std::string Model();
std::string OperatingSystem();
int MemoryInMegabytes();

NAMED_ENUM(Language, int, Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch,
           English, Estonian, Faroese, Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic, Indonesian,
           Italian, Japanese, Korean, Latvian, Lithuanian, Norwegian, Polish, Portuguese, Romanian, Russian,
           SerboCroatian, Slovak, Slovenian, Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese, ChineseSimplified,
           ChineseTraditional, Unknown)
// The language of the device's settings, which here are the environment variables `LC_ALL`, `LC_MESSAGES` and `LANG`.
Language SystemLanguage();
// The country of the device's settings, as two upper-case letters.
std::string Region();

NAMED_ENUM(Reachability, int, None, CarrierNetwork, LocalNetwork)
// Whether there is a network at all, not whether anybody answers.
Reachability NetworkReachability();

// Shows a page in the browser or the store. Refuses, with a log line, what is neither.
bool OpenAddress(const std::string& address);
// `OpenAddress` asks the catcher first. An address for which that answers true reaches no browser.
void SetAddressCatcher(std::function<bool(const std::string& address)> catcher);

// For tests: these replace the device's own answers, which come back with an empty argument.
void SetReachability(std::optional<Reachability> reachability);
void SetAddressOpener(std::function<bool(const std::string& address)> opener);

} // namespace engine::device

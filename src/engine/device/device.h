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

// Made once and kept with the player's data. Never empty.
std::string UniqueId();
std::string Model();
std::string OperatingSystem();
int MemoryInMegabytes();

NAMED_ENUM(Language, int, Afrikaans, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech, Danish, Dutch,
           English, Estonian, Faroese, Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic, Indonesian,
           Italian, Japanese, Korean, Latvian, Lithuanian, Norwegian, Polish, Portuguese, Romanian, Russian,
           SerboCroatian, Slovak, Slovenian, Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese, ChineseSimplified,
           ChineseTraditional, Unknown)
// Of the device's settings, which are the environment's `LC_ALL`, `LC_MESSAGES` and `LANG`.
Language SystemLanguage();
// Two upper-case letters.
std::string Region();

NAMED_ENUM(Reachability, int, None, CarrierNetwork, LocalNetwork)
// Whether there is a network at all, not whether anybody answers.
Reachability NetworkReachability();

// Shows a page in the browser or the store. Refuses, with a log line, what is neither.
bool OpenAddress(const std::string& address);
// Is asked first, and answers true for an address that it has dealt with: that one reaches no browser.
void SetAddressCatcher(std::function<bool(const std::string& address)> catcher);

// Take the place of the device's own answers; an empty one brings them back.
void SetReachability(std::optional<Reachability> reachability);
void SetAddressOpener(std::function<bool(const std::string& address)> opener);

} // namespace engine::device

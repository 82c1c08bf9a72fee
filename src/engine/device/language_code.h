// The language of the device's settings, as servers want it.
#pragma once

#include <string>

namespace engine::device {

// Two lower-case letters of ISO 639-1; "en" where the settings name none.
std::string LanguageCode();

} // namespace engine::device

#include "library/server/client/email/password_check.h"

#include <regex>

#include "engine/base/log.h"
#include "engine/base/text.h"

namespace server {

// Patterns count characters, not bytes.
static std::wstring Characters(std::string_view text) {
    std::wstring characters;
    while (!text.empty()) characters += wchar_t(engine::TakeCharacter(text));
    return characters;
}

const Restriction* FindFailedRestriction(std::string_view password, const std::vector<Restriction>& restrictions) {
    // With short texts and without backtracking, no pattern from outside can hold up the frame.
    constexpr std::size_t longest = 256;
    constexpr auto dialect = std::regex::ECMAScript | std::regex_constants::__polynomial;
    if (password.size() > longest) return nullptr;
    for (const Restriction& restriction : restrictions) try {
            if (restriction.pattern.size() > longest) throw std::regex_error(std::regex_constants::error_complexity);
            if (std::regex_search(Characters(password), std::wregex(Characters(restriction.pattern), dialect)))
                return &restriction;
        } catch (const std::regex_error& error) {
            engine::LogWarning("server.EmailAuthorizeService",
                               "The password pattern " + restriction.pattern + " is skipped: " + error.what());
        }
    return nullptr;
}

} // namespace server

#include "game/social/user_presentation/name_pattern.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <fmt/format.h>
#include <pcre2.h>

#include "game/game_foundation/logger/project_logger.h"

namespace social::user_presentation {

// A sound pattern needs a few hundred steps for a name.
constexpr std::uint32_t most_matching_steps = 100'000;

static PCRE2_SPTR UnitsOf(std::string_view text) { return PCRE2_SPTR(text.empty() ? "" : text.data()); }

NamePattern::NamePattern(std::string_view pattern) {
    // The server's patterns rely on these options: \w and \d know every alphabet, and \u0041 is a character.
    constexpr std::uint32_t options = PCRE2_UTF | PCRE2_UCP | PCRE2_ALT_BSUX | PCRE2_NEVER_BACKSLASH_C;
    int error = 0;
    PCRE2_SIZE place = 0;
    pcre2_code* const code = pcre2_compile(UnitsOf(pattern), pattern.size(), options, &error, &place, nullptr);
    if (code) {
        code_.reset(code, pcre2_code_free);
        return;
    }
    char message[128]{};
    pcre2_get_error_message(error, reinterpret_cast<PCRE2_UCHAR*>(message), sizeof message);
    game_foundation::logger::ProjectLogger::LogError(
        fmt::format("The pattern for names can't be read: {} at {}", message, place));
}

bool NamePattern::Forbids(std::string_view name) const {
    if (!code_) return true;
    const std::shared_ptr<pcre2_match_data> match(pcre2_match_data_create(1, nullptr), pcre2_match_data_free);
    const std::shared_ptr<pcre2_match_context> limits(pcre2_match_context_create(nullptr), pcre2_match_context_free);
    pcre2_set_match_limit(limits.get(), most_matching_steps);
    return pcre2_match(code_.get(), UnitsOf(name), name.size(), 0, 0, match.get(), limits.get()) != PCRE2_ERROR_NOMATCH;
}

} // namespace social::user_presentation

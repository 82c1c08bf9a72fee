#pragma once

#include <memory>
#include <string_view>

struct pcre2_real_code_8;

namespace social::user_presentation {

// The regular expression for what a name must not contain. It comes from a server, so it may be broken, or take ages.
class NamePattern {
public:
    // A pattern that can't be read is logged as an error.
    explicit NamePattern(std::string_view pattern);

    // Whether the pattern matches anywhere in the name. Also true whenever that can't be told: for a broken pattern,
    // for a name that is no UTF-8, and when the search takes too many steps.
    bool Forbids(std::string_view name) const;

private:
    std::shared_ptr<pcre2_real_code_8> code_;
};

} // namespace social::user_presentation

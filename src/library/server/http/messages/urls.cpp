/*
 * Writes and reads the forms that requests carry, and makes short names out of addresses.
 * `FormDecoded` undoes the encoding of a single name or value but does not split fields, so a form
 * has to be split at '&' and '=' first. `GetProtocolIfExist` takes off the scheme, lets
 * `TellingPart` choose a part, and then trims the separators that may still stand around it.
 */
#include "library/server/http/messages/urls.h"

#include <charconv>

#include "engine/base/text.h"

namespace server::http {

constexpr std::string_view separators = "/\\";
constexpr std::size_t none = std::string_view::npos;

static void AppendEncoded(std::string& form, std::string_view text) {
    constexpr std::string_view digits = "0123456789ABCDEF", plain_signs = "*-._";
    for (const unsigned char letter : text) {
        // Every other byte but the space is written as % and two digits, so byte 0xC3 becomes %C3:
        // 195 / 16 is 12, the digit C, and 195 % 16 is 3.
        const bool is_plain = (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') ||
                              (letter >= '0' && letter <= '9') || plain_signs.find(char(letter)) != none;
        if (is_plain || letter == ' ')
            form += is_plain ? char(letter) : '+';
        else
            form += {'%', digits[letter / 16], digits[letter % 16]};
    }
}

std::string FormEncoded(const Fields& parameters) {
    std::string form;
    for (const auto& [name, value] : parameters) {
        if (!form.empty()) form += '&';
        AppendEncoded(form, name);
        form += '=';
        AppendEncoded(form, value);
    }
    return form;
}

std::string FormDecoded(std::string_view text) {
    std::string decoded;
    for (std::size_t at = 0; at < text.size(); ++at) {
        unsigned char byte = 0;
        const char* const digits = text.data() + at + 1;
        // Only two hex digits behind the % count; "%4x", or a "%2" at the end, stays as written.
        if (text[at] == '%' && at + 2 < text.size() &&
            std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            decoded += char(byte);
            at += 2;
        } else {
            decoded += text[at] == '+' ? ' ' : text[at];
        }
    }
    return decoded;
}

// The part of an address that says best what is asked for. The address comes without its scheme.
static std::string_view TellingPart(std::string_view address) {
    const std::size_t query = address.find('?');
    const std::size_t before_query = query == none ? none : address.find_last_of(separators, query);
    if (before_query != none) {
        // "host/a/b?x=1" gives "/b"; "host/a/?x=1" has nothing between the separator and the '?'
        // and gives "host/a".
        const bool ends_with_separator = before_query + 1 == query;
        return ends_with_separator ? address.substr(0, before_query)
                                   : address.substr(before_query, query - before_query);
    }
    const std::size_t host_end = address.find_first_of(separators);
    return host_end == none || host_end + 1 == address.size() ? address : address.substr(host_end + 1);
}

std::string GetProtocolIfExist(std::string_view url) {
    constexpr std::size_t longest = 128;
    const std::string lowered = engine::Lowered(url);
    const std::string_view scheme = lowered.find("http://") != none ? "http://" : "https://";
    const std::size_t scheme_start = lowered.find(scheme);
    const bool has_inner_scheme = scheme_start != none && scheme_start > 0;

    // When the scheme stands further in, everything before the '?' is kept, the inner scheme
    // included.
    std::string_view name = has_inner_scheme ? url.substr(0, url.find('?'))
                                             : TellingPart(url.substr(scheme_start == 0 ? scheme.size() : 0));
    name = name.substr(0, longest);
    // For an empty name, or one of separators alone, the search gives npos; the minimum keeps the
    // step inside the text.
    name.remove_prefix(std::min(name.find_first_not_of(separators), name.size()));
    return std::string(has_inner_scheme ? name : name.substr(0, name.find_last_not_of(separators) + 1));
}

std::string RequestTypeFromUrl(std::string_view url) {
    const std::size_t query = url.find('?');
    const std::string_view path = url.substr(0, query);
    // Where no separator is found, npos + 1 is 0 and the whole path counts.
    return std::string(path.substr(path.find_last_of(separators) + 1, query == none ? 8 : none));
}

} // namespace server::http

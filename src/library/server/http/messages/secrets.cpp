/*
 * Replaces secrets in a text by a mask. `Masked` first goes by names: `MaskedByName` gives a text
 * with a quote in it to `MaskedJson` and any other to `MaskedForm`, which hands its values to
 * `MaskedJson` in turn. Texts nested in texts come back to `MaskedByName` through `MaskedText`,
 * with `deepest` one lower each time. `MaskedEmails` then goes over the result, since an address
 * may stand under any name.
 */
#include "library/server/http/messages/secrets.h"

#include "engine/base/text.h"
#include "engine/data/json.h"
#include "library/server/http/messages/urls.h"

namespace server::http {

constexpr std::string_view mask = "***";

static bool IsSecret(std::string_view name) {
    constexpr std::string_view secrets[] = {
        "sid", "password", "old_password", "new_password", "token", "push_token", "id_token", "auth_code", "apple_uid",
        "email", "code", "key", "authorization", "cookie", "set-cookie", "data_hash", "profile_game_data_hash",
        // The device's id signs the player in, and these may hold it.
        "device_id", "static_device_id", "uid", "tokens"};
    return std::ranges::any_of(secrets, [&](auto secret) { return engine::EqualIgnoringCase(secret, name); });
}

std::string MaskedValue(std::string_view secret) { return std::string(secret.empty() ? "" : mask); }

std::string MaskedField(std::string_view name, std::string_view value) {
    return IsSecret(name) ? MaskedValue(value) : std::string(value);
}

static bool BelongsToAddress(unsigned char letter) {
    return letter > 127 || std::isalnum(letter) || std::string_view("._%+-").find(char(letter)) != std::string::npos;
}

std::string MaskedEmails(std::string_view written) {
    // Links spell the sign as "%40".
    const std::string plain = engine::Replaced(std::string(written), "%40", "@");
    std::string_view text = plain;
    std::string masked;
    for (std::size_t sign; (sign = text.find('@')) != text.npos;) {
        std::size_t start = sign, end = sign + 1;
        while (start > 0 && BelongsToAddress(text[start - 1])) --start;
        while (end < text.size() && BelongsToAddress(text[end])) ++end;
        const bool is_address = start < sign && end > sign + 1;
        masked.append(text.substr(0, start)).append(is_address ? mask : text.substr(start, end - start));
        text.remove_prefix(end);
    }
    return masked.append(text);
}

// The place behind the closing quote of the string that begins at `start`; the end of the JSON when it was cut off.
static std::size_t EndOfText(std::string_view json, std::size_t start) {
    // A backslash takes the next character with it, so an escaped quote does not end the string.
    for (std::size_t at = start + 1; at < json.size(); at += json[at] == '\\' ? 2 : 1)
        if (json[at] == '"') return at + 1;
    return json.size();
}

// The same for the list that begins at `start`.
static std::size_t EndOfList(std::string_view json, std::size_t start) {
    int depth = 0;
    for (std::size_t at = start; at < json.size();) {
        // Strings are skipped whole, since a bracket inside one must not count.
        if (json[at] == '"') {
            at = EndOfText(json, at);
            continue;
        }
        depth += json[at] == '[' ? 1 : json[at] == ']' ? -1 : 0;
        ++at;
        if (depth == 0) return at;
    }
    return json.size();
}

static std::string MaskedByName(std::string_view text, int deepest);

// A text may hold a link with parameters, or JSON again, with its quotes escaped.
static std::string MaskedText(std::string_view quoted, int deepest) {
    // Without a '?' the inner search gives npos, from which no '=' is found, so only an '=' behind
    // a '?' counts as a parameter.
    const bool has_parameters = quoted.find('=', quoted.find('?')) != quoted.npos;
    if (!has_parameters && quoted.find("\\\"") == quoted.npos) return std::string(quoted);
    const auto text = engine::TryReadJson(quoted);
    // What cannot be read or lies too deep is masked whole, since secrets in it could not be
    // found.
    if (!text || deepest == 0) return std::string(mask);
    return engine::WriteJson(MaskedByName(text->As<std::string>(), deepest - 1));
}

// Works without a parser, since an answer that is broken must be masked as well.
static std::string MaskedJson(std::string_view json, int deepest) {
    constexpr std::string_view spaces = " \t\r\n";
    std::string masked;
    for (std::size_t quote; (quote = json.find('"')) != json.npos;) {
        const std::string_view text = json.substr(quote, EndOfText(json, quote) - quote);
        masked.append(json.substr(0, quote)).append(MaskedText(text, deepest));
        json.remove_prefix(quote + text.size());

        const std::size_t colon = json.find_first_not_of(spaces);
        // Only a string followed by a colon is a name. In {"token":"abc","n":1}, the value "abc"
        // is replaced by "***" and the scan goes on at ,"n":1}.
        if (colon == json.npos || json[colon] != ':' || !IsSecret(text.substr(1, text.size() - 2))) continue;
        const std::size_t start = json.find_first_not_of(spaces, colon + 1);
        if (start == json.npos) continue;
        // Flags and null tell nothing, and the keys of an object are looked at in their turn.
        const bool is_text = json[start] == '"', is_list = json[start] == '[';
        const bool is_number = json[start] >= '0' && json[start] <= '9';
        const std::string_view value = json.substr(start);
        if ((!is_text && !is_list && !is_number) || value.starts_with("\"\"") || value.starts_with("[]")) continue;
        masked.append(":\"").append(mask) += '"';
        // A number ends before the next comma or brace, or with the JSON when it was cut off. The
        // mask in its place is a string, so "code":12} becomes "code":"***"}.
        json.remove_prefix(is_text   ? EndOfText(json, start)
                           : is_list ? EndOfList(json, start)
                                     : std::min(json.find_first_of(",}", start), json.size()));
    }
    return masked.append(json);
}

static std::string MaskedForm(std::string_view form, int deepest) {
    std::vector<std::string> fields;
    for (const std::string_view field : engine::Split(form, '&')) {
        const std::size_t sign = field.find('=');
        if (sign == field.npos) {
            fields.emplace_back(field);
            continue;
        }
        const std::string name(field.substr(0, sign));
        // The value is decoded first, so that quotes written as %22 are seen, and it stays decoded
        // in the result.
        fields.push_back(name + "=" + MaskedField(name, MaskedJson(FormDecoded(field.substr(sign + 1)), deepest)));
    }
    return engine::Joined(fields, "&");
}

static std::string MaskedByName(std::string_view text, int deepest) {
    if (text.find('"') != text.npos) return MaskedJson(text, deepest);
    // Without a '?', npos + 1 is 0 and the whole text is read as a form.
    const std::size_t query = text.find('?') + 1;
    return std::string(text.substr(0, query)) + MaskedForm(text.substr(query), deepest);
}

// Four levels of nested texts are opened; a fifth that would have to be opened is masked whole.
std::string Masked(std::string_view text) { return MaskedEmails(MaskedByName(text, 4)); }

} // namespace server::http

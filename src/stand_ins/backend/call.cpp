/*
 * Turns a web request into a `Call`, whether its parameters come as a JSON body, a form or a
 * query. `Call::From` splits the address, reads the parameters and derives the name from both, so
 * the name must come last. Input that can't be read yields empty parameters or texts instead of an
 * error.
 */
#include "stand_ins/backend/call.h"

#include <fmt/format.h>

#include <charconv>

#include "engine/base/text.h"
#include "engine/data/json.h"

namespace stand_ins::backend {
namespace {

std::string Unescaped(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Only a plus in the raw text becomes a space; an escaped one, "%2B", stays a plus.
        // "a%20b+c" gives "a b c".
        unsigned char byte = text[i] == '+' ? ' ' : text[i];
        if (text[i] == '%' && i + 2 < text.size()) {
            std::from_chars(&text[i + 1], &text[i + 1] + 2, byte, 16);
            i += 2;
        }
        plain += char(byte);
    }
    return plain;
}

Dictionary ReadForm(std::string_view form) {
    Dictionary fields;
    for (const std::string_view field : engine::Split(form, '&'))
        if (const std::size_t equals = field.find('='); equals != field.npos)
            fields[Unescaped(field.substr(0, equals))] = Unescaped(field.substr(equals + 1));
    return fields;
}

Dictionary ReadObject(std::string_view json) {
    Value value = engine::TryReadJson(json).value_or(Value());
    return value.IsDictionary() ? std::move(value.Entries()) : Dictionary();
}

// {"application": "question"} or {"application": {"question": ...}}
std::string QuestionOf(const Dictionary& event) {
    if (event.empty()) return "";
    const Value& question = event.begin()->second;
    if (const auto* const text = question.If<std::string>()) return *text;
    const auto* const details = question.If<Dictionary>();
    return details && !details->empty() ? details->begin()->first : "";
}

} // namespace

Call Call::From(const net::Request& request) {
    const std::string_view url = request.url;
    // Without a query this is the length of the address, so the comparisons and cuts below need no
    // special case.
    const std::size_t query = std::min(url.find('?'), url.size());
    const std::size_t slash = url.find('/', url.find("://") + 3);

    Call call;
    call.origin = url.substr(0, std::min(slash, query));
    if (slash < query) call.path = url.substr(slash + 1, query - slash - 1);
    for (const auto& [name, value] : request.headers)
        if (name == "sid") call.sid = value;

    if (request.body.starts_with('{')) {
        call.parameters = ReadObject(request.body);
    } else {
        call.parameters = ReadForm(request.body.empty() && query < url.size() ? url.substr(query + 1) : request.body);
        // A form may carry the whole event as JSON in one field; its contents then replace the
        // form's own fields.
        if (call.parameters.Has("event")) call.parameters = ReadObject(call.Text("event"));
    }
    call.name = call.path == "event" ? call.Text("type") : call.path == "ask" ? QuestionOf(call.parameters) : call.path;
    return call;
}

Value Call::Get(std::string_view parameter) const {
    const Value* const value = parameters.Find(parameter);
    return value ? *value : Value();
}

std::string Call::Text(std::string_view parameter) const {
    const Value value = Get(parameter);
    return value.IsText() ? value.As<std::string>() : "";
}

std::string TextIn(const Value& dictionary, std::string_view key) {
    const Value* const value = dictionary.IsDictionary() ? dictionary.As<Dictionary>().Find(key) : nullptr;
    return value && value->IsText() ? value->As<std::string>() : "";
}

Dictionary& DictionaryIn(Dictionary& dictionary, std::string_view key) {
    Value& value = dictionary[key];
    // A value of another type is overwritten, so the caller can always write into the result.
    if (!value.IsDictionary()) value = Dictionary();
    return value.Entries();
}

std::string Fingerprint(std::string_view text) {
    // FNV-1a
    std::uint64_t hash = 0xcbf29ce484222325;
    // Unsigned bytes keep characters above 127 from being sign-extended, and the product wraps at
    // 64 bits.
    for (const unsigned char byte : text) hash = (hash ^ byte) * 0x100000001b3;
    return fmt::format("{:016x}", hash);
}

} // namespace stand_ins::backend

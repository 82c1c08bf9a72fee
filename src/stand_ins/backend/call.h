// A request as the backend understands it, whichever way it came.
#pragma once

#include "engine/data/value.h"
#include "engine/net/web_request.h"

namespace stand_ins::backend {

using engine::Dictionary;
using engine::List;
using engine::Value;
namespace net = engine::net;

struct Call {
    static Call From(const net::Request& request);

    // Null, or empty, when the parameter is missing or of another kind.
    Value Get(std::string_view parameter) const;
    std::string Text(std::string_view parameter) const;

    // The type of an event, "in.set_locale"; the question of an "ask", "store"; else the path, "time".
    std::string name;
    // "https://host", and what follows it.
    std::string origin, path;
    // Those of the event, else those of the query or the body.
    Dictionary parameters;
    std::string sid;
    // Whose session that is. Empty without one that the backend knows.
    std::string user_uid, device_uid;
};

// Empty when the value is no dictionary or has no such text.
std::string TextIn(const Value& dictionary, std::string_view key);
// The dictionary under the key, made when there is none.
Dictionary& DictionaryIn(Dictionary& dictionary, std::string_view key);
// Sixteen digits, the same for the same text in every run.
std::string Fingerprint(std::string_view text);

} // namespace stand_ins::backend

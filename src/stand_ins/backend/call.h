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

    // A parameter of the call. `Get` gives null for a missing one, `Text` gives "" for one that is missing or no
    // string.
    Value Get(std::string_view parameter) const;
    std::string Text(std::string_view parameter) const;

    // The type of an event, "in.set_locale"; the question of an "ask", "store"; else the path, "time".
    std::string name;
    // The address: "https://host", and the path after it.
    std::string origin, path;
    // The parameters of the event, or else those of the query or the body.
    Dictionary parameters;
    std::string sid;
    // The player and the device to whom the session belongs. Empty when the backend does not know the session.
    std::string user_uid, device_uid;
};

// The string under a key; empty when `dictionary` is none, or has no string there.
std::string TextIn(const Value& dictionary, std::string_view key);
// The dictionary under a key, which is added when there is none.
Dictionary& DictionaryIn(Dictionary& dictionary, std::string_view key);
// Sixteen hexadecimal digits that depend on the text alone, so they are the same in every run.
std::string Fingerprint(std::string_view text);

} // namespace stand_ins::backend

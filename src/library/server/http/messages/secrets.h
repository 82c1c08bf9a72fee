// Logs are written to files and sent with reports, so no session id, password, token, e-mail address or id of the
// device may enter one.
#pragma once

#include <string>
#include <string_view>

namespace server::http {

// What a log shows in place of a secret. An empty one stays empty, which tells that there is none.
std::string MaskedValue(std::string_view secret);
// The value of a header or parameter, masked when its name is that of a secret.
std::string MaskedField(std::string_view name, std::string_view value);
// For words of a server, which may quote the player's e-mail address anywhere.
std::string MaskedEmails(std::string_view text);
// JSON, a form or an address, with the values of all secrets masked; also where one stands inside another.
std::string Masked(std::string_view text);

} // namespace server::http

// Spares the player a request with a password that the backend would not take.
#pragma once

#include "library/server/client/email/email_data.h"

namespace server {

// The first that the password fails; null when it passes. A pattern that can't be used is logged and left to the
// backend, which has the last word anyway.
const Restriction* FindFailedRestriction(std::string_view password, const std::vector<Restriction>& restrictions);

} // namespace server

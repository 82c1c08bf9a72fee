// What the program relies on in some of its data assets, beyond the types of their fields.
#pragma once

#include "tools/build_content/values.h"

namespace build_content {

// `fields` as the program will read them.
void CheckRules(const Vocabulary& words, const std::string& type, const engine::Dictionary& fields, const Line& line);

} // namespace build_content

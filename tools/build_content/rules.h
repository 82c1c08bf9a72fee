// Checks what the program relies on in some data assets, beyond the types of their fields.
#pragma once

#include "tools/build_content/values.h"

namespace build_content {

// `fields` are the values that the program will read.
void CheckRules(const Vocabulary& words, const std::string& type, const engine::Dictionary& fields, const Line& line);

} // namespace build_content

// Checks the names in a lesson. They are plain strings, so the types of the fields can't check them.
#pragma once

#include "tools/build_content/values.h"

namespace build_content {

// The items of a list. A single item may stand without brackets, and a missing key is an empty list.
std::vector<Yaml> Items(const Yaml* list);

// Refuses a window without a template, an element that its window does not register, and a text or a lesson that is
// not there.
void CheckNamesInLesson(const Yaml& graph, const Vocabulary& words);
std::vector<std::string> ProductIds(const Yaml& store_config);

} // namespace build_content

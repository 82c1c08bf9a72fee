// A lesson names things by plain texts, which their fields' types can't check.
#pragma once

#include "tools/build_content/values.h"

namespace build_content {

// The items of a list; one item needs no brackets, and none no key.
std::vector<Yaml> Items(const Yaml* list);

// Refuses a window without a template, an element that its window does not register, and a text or a lesson that is
// not there.
void CheckNamesInLesson(const Yaml& graph, const Vocabulary& words);
std::vector<std::string> ProductIds(const Yaml& store_config);

} // namespace build_content

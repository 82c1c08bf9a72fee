// Templates: short text in, whole object trees out.
//
//     use: looks/panel                        start from another template and change some of it
//     size: 800 960                           what belongs to the object has a plain name
//     ui.Image: { color: cream }              a name with a dot is a component, with its fields
//     Title: { use: looks/title }             a name that begins with a capital letter or digit is a child
//     Ribbon: remove                          what the other template brought can go
#pragma once

#include "tools/build_content/values.h"

namespace build_content {

// The template in its stored form; see engine/assets/template_reader.h. Adds the assets that it needs to `uses`.
std::string PackTemplate(const std::string& name, const Yaml& text, const Vocabulary& words,
                         std::set<std::string>& uses);

// The types of component that the root of a template has, by the template's path.
std::vector<std::string> RootComponents(const std::string& path, const Vocabulary& words);

} // namespace build_content

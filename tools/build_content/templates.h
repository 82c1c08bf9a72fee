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

// Packs a template into the form that engine/assets/template_reader.h reads, and adds the assets that it needs to
// `uses`.
std::string PackTemplate(const std::string& name, const Yaml& text, const Vocabulary& words,
                         std::set<std::string>& uses);

// A component on the root of a template, with what the template and those that it uses say of it.
struct RootComponent {
    const TypeDescription* type;
    Line line;
    std::vector<std::pair<std::string, const Yaml*>> fields;

    // The value of a field; null when the templates do not set it.
    const Yaml* Find(std::string_view field) const {
        const auto found =
            std::ranges::find(fields, field, [](const auto& one) { return std::string_view(one.first); });
        return found == fields.end() ? nullptr : found->second;
    }
};
// The components on the root of the template at this path.
std::vector<RootComponent> RootComponents(const std::string& path, const Vocabulary& words);

} // namespace build_content

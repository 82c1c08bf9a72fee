/*
 * Completes the config that lists the windows with one entry for each window template.
 * `WithAllWindows` walks the templates, takes those with a holder component on their root, has
 * `CheckView` verify the view beside it and derives the window's name with `WindowTokenOf`.
 * Entries that the config already has stay in front.
 */
#include "tools/build_content/windows.h"

#include "engine/base/text.h"
#include "tools/build_content/templates.h"

namespace build_content {
namespace {

constexpr std::string_view list_key = "window_references_array";
// Every view has these, and may do without them.
const std::set<std::string> optional_parts{"blackout_object", "block_object"};

void CheckView(const std::vector<RootComponent>& root, const Line& line) {
    const auto view =
        std::ranges::find_if(root, [](const RootComponent& one) { return one.type->FindField("buttons_close"); });
    if (view == root.end())
        Refuse(line,
               "a window needs a view on its root: window_layer.EmptyUiElementView, or one of its own whose "
               "Describe begins with Base<BoundView>()");
    // Only whether a field is written counts here, not where it leads. That is why an explicit ~
    // is enough to do without a part.
    for (const auto& [field, shape] : view->type->fields)
        if (shape.form == engine::FieldForm::ObjectReference && !optional_parts.contains(field) && !view->Find(field))
            Refuse(view->line, view->type->name + " needs its " + field + "; \"" + field + ": ~\" does without");
}

} // namespace

std::string WindowTokenOf(const std::string& path) {
    const std::string file = fs::path(path).filename().string();
    std::string token;
    // Folders don't count, and empty words are skipped because they have no first letter:
    // "windows/shop/quit__game" gives QuitGame.
    for (const std::string_view word : engine::Split(file, '_'))
        if (!word.empty())
            token += char(std::toupper(static_cast<unsigned char>(word[0]))) + std::string(word.substr(1));
    return token;
}

Yaml WithAllWindows(Yaml config, const Vocabulary& words) {
    auto list = std::ranges::find(config.entries, list_key, &YamlEntry::key);
    // `insert` returns the place of the new entry. `list` stays valid from then on, as nothing
    // else is added to `config.entries`.
    if (list == config.entries.end())
        list = config.entries.insert(list, {std::string(list_key), {.kind = Yaml::List, .line = config.line}});

    for (const auto& [path, text] : words.templates) {
        if (!path.starts_with("windows/")) continue;
        const std::vector<RootComponent> root = RootComponents(path, words);
        const auto holder = std::ranges::find_if(
            root, [](const RootComponent& one) { return one.type->name.ends_with(".WindowModelHolder"); });
        if (holder == root.end()) continue;
        CheckView(root, text.line);

        const auto word = [&](std::string said) { return Yaml{Yaml::Text, text.line, std::move(said)}; };
        // The entry bears the line of the template, so a later refusal can point there instead of
        // at the config.
        Yaml entry{.kind = Yaml::Mapping, .line = text.line};
        entry.entries = {{"type", word(WindowTokenOf(path))}, {"window_resource", word("templates/" + path)}};
        if (const Yaml* canvas = holder->Find("canvas_type")) entry.entries.push_back({"canvas_type", *canvas});
        list->value.items.push_back(std::move(entry));
    }
    return config;
}

} // namespace build_content

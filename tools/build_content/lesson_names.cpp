/*
 * Collects the names that a finished lesson graph may use and refuses those that don't exist.
 * Elements come from two sources: the templates that a window reaches, and the lesson itself,
 * which can create some. CheckNamesInLesson gathers the lesson's own elements first, since a block
 * may name one that stands elsewhere in the graph, and then walks all entries and picks the check
 * by the key.
 */
#include "tools/build_content/lesson_names.h"

#include "tools/build_content/windows.h"

namespace build_content {
namespace {

using Names = std::vector<std::string>;

// With each key that stands anywhere below.
void ForEachEntry(const Yaml& text, const std::function<void(const std::string& key, const Yaml& value)>& visit) {
    // Items have no key of their own, so only what lies inside them is visited.
    for (const Yaml& item : text.items) ForEachEntry(item, visit);
    for (const auto& [key, value] : text.entries) {
        visit(key, value);
        ForEachEntry(value, visit);
    }
}

void Need(const Yaml& name, const std::string& prefix, const Names& names, const std::string& refusal) {
    // An empty name passes as not given. Otherwise the prefix belongs to the name: "Hello" with
    // "Tutorials/" is looked up, and reported, as "Tutorials/Hello".
    const std::string whole = prefix + name.text;
    if (!name.text.empty() && std::ranges::count(names, whole) == 0) Refuse(name, refusal + whole + Hint(whole, names));
}

// Those of the template, and of all that it uses or loads.
void AddRegisteredElements(const std::string& path, const Vocabulary& words, std::set<std::string>& seen, Names& ids) {
    const auto found = words.templates.find(path);
    // Any text may be passed in here, and most keys don't hold a path, so an unknown one simply
    // ends the search. `seen` stops templates that use each other from recursing forever.
    if (found == words.templates.end() || !seen.insert(path).second) return;
    ForEachEntry(found->second, [&](const std::string& key, const Yaml& value) {
        if (key.starts_with("windows.Registered") && value.Find("id")) ids.push_back(value.Find("id")->text);
        AddRegisteredElements(value.text, words, seen, ids);
    });
}

Names ElementsOfWindow(const Yaml& window, const Vocabulary& words) {
    Names tokens;
    for (const auto& [path, text] : words.templates) {
        if (!path.starts_with("windows/")) continue;
        tokens.push_back(WindowTokenOf(path));
        // Tokens pile up until the window is found. If it isn't, the list is complete and serves
        // for the hint.
        if (tokens.back() != window.text) continue;
        Names ids;
        std::set<std::string> seen;
        AddRegisteredElements(path, words, seen, ids);
        // A buy button gets its id when it gets its product.
        if (window.text == "Shop")
            for (const std::string& product : words.products) ids.push_back("product." + product);
        return ids;
    }
    Refuse(window, "there is no window " + window.text + Hint(window.text, tokens));
}

Names ElementsOfLesson(const Yaml& graph) {
    Names ids;
    ForEachEntry(graph, [&](const std::string& key, const Yaml& value) {
        if (key == "proxy_element_id" || key == "random_cell_id") ids.push_back(value.text);
        // Index 7 gives "Tutorial_Cell_View_7".
        if (key == "cell_indexes")
            for (const Yaml& index : Items(&value)) ids.push_back("Tutorial_Cell_View_" + index.text);
    });
    return ids;
}

void CheckElements(const Yaml& block, const Names& own_elements, const Vocabulary& words) {
    const Yaml* const window = block.Find("window_type");
    // Without a window there is nothing to compare with, so the block is not checked.
    if (!window) return;
    Names ids = ElementsOfWindow(*window, words);
    ids.insert(ids.end(), own_elements.begin(), own_elements.end());
    ForEachEntry(block, [&](const std::string& key, const Yaml& value) {
        // The ending covers touch_element_id and masked_element_id alike, however deep they stand
        // in the block.
        if (key.ends_with("element_id") || key == "target_click_elements" || key == "pointer_event_handler_elements")
            for (const Yaml& id : Items(&value)) Need(id, "", ids, window->text + " has no element ");
    });
}

} // namespace

std::vector<Yaml> Items(const Yaml* list) {
    if (!list || list->kind == Yaml::Nothing) return {};
    return list->kind == Yaml::List ? list->items : std::vector{*list};
}

std::vector<std::string> ProductIds(const Yaml& store_config) {
    Names ids;
    // Products without an id are passed over.
    for (const Yaml& product : Items(store_config.Find("products")))
        if (const Yaml* const id = product.Find("id")) ids.push_back(id->text);
    return ids;
}

void CheckNamesInLesson(const Yaml& graph, const Vocabulary& words) {
    const Names own_elements = ElementsOfLesson(graph);
    const auto need_term = [&](const Yaml* key, const std::string& prefix) {
        if (key) Need(*key, prefix, words.terms, "there is no text ");
    };
    // ForEachEntry goes through the whole graph, so nodes and their blocks need no loops of their
    // own here.
    ForEachEntry(graph, [&](const std::string& key, const Yaml& value) {
        if (key == "blocks")
            for (const Yaml& block : value.items) CheckElements(block, own_elements, words);
        if (key == "message_box_config") need_term(value.Find("message_text_localization_key"), "");
        // Bubbles and buttons name their texts below "Tutorials/", message boxes by the full key.
        if (key == "bubble_config") need_term(value.Find("message_text_localization_key"), "Tutorials/");
        if (key == "button_text_localization_key") need_term(&value, "Tutorials/");
        if (key == "localization_key") need_term(&value, "");
        if (key == "step_id" && !words.catalogue.Find("lessons/" + value.text))
            Refuse(value, "there is no lesson " + value.text);
    });
}

} // namespace build_content

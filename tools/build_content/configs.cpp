/*
 * Compares a config with the tree of keys known for its name, walking both together, and refuses
 * the first key that the tree lacks, with a hint made from the known ones.
 */
#include "tools/build_content/configs.h"

namespace build_content {

using engine::Dictionary;
using engine::Value;

namespace {

std::vector<std::string> NamesIn(const Dictionary& known) {
    std::vector<std::string> names;
    for (const auto& [name, inside] : known) names.push_back(name);
    return names;
}

void CheckKeys(const Yaml& data, const Value& known) {
    // Null ends the check: whatever lies below is accepted.
    if (known.IsNull()) return;
    // The items of a list share one description, so `known` is passed on unchanged.
    for (const Yaml& item : data.items) CheckKeys(item, known);
    const auto& keys = known.As<Dictionary>();
    // With "*" the names are free, and each value is checked against the same description.
    const Value* const of_any_key = keys.Find("*");
    for (const auto& [key, value] : data.entries) {
        const Value* const inside = of_any_key ? of_any_key : keys.Find(key);
        if (!inside) Refuse(value, "the game reads no key " + key + " here" + Hint(key, NamesIn(keys)));
        CheckKeys(value, *inside);
    }
}

} // namespace

void CheckConfig(const std::string& name, const Yaml& config, const Dictionary& known) {
    const Value* const keys = known.Find(name);
    if (!keys)
        Refuse(config, "src/game/composition/config_records.cpp names no record for the config " + name +
                           Hint(name, NamesIn(known)));
    CheckKeys(config, *keys);
}

} // namespace build_content

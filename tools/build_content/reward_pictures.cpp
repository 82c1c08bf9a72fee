/*
 * Builds the "groups" of a dictionary from a config: each reward gives one reference from its id
 * to the id of its image, in the order of the config. New nodes carry line numbers of the config.
 */
#include "tools/build_content/reward_pictures.h"

namespace build_content {

static const Yaml& Need(const Yaml& text, const std::string& key) {
    const Yaml* const found = text.Find(key);
    if (!found) Refuse(text, "\"" + key + "\" is missing");
    return *found;
}

Yaml WithRewardPictures(Yaml dictionary, const Yaml& config) {
    if (const Yaml* const groups = dictionary.Find("groups")) Refuse(*groups, "the groups come from the config");

    Yaml references{.kind = Yaml::List, .line = config.line};
    for (const Yaml& reward : Need(config, "rewards").items)
        references.items.push_back(
            {.kind = Yaml::Mapping,
             .line = reward.line,
             .entries = {{"id", Need(reward, "reward_id")}, {"reference", Need(Need(reward, "image"), "id")}}});
    // The single group takes the place of `rewards_of`, which the dictionary must hold when it
    // comes here.
    const Yaml group{.kind = Yaml::Mapping, .line = config.line, .entries = {{"references", std::move(references)}}};
    *std::ranges::find(dictionary.entries, rewards_key, &YamlEntry::key) = {
        "groups", {.kind = Yaml::List, .line = config.line, .items = {group}}};
    return dictionary;
}

} // namespace build_content

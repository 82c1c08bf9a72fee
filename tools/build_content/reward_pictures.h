// A dictionary of sprites may take its entries from the config that gives each reward its picture:
//
//     type: pictures.SpriteReferencesDictionary
//     rewards_of: configs/rewards_visual_config.json
#pragma once

#include "tools/build_content/yaml.h"

namespace build_content {

constexpr std::string_view rewards_key = "rewards_of";

// Replaces the key `rewards_of` by a group with the pictures of all rewards in the config.
Yaml WithRewardPictures(Yaml dictionary, const Yaml& config);

} // namespace build_content

// The configs that the game is packaged with, `content/configs/`.
#pragma once

#include "engine/data/value.h"
#include "tools/build_content/yaml.h"

namespace build_content {

// Refuses a config that no record reads, and a key that its record does not know. `known` has the keys of every config,
// as `core::serialize::KnownKeys` gives them.
void CheckConfig(const std::string& name, const Yaml& config, const engine::Dictionary& known);

} // namespace build_content

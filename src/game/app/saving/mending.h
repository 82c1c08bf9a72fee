// Rescues saved data that holds wrong values. No feature needs to know of it: a wrong value is found by its kind, or by
// trying whether the feature can read the data.
#pragma once

#include <functional>
#include <optional>

#include "engine/data/value.h"

namespace app::saving {

// Where the profile holds another kind of value than the model, such as a word for a number, or a feature with nothing
// but unknown keys, it takes the model's. False when there was no such place.
bool MendProfile(engine::Dictionary& profile, const engine::Dictionary& model);

// Keeps data with wrong values as it was, for whoever may want to mend it by hand: in `Damaged/NAME.json` of the data
// folder.
void PutAside(const std::string& name, const engine::Value& data);

// As much of the data as is readable. In place of a value that is not, the first readable one at the same place of the
// copies; else it is left out. None when nothing is readable, not even an empty dictionary.
using IsReadable = std::function<bool(const engine::Value& data)>;
std::optional<engine::Value> Salvaged(const engine::Value& data, const engine::List& copies,
                                      const IsReadable& is_readable);

} // namespace app::saving

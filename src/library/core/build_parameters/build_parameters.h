// What was settled when the program was built, such as its version code: a packaged text, a line "KEY=value" for each.
#pragma once

#include "engine/assets/assets.h"
#include "library/core/runtime/texts.h"
#include "library/core/serialize/change_type.h"

namespace core::build_parameters {

class RuntimeParameters {
public:
    // Blanks are part of keys and values. Of two lines with one key the last counts. A line without "=" is logged and
    // left out.
    explicit RuntimeParameters(std::string_view lines);

    // The default, with a warning, when the key is missing or its text can't be read as a T. Flags are "True" or
    // "False".
    template <class T>
    T Get(const std::string& key, T missing = {}) const {
        const auto text = texts_.find(key);
        const auto value = text == texts_.end() ? std::nullopt : serialize::ChangeType<T>(text->second);
        if (!value) Warn(key, engine::NameOf(typeid(T)), runtime::ToText(missing));
        return value.value_or(std::move(missing));
    }

private:
    void Warn(const std::string& key, const std::string& type, const std::string& used) const;

    std::map<std::string, std::string> texts_;
};

// Without any parameters, and with an error in the log, when the packaged text is missing.
RuntimeParameters GetParametersFromResources(engine::assets::Assets& resources,
                                             std::string_view path = "RuntimeParameters/_BuildParameters_");

} // namespace core::build_parameters

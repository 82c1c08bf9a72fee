// Texts and languages. The player's choice is kept in the profile.
#pragma once

#include <string>
#include <vector>

#include "library/ui_framework/values/dynamic_value_model.h"

namespace app::localization {

// The values for the placeholders of a text, by name. Of two with the same name the later counts.
using Parameters = std::vector<std::pair<std::string, std::string>>;

class ILocalizationModuleFacade {
public:
    virtual ~ILocalizationModuleFacade() = default;

    virtual std::string GetValue(std::string_view key, const Parameters& parameters = {}) const = 0;
    std::string GetValue(std::string_view group, std::string_view key, const Parameters& parameters) const {
        return GetValue(std::string(group) + "/" + std::string(key), parameters);
    }
    std::string GetPluralValue(std::string_view key, std::string parameter_name, int value) const {
        return GetValue(key, Parameters{{std::move(parameter_name), std::to_string(value)}});
    }

    // Languages go by names such as "German". Until the profile is loaded, there is no current language and no list.
    virtual ui_framework::values::IDynamicValueModelReadonly<std::string>& CurrentLanguage() = 0;
    virtual const std::vector<std::string>& AvailableLanguages() const = 0;
    // A language that is not available is refused, with an error in the log.
    virtual void SetLanguage(const std::string& language) = 0;
    // Switches to the next of the available languages, and from the last one to the first.
    virtual void SetNextLanguage() = 0;
    // A start that takes up the saved language does not raise it.
    engine::Event<> LanguageChanged;
};

} // namespace app::localization

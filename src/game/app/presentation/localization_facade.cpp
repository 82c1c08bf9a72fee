/*
 * Chooses the game's language and fills its texts. Run reads the list of languages and applies the
 * restored choice, or looks to the device if there is none. SetLanguage checks a wish against that
 * list before it tells the texts, the observable value, the save and the listeners.
 */
#include "game/app/presentation/localization_facade.h"

#include "engine/device/device.h"
#include "game/game_foundation/logger/project_logger.h"

namespace app::localization {

using game_foundation::logger::ProjectLogger;

std::string LocalizationModuleFacade::GetValue(std::string_view key, const Parameters& parameters) const {
    engine::texts::Values values;
    for (const auto& [name, value] : parameters) values[name] = value;
    return texts_.Fill(texts_.Find(key), values);
}

void LocalizationModuleFacade::SetLanguage(const std::string& language) {
    if (language.empty()) return ProjectLogger::LogError("Language change error: language name is null");
    if (!IsAvailable(language))
        return ProjectLogger::LogError("Language change error: language '" + language + "'is not available!");
    // Both are compared because a restored choice may not have reached the texts yet.
    if (language == texts_.Language() && language == chosen_) return;
    chosen_ = language;
    texts_.SetLanguage(chosen_);
    current_.SetValue(chosen_);
    MementoChanged.Raise(*this);
    LanguageChanged.Raise();
}

void LocalizationModuleFacade::SetNextLanguage() {
    if (available_.empty()) throw engine::StateError("there are no languages before the profile is loaded");
    auto next = std::ranges::find(available_, chosen_);
    // With A, B and C, the next after C is A. A choice that is not in the list also leads to A,
    // and the first test keeps the iterator from moving past the end.
    if (next == available_.end() || ++next == available_.end()) next = available_.begin();
    SetLanguage(*next);
}

core::serialize::IDataRepository LocalizationModuleFacade::GetMemento() {
    core::serialize::IDataRepository memento;
    memento.Put("language", chosen_);
    return memento;
}

void LocalizationModuleFacade::Run() {
    available_ = texts_.Languages();
    if (chosen_.empty()) {
        const std::string of_device = engine::ToText(engine::device::SystemLanguage());
        return SetLanguage(IsAvailable(of_device) ? of_device : "English");
    }
    // A restored choice is no change, so neither event is raised.
    texts_.SetLanguage(chosen_);
    current_.SetValue(chosen_);
}

} // namespace app::localization
